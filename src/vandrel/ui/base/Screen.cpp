#include "vandrel/ui/base/Screen.h"

#include "pelk/base/contains.h"
#include "quarlo/audio/AudioService.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/ui/base/WindowController.h"
#include "vandrel/ui/base/pressable.h"

#include <algorithm>
#include <utility>

namespace vandrel {

using namespace quarlo;
using enum Anchor;

namespace {

const char* const close = "cancel";

UIDescription backdropOf(std::string skin) {
    return {.id = "bg_popup",
            .position = {center, center},
            .depth = 200,
            .blur = true,
            .method = popupMethod,
            .rig = rig({.file = "ui/popups/popup_background_mask.json",
                        .skin = std::move(skin),
                        .animations = {{"show", "appear"}, {"idle", "animation"}, {"hide", "hide"}}})};
}

void play(const std::string& sound) {
    if (!sound.empty()) audioService().playSound(sound);
}

bool hasCloseButton(const UIDescription& panel) {
    return std::ranges::any_of(panel.rig->highlighting, [](const RigHighlight& button) {
        return pelk::contains(button.tappable, close);
    });
}

}  // namespace

Screen::Screen(Description description)
    : _stack(description.stack),
      _openSound(std::move(description.openSound)),
      _closeSound(std::move(description.closeSound)),
      _view(UIFactory().createUI({.size = renderService().getWindowSize()})) {
    _view->analyticsScreen = std::move(description.name);
    switch (description.backdrop) {
        case Backdrop::none:
            break;
        case Backdrop::plain:
            _backdrop = UIFactory().createUI(backdropOf(""));
            break;
        case Backdrop::small:
            _backdrop = UIFactory().createUI(backdropOf("small"));
            break;
        case Backdrop::big:
            _backdrop = UIFactory().createUI(backdropOf("big"));
            break;
    }
    if (_backdrop) _view->addElement(_backdrop);
    for (const UIDescription& child : description.children) {
        const auto element = UIFactory().createUI(child);
        _view->addElement(element);
        if (_panel || !child.rig) continue;
        _panel = std::static_pointer_cast<Rig>(element);
        if (hasCloseButton(child)) onTap(close, [this] { cancel(); });
    }
}

Screen::~Screen() = default;

WindowController& Screen::stack() const {
    return _stack == Stack::windows ? getWindowController() : getPopupController();
}

void Screen::enter() {
    _view->setOwner(weak_from_this());
    play(_openSound);
}

void Screen::leave() { play(_closeSound); }

void Screen::show(std::shared_ptr<pelk::Layer> layer) {
    // Only the stacks' layers blur what lies behind; elsewhere the mask itself would show.
    if (layer && _backdrop) _view->removeElement(std::exchange(_backdrop, nullptr));
    enter();
    // The stack shows the view and, with it, holds the whole screen.
    stack().push({shared_from_this(), _view.get()}, std::move(layer));
}

void Screen::hide() {
    const auto keptAlive = shared_from_this();
    leave();
    stack().remove(*_view);
}

void Screen::cancel() {
    if (!onCancel) return hide();
    const auto keptAlive = shared_from_this();
    const auto instead = onCancel;
    instead();
}

UIDescription popupPanel(RigSettings settings, const std::string& id) {
    settings.animations.merge(
        std::map<std::string, std::string>{{"show", "appear"}, {"idle", "animation"}, {"hide", "hide"}});
    return {.id = id,
            .position = {center, center},
            .depth = 200,
            .method = popupMethod,
            .comesAndGoes = true,
            .rig = rig(std::move(settings))};
}

RigHighlight closeButton() { return pressable(close, {"cancel_icon"}); }

}  // namespace vandrel
