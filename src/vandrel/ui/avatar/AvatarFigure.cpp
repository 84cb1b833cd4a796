#include "vandrel/ui/avatar/AvatarFigure.h"

#include "pelk/base/contains.h"
#include "pelk/base/findValue.h"
#include "quarlo/base/Random.h"
#include "quarlo/shaders/HSVShader.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/people/Persona.h"
#include "vandrel/game/player/people/outfit.h"
#include "vandrel/ui/avatar/attachments.h"

#include <array>
#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

constexpr const char* nothing = "general/empty";

UIDescription describe(const AvatarFigure::Options& options) {
    return {.id = "avatar_preview",
            .position = {center, center},
            .depth = options.depth,
            .offset = options.offset,
            .method = options.method,
            .rig = rig({.file = "peeps/avatar/avatar_attachments.json",
                        .scale = options.scale,
                        .animations = {{"idle", "idle_02"}}})};
}

/// Only with these the hair on top is seen. All others cover it.
bool leavesHairFree(const std::string& hat) {
    constexpr std::array small = {"hat_none", "hat_01", "hat_05", "hat_08", "hat_10"};
    return pelk::contains(small, hat);
}

}  // namespace

const std::vector<DesignerTables::Swatch>& swatchesOf(const std::string& category, const std::string& part) {
    static const std::vector<DesignerTables::Swatch> none;
    const DesignerTables& designer = tables().designer;
    if (const auto* own = pelk::findIn(designer.itemColors, part); own && !own->empty()) return *own;
    const auto* usual = pelk::findIn(designer.colors, category);
    return usual ? *usual : none;
}

void renderOnSlot(Rig& element, const std::string& slot, const std::string& attachment, AvatarConfig avatar,
                  AvatarFigure::Options options) {
    const std::shared_ptr<SlotGuest> figure =
        std::make_shared<AvatarFigure>(std::move(avatar), std::move(options));
    element.setAttachment(slot, attachment, figure);
}

AvatarFigure::AvatarFigure(AvatarConfig avatar, Options options)
    : Rig(describe(options)),
      _avatar(dressed(std::move(avatar), persona().getGender().value_or("male"))),
      _animation(std::move(options.animation)) {
    setTouchable(false);
    addStateCallback(StateType::show, [this](SkeletonObject&) {
        dressAll();
        play();
        blink();
    });
}

void AvatarFigure::dressAll() {
    for (const std::string& category : tables().designer.order) putOn(category);
    showHairUnderHat();
}

void AvatarFigure::wear(const std::string& category, const std::string& part) {
    std::string& worn = _avatar.parts[category];
    const bool hasNewBody = category == "physique" && worn != part;
    worn = part;
    if (!getSkeleton()) return;
    putOn(category);
    if (const auto* others = pelk::findIn(tables().designer.dependencies, category)) {
        for (const std::string& other : *others) putOn(other);
    }
    showHairUnderHat();
    if (hasNewBody) play();
}

void AvatarFigure::tint(const std::string& category, int color) {
    _avatar.colors[category] = color;
    if (!getSkeleton()) return;
    applyTint(category);
    showHairUnderHat();
}

void AvatarFigure::putOn(const std::string& category) {
    const std::string part = _avatar.parts[category];
    dress(category, part);
    if (const auto* followers = pelk::findIn(tables().designer.slotLinks, category)) {
        for (const std::string& follower : *followers) dress(follower, part);
    }
    applyTint(category);
}

void AvatarFigure::dress(const std::string& category, const std::string& part) {
    SkeletonObject& skeleton = *getSkeleton();
    if (const auto* covered = pelk::findIn(tables().designer.slotExclusivity, category)) {
        for (const auto& [slot, attachments] : *covered) skeleton.setAttachment(slot, nothing, std::nullopt);
    }
    // Some categories have one picture for all their parts.
    std::optional<SlotPicture> picture;
    if (const auto* shared = pelk::findIn(tables().designer.slotImages, category)) picture = *shared;
    for (const SlotLook& look : looksOf(tables().designer, _avatar.parts, category, part)) {
        const bool isShown = skeleton.setAttachment(look.slot, look.attachment, picture) ||
                             skeleton.setAttachment(look.slot, part, picture) ||
                             skeleton.setAttachment(look.slot, nothing, std::nullopt);
        const auto color = _slotColors.find(look.slot);
        if (isShown && color != _slotColors.end()) skeleton.setSlotColor(look.slot, color->second);
    }
}

void AvatarFigure::applyTint(const std::string& category) {
    const DesignerTables& designer = tables().designer;
    const std::vector<DesignerTables::Swatch>& swatches = swatchesOf(category, _avatar.parts[category]);
    const int* const chosen = pelk::findIn(_avatar.colors, category);
    if (swatches.empty() || !chosen) return;
    const bool isThere = *chosen >= 1 && *chosen <= static_cast<int>(swatches.size());
    const HsvShift& shift = swatches[isThere ? static_cast<std::size_t>(*chosen) - 1 : 0].tint;

    const auto paint = [&](const std::string& painted) {
        const auto* slots = pelk::findIn(designer.skinSlots, painted);
        if (!slots) return;
        for (const std::string& slot : *slots) {
            _slotColors[slot] = HSVShader::convertColor(shift.hue, shift.saturation, shift.value, 1);
            getSkeleton()->setShader(slot, hsvShader().getShader());
            getSkeleton()->setSlotColor(slot, _slotColors[slot]);
        }
    };
    if (designer.colorEnabled.contains(category)) paint(category);
    if (const auto* linked = pelk::findIn(designer.colorLinks, category)) {
        for (const std::string& other : *linked) paint(other);
    }
}

void AvatarFigure::showHairUnderHat() {
    constexpr const char* slot = "hair_top";
    const auto color = _slotColors.find(slot);
    if (!leavesHairFree(_avatar.parts["hat"])) {
        getSkeleton()->setSlotColor(slot, pelk::Color{0, 0, 0, 0});
    } else if (color != _slotColors.end()) {
        getSkeleton()->setSlotColor(slot, color->second);
    } else {
        getSkeleton()->setSlotColor(slot, std::nullopt);
    }
}

void AvatarFigure::play() {
    // The last animation may have been left with its eyes shut.
    for (const DesignerTables::ToggleSlot& toggle : tables().designer.toggleSlots) dress(toggle.slot, "none");
    const std::string& physique = _avatar.parts["physique"];
    if (!_animation.empty())
        return switchAnimation(_animation + (physique == "curvy" ? "_fat" : ""), Playing::inLoop);
    const auto* idle = pelk::findIn(tables().designer.idleAnimations, physique);
    if (idle && !idle->empty())
        switchAnimation(randomSource().pickRandom(*idle), Playing::once, [this] { play(); });
}

/// Attachments that are there only for moments of an animation, such as lids.
void AvatarFigure::blink() {
    int number = 0;
    for (const DesignerTables::ToggleSlot& toggle : tables().designer.toggleSlots) {
        const std::string id = toggle.slot + "_" + std::to_string(++number) + "_";
        for (const std::string& animation : toggle.animations) {
            for (const double time : toggle.onTime) {
                setAnimationCallback(id + "on_" + animation + std::to_string(time), animation, time,
                                     [this, toggle] { dress(toggle.slot, _avatar.parts[toggle.part]); });
            }
            for (const double time : toggle.offTime) {
                setAnimationCallback(id + "off_" + animation + std::to_string(time), animation, time,
                                     [this, toggle] { dress(toggle.slot, "none"); });
            }
        }
    }
}

}  // namespace vandrel
