#include "vandrel/ui/popups/Popup.h"

#include "pelk/base/guard.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/ui/base/WindowController.h"
#include "vandrel/ui/base/pressable.h"

#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

constexpr const char* screenName = "Regular Popup";
constexpr std::size_t firstRow = 3;

UIDescription messagePanel(const Popup::Message& message) {
    RigSettings panel{.file = "ui/popups/popup.json",
                      .strings = {{"POPUP_TXT2", message.title}, {"POPUP_TXT", message.text}},
                      .offsets = {{"POPUP_TXT", {0, -100}}},
                      .textboxscale = {{"POPUP_TXT", {0.2, 4}}}};
    if (message.closeButton) {
        panel.highlighting = {closeButton()};
    } else {
        panel.attachmentOverride = {
            {"cancel", ""}, {"cancel_additive", ""}, {"cancel_icon", ""}, {"cancel_icon_additive", ""}};
    }
    return popupPanel(std::move(panel));
}

UIDescription buttonRow(const char* id) {
    return {.id = id,
            .position = {center, center},
            .size = unpacker().unpack(popupMethod, pelk::Size{0, 300}),
            .depth = 2000,
            .list = ListSettings{.alignment = center}};
}

UIDescription layoutOf(const Popup::Button& button, std::size_t number) {
    const bool isRed = button.skin == Popup::Style::red;
    return {.id = button.id.empty() ? "button_" + std::to_string(number) : button.id,
            .size = unpacker().unpack(popupMethod, pelk::Size{380, 100}),
            .offset = {0, number <= firstRow ? -200.0 : -320.0},
            .method = popupMethod,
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

bool Popup::isOnTop() {
    const Window* shown = getPopupController().getShown();
    return shown && shown->analyticsScreen == screenName;
}

Popup::Popup(const Message& message)
    : Screen({.name = screenName,
              .stack = message.makeWindow ? Stack::windows : Stack::popups,
              .backdrop = Backdrop::small,
              .children = {messagePanel(message),
                           buttonRow("button_list"),
                           buttonRow("button_list_bottom"),
                           {.id = "underglow", .size = renderService().getWindowSize(), .depth = 100}}}) {
    (void)pelk::expect(!message.title.get().empty(), "Popup must have a title");
    (void)pelk::expect(!message.text.get().empty(), "Popup must have some content");
    std::size_t number = 0;
    for (const Button& button : message.buttons) addButton(button, ++number);
    if (message.autoDismiss) setAutoDismiss(*message.autoDismiss);
    if (message.isOver) {
        _watching = GameLoop([this, isOver = message.isOver](double) {
            if (isOver() && isShowing()) cancel();
        });
    }
}

Popup& Popup::makeWindow() {
    setStack(Stack::windows);
    return *this;
}

Popup& Popup::makePopup() {
    setStack(Stack::popups);
    return *this;
}

void Popup::addButton(const Button& button, std::size_t number) {
    const auto element = UIFactory().createUI<Rig>(layoutOf(button, number));
    element->onTap("button", [this, action = button.onPress] {
        if (action() == Then::close) cancel();
    });
    view().getElementById(number <= firstRow ? "button_list" : "button_list_bottom")->addElement(element);
}

void Popup::setAutoDismiss(double seconds) {
    if (_dismissal) return;
    _dismissal = pelk::performAfterDelay(seconds, [this] {
        if (isShowing()) cancel();
    });
}

void Popup::setText(const LocalizedString& text) { panel().setString("POPUP_TXT", text); }

}  // namespace vandrel
