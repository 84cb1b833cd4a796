/*
 * Compares what a rig and its touch actions name with what the skeleton's data contains. Check
 * holds the data and the tags of its texts and gathers complaints; checkSlots and checkTexts go
 * through the rig's tables, and findMistakes adds animations and the props that are visible now.
 * The result therefore depends on the skin and visibility at the time of the call.
 */
#include "quarlo/rig/mistakes.h"

#include "pelk/render/Texture.h"
#include "pelk/scene/Deck.h"
#include "quarlo/config/Config.h"
#include "quarlo/rig/RigSettings.h"
#include "quarlo/rig/Skeleton.h"
#include "quarlo/rig/TextSlot.h"

#include <algorithm>
#include <set>

namespace quarlo {
namespace {

class Check {
public:
    // Tags are gathered up front from names of the screen kind only, so tagsOf can look them up
    // without parsing again.
    explicit Check(const Skeleton& skeleton) : _data(skeleton.getPose().data()) {
        for (const pelk::SlotData& slot : _data.slots) {
            if (const auto text = TextSlot::ofScreen(slot.name)) _tags.insert(text->tag);
        }
    }

    void slot(const std::string& name) {
        if (!_data.findSlotIndex(name)) add("slot", name);
    }
    void slots(const std::vector<std::string>& names) {
        for (const std::string& name : names) slot(name);
    }
    template <class Value>
    void slotsOf(const std::map<std::string, Value>& table) {
        for (const auto& [name, value] : table) slot(name);
    }
    template <class Value>
    void tagsOf(const std::map<std::string, Value>& table) {
        for (const auto& [tag, value] : table) {
            if (!_tags.contains(tag)) add("text", tag);
        }
    }
    void animation(const std::string& name) {
        if (!_data.findAnimation(name)) add("animation", name);
    }
    void add(const std::string& kind, const std::string& name) { found.insert(kind + " " + name); }

    // A set, so a slot named in several tables is reported once, and the result is sorted.
    std::set<std::string> found;

private:
    const pelk::SkeletonData& _data;
    std::set<std::string> _tags;
};

bool isMissing(const pelk::Prop& picture) {
    const auto deck = std::dynamic_pointer_cast<pelk::QuadDeck>(picture.getDeck());
    const auto texture = deck ? std::dynamic_pointer_cast<pelk::Texture>(deck->getTexture()) : nullptr;
    // Only a texture that reports a failure counts. A prop with another kind of deck, or without a
    // texture of this type, isn't called missing.
    return texture && texture->failed();
}

void checkSlots(const RigSettings& rig, const SlotActions* touches, Check& check) {
    check.slotsOf(rig.attachmentOverride);
    check.slotsOf(rig.colorOverride);
    for (const RigHighlight& button : rig.highlighting) {
        check.slots(button.tappable);
        check.slots(button.highlight);
        check.slots(button.zoom);
    }
    if (!touches) return;
    for (const auto& [slot, actions] : *touches) {
        // The name for the whole skeleton is a key without a slot of its own.
        if (slot != wholeSkeleton) check.slot(slot);
    }
}

void checkTexts(const RigSettings& rig, Check& check) {
    check.tagsOf(rig.strings);
    check.tagsOf(rig.fonts);
    check.tagsOf(rig.textSize);
    check.tagsOf(rig.lineSpacing);
    check.tagsOf(rig.offsets);
    check.tagsOf(rig.textboxscale);
    // Here the value is checked as well: the tag must be in the skeleton, the font in the
    // configuration.
    for (const auto& [tag, font] : rig.fonts) {
        if (!config().fonts.contains(font)) check.add("font", font);
    }
}

}  // namespace

std::vector<std::string> findMistakes(const RigSettings& rig, const Skeleton& skeleton,
                                      const SlotActions* touches) {
    Check check(skeleton);
    checkSlots(rig, touches, check);
    checkTexts(rig, check);
    // The key is the rig's own name; the value is the one to look for in the skeleton.
    for (const auto& [name, inFile] : rig.animations) check.animation(inFile);
    for (const auto& prop : skeleton.getProps()) {
        if (!prop->prop().getVisible()) continue;  // of another skin, for example
        // A text too small to be seen needs no words.
        if (prop->textBox() && prop->hasRoom() && !rig.strings.contains(prop->textTag()))
            check.add("words for the text", prop->textTag());
        if (!prop->textBox() && isMissing(prop->prop())) check.add("picture", prop->attachment().name);
    }
    return {check.found.begin(), check.found.end()};
}

}  // namespace quarlo
