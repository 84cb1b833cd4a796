#include "vandrel/ui/hud/HelperLady.h"

#include "pelk/base/findValue.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/ui/base/WindowController.h"
#include "vandrel/ui/base/fireworks.h"
#include "vandrel/ui/base/notch.h"
#include "vandrel/ui/base/pressable.h"
#include "vandrel/ui/hud/HudController.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

constexpr double lettersPerSecond = 45;
const char* const textTag = "FTUE_TEXT";
const char* const buttonText = "BTN_GREEN";

/// Wide phones are so low that she is measured by the screen's height.
double herScale() {
    constexpr double height = 1280;  // of the screens that she is drawn for
    return std::min(1.0, renderService().getWindowSize().height / unpacker().unpack("ui", height));
}

UIDescription bubble(UIPosition corner, const std::string& name) {
    return {.id = "ftue",
            .globalId = "ftue_main_window",
            .position = corner,
            .depth = 1000,
            .method = "ui",
            .rig = rig({.file = "ui/ftue/ftue_popup_" + name + ".json",
                        .scale = herScale(),
                        .animations = {{"hide", "hide"}, {"idle", "idle"}, {"show", "appear"}},
                        .strings = {{textTag, ""}},
                        .propagateTouch = false})};
}

UIDescription button(UIPosition corner, const std::string& name) {
    return {.id = "ftue_button",
            .globalId = "ftue_button",
            .position = corner,
            .depth = 1100,
            .method = "ui",
            .rig = rig({.file = "ui/ftue/ftue_button_" + name + ".json",
                        .scale = herScale(),
                        .skin = "green",
                        .animations = {{"hide", "hide"}, {"idle", "idle"}, {"show", "appear"}},
                        .strings = {{buttonText, ""}},
                        .highlighting = {pressable("button")}})};
}

}  // namespace

HelperLayouts::HelperLayouts() {
    const pelk::Size screen = renderService().getWindowSize();
    // The rim of her bubble may lie under a notch, but no word.
    const double first = notchDepth() * 0.6, last = screen.width - first;
    const std::pair<const char*, UIPosition> corners[] = {
        {"ne", {last, top}}, {"se", {last, bottom}}, {"sw", {first, bottom}}, {"nw", {first, top}}};
    for (const auto& [name, corner] : corners) {
        _layouts["basic_ftue_popup_" + std::string(name)] = {.size = screen,
                                                             .children = {bubble(corner, name)}};
    }
    const auto withButton = [&](UIPosition corner, const char* name) {
        return UIDescription{
            .id = "ftue_parent", .size = screen, .children = {bubble(corner, name), button(corner, name)}};
    };
    _layouts["ftue_button_popup"] = withButton({first, top}, "nw");
    _layouts["ftue_button_popup_se"] = withButton({last, bottom}, "se");
}

const UIDescription* HelperLayouts::find(const std::string& name) const {
    return pelk::findIn(_layouts, name);
}

void HelperLady::show(const std::string& layout, const Speech& speech) {
    hide();
    const UIDescription* found = getHudController().helperLayouts.find(layout);
    if (!found) return;
    _speech = speech;
    _hidesOnParade = speech.hideOnParade.value_or(_hidesOnParade);
    _text = 0;

    // The skeletons' settings are shared, so the layout remembers the texts.
    UIDescription description = *found;
    for (UIDescription& element : description.children) element.offset = speech.offset * herScale();
    if (speech.fireworks) description.children.push_back(fireworks(200, {0, -150}));
    _view = UIFactory().createUI(description);
    const auto bubble = _view->getElementById<Rig>("ftue"), button = findButton();
    for (const auto& [tag, text] : speech.strings) bubble->setString(tag, text);
    for (const auto& element : {bubble, button}) {
        if (!element) continue;
        element->initDefaultShow();
        element->initDefaultHide();
    }
    if (button && !speech.consequentText.empty()) {
        // What lies below her must not answer the same finger.
        button->addTouchCallback("button", Touch::Type::down, [](const auto&, auto*) { return true; });
        button->onTap("button", [this] { turnPage(); });
        button->setString(buttonText, tr("FTUE_BUTTON_NEXT", "NEXT"));
    }
    getTutorialController().push(_view);
    events().addEventHandler(*this, {GameEvents::PARADE_START, GameEvents::PARADE_END});

    const auto text = speech.strings.find(textTag);
    if (!speech.consequentText.empty()) {
        say(speech.consequentText.front());
    } else if (text != speech.strings.end()) {
        say(text->second);
    }
}

/// The rig with the button that leads on; only some layouts have one.
std::shared_ptr<Rig> HelperLady::findButton() const {
    return _view->getId() == "ftue_parent" ? _view->getElementById<Rig>("ftue_button") : nullptr;
}

void HelperLady::say(const LocalizedString& text) {
    const auto bubble = _view->getElementById<Rig>("ftue");
    const bool hasMood = _text < _speech.moods.size() && !_speech.moods[_text].empty();
    bubble->setSkin(hasMood ? _speech.moods[_text] : "greeting");
    bubble->setString(textTag, text);
    bubble->spool(textTag, lettersPerSecond);
    const auto button = findButton();
    if (button && _speech.closePopupOnTextOver && isLastText()) {
        button->setString(buttonText, tr("FTUE_BUTTON_CLOSE_OK", "OK"));
    }
    if (_speech.onText) _speech.onText(_text);
}

void HelperLady::turnPage() {
    const auto keptAlive = shared_from_this();
    if (_speech.closePopupOnTextOver && isLastText()) {
        hide();
        events().fire(CycledThroughText{keptAlive});
        if (_onClose) _onClose();
        return;
    }
    if (!isLastText()) ++_text;
    say(_speech.consequentText[_text]);
}

void HelperLady::hide(OnlyHide onlyHide) {
    if (onlyHide == OnlyHide::yes) {
        _isCovered = true;
        return comeOrGo();
    }
    events().removeEventHandler(*this);
    _isCovered = _isQuiet = _isAway = false;
    if (const auto view = std::exchange(_view, nullptr)) getTutorialController().remove(*view);
}

void HelperLady::unHide() {
    _isCovered = false;
    comeOrGo();
}

bool HelperLady::canShow() const { return !_hidesOnParade || !parade().flotilla(); }

void HelperLady::comeOrGo() {
    const bool isAway = _isCovered || _isQuiet;
    if (!_view || std::exchange(_isAway, isAway) == isAway) return;
    isAway ? getTutorialController().remove(*_view) : getTutorialController().push(_view);
}

void HelperLady::handleEvent(const Event& event) {
    if (!_hidesOnParade) return;
    _isQuiet = event == GameEvents::PARADE_START;
    comeOrGo();
}

}  // namespace vandrel
