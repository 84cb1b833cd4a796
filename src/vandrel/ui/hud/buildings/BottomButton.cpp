#include "vandrel/ui/hud/buildings/BottomButton.h"

#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"

namespace vandrel {
namespace {

using quarlo::RigSettings;

std::shared_ptr<quarlo::Rig> makeView(const char* id, RigSettings look, std::vector<std::string> zoom) {
    constexpr pelk::Size size{200, 100};
    constexpr double depth = 2000;
    zoom.insert(zoom.end(), {"button_bottom", "button_bottom_additive"});
    look.highlighting = {{.tappable = {"button_bottom"},
                          .highlight = {"button_bottom_additive"},
                          .zoom = std::move(zoom),
                          .sound = {"click"}}};
    return quarlo::UIFactory().createUI<quarlo::Rig>({.id = id,
                                                      .globalId = id,
                                                      .size = quarlo::unpacker().unpack("ui", size),
                                                      .depth = depth,
                                                      .offset = {0, 0.65 * size.height},
                                                      .method = "ui",
                                                      .rig = rig(std::move(look))});
}

}  // namespace

BottomButton::BottomButton(const char* id, const quarlo::LocalizedString& text, const Icon& icon,
                           std::function<void()> onPress)
    : _view(makeView(id,
                     {.file = "ui/main_screen/building_selection_button.json",
                      .animations = {{"idle", "animation"}},
                      .strings = {{"BUTTON_TEXT", text}},
                      .offsets = {{"BUTTON_TEXT", {0, 2}}}},
                     {"icon", "icon_coin_collect"})) {
    const std::string other = icon.slot == "icon" ? "icon_coin_collect" : "icon";
    _view->setAttachment(icon.slot, icon.slot, icon.picture);
    _view->setAttachment(other, other, "");
    _view->addTouchCallback("button_bottom", quarlo::Touch::Type::up,
                            [enabled = _enabled, onPress = std::move(onPress)](const auto&, auto*) {
                                if (*enabled) onPress();
                                return *enabled;
                            });
}

BottomButton::BottomButton(const char* id, const char* skeleton,
                           std::map<std::string, quarlo::LocalizedString> texts,
                           std::function<void()> onPress)
    : _view(makeView(id, {.file = skeleton, .strings = std::move(texts)}, {"icon"})) {
    _view->onTap("button_bottom", std::move(onPress));
}

void BottomButton::show() {
    swingOpen(*_view, "idle");
    if (!*_enabled) _view->getTransformation().setColor({0.5F, 0.5F, 0.5F, 0.5F});
}

void swingOpen(quarlo::Rig& rig, const std::string& animation) {
    constexpr double animationEnd = 1, seconds = 0.65;
    // Looping, it would jump back to the closed state when it has swung open.
    rig.switchAnimation(animation, pelk::Playing::once);
    rig.setForceTime(0);
    rig.animateToTime(animationEnd, seconds, pelk::ease::elasticOut);
}

}  // namespace vandrel
