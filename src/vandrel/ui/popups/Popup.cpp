#include "vandrel/ui/popups/Popup.h"

#include "pelk/Platform.h"
#include "quarlo/audio/AudioService.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/ui/UIController.h"
#include "vandrel/ui/pressable.h"

#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

const char* const kMethod = "popups";
constexpr std::size_t kFirstRow = 3;

UIDescription buttonRow(const char* id) {
    return {.id = id,
            .position = {center, center},
            .size = unpacker().unpack(kMethod, pelk::Size{0, 300}),
            .depth = 2000,
            .list = ListSettings{.alignment = center}};
}

UIDescription layoutOf(const Popup::Message& message) {
    return {.size = renderService().getWindowSize(),
            .children = {
                {.id = "bg_popup",
                 .position = {center, center},
                 .depth = 200,
                 .blur = true,
                 .method = kMethod,
                 .rig = rig({.file = "ui/popups/popup_background_mask.json",
                             .skin = "small",
                             .animations = {{"idle", "animation"}}})},
                {.id = "main_popup",
                 .position = {center, center},
                 .depth = 200,
                 .method = kMethod,
                 .rig = rig({.file = "ui/popups/popup.json",
                             .animations = {{"show", "appear"}, {"idle", "animation"}, {"hide", "hide"}},
                             .strings = {{"POPUP_TXT2", message.title}, {"POPUP_TXT", message.text}},
                             .offsets = {{"POPUP_TXT", {0, -100}}},
                             .textboxscale = {{"POPUP_TXT", {0.2, 4}}},
                             .highlighting = {pressable("cancel", {"cancel_icon"})}})},
                buttonRow("button_list"),
                buttonRow("button_list_bottom"),
            }};
}

UIDescription layoutOf(const Popup::Button& button, std::size_t number) {
    const bool isRed = button.skin == Popup::Style::red;
    return {.id = button.id.empty() ? "button_" + std::to_string(number) : button.id,
            .size = unpacker().unpack(kMethod, pelk::Size{380, 100}),
            .offset = {0, number <= kFirstRow ? -200.0 : -320.0},
            .method = kMethod,
            .rig = rig({.file = "ui/popups/button.json",
                        .skin = isRed ? "red" : "green",
                        .animations = {{"idle", "animation"}},
                        .strings = {{isRed ? "BTN_RED" : "BTN_GREEN", button.title}},
                        .highlighting = {pressable("button")}})};
}

}  // namespace

std::shared_ptr<Popup> Popup::open(const Message& message, std::shared_ptr<pelk::Layer> layer) {
    auto popup = std::make_shared<Popup>(message);
    popup->show(std::move(layer));
    return popup;
}

Popup::Popup(const Message& message)
    : _view(UIFactory().createUI(layoutOf(message))),
      _panel(_view->getElementById<Rig>("main_popup")),
      _asWindow(message.asWindow),
      _autoDismiss(message.autoDismiss) {
    _view->analyticsScreen = "Regular Popup";
    _panel->initDefaultShow();
    _panel->initDefaultHide();
    if (message.closeButton) {
        _panel->onTap("cancel", [this] { cancel(); });
    } else {
        _panel->setAttachment("cancel", "ui/buttons/btn_red_116px", "");
        _panel->setAttachment("cancel_additive", "ui/buttons/btn_red_116px", "");
        _panel->setAttachment("cancel_icon", "ui/buttons/icon_close", "");
        _panel->setAttachment("cancel_icon_additive", "ui/buttons/icon_close", "");
    }
    std::size_t number = 0;
    for (const Button& button : message.buttons) addButton(button, ++number);
}

Popup::~Popup() { _timer.stop(); }

void Popup::addButton(const Button& button, std::size_t number) {
    const auto element = UIFactory().createUI<Rig>(layoutOf(button, number));
    element->onTap("button", [this, action = button.onPress] { press(action); });
    _view->getElementById(number <= kFirstRow ? "button_list" : "button_list_bottom")->addElement(element);
}

WindowController& Popup::stack() const {
    return _asWindow ? uiController().getWindowController() : uiController().getPopupController();
}

void Popup::show(std::shared_ptr<pelk::Layer> layer) {
    audioService().playSound("popup_open");
    // The stack shows the view and, with it, holds the whole box.
    stack().push({shared_from_this(), _view.get()}, std::move(layer));
    if (!_autoDismiss) return;
    _timer = pelk::after(*_autoDismiss, [waiting = weak_from_this()] {
        const auto popup = waiting.lock();
        if (popup && popup->isShowing()) popup->cancel();
    });
}

void Popup::hide() {
    audioService().playSound("popup_close");
    const auto keptAlive = shared_from_this();
    stack().remove(*_view);
}

void Popup::setText(const LocalizedString& text) { _panel->setString("POPUP_TXT", text); }

void Popup::press(const Action& action) {
    const auto keptAlive = shared_from_this();
    if (action() == Then::close) cancel();
}

void Popup::cancel() {
    if (!onCancel) return hide();
    const auto keptAlive = shared_from_this();
    const auto instead = onCancel;
    instead();
}

}  // namespace vandrel
