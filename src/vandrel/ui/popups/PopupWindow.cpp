#include "vandrel/ui/popups/PopupWindow.h"

#include "quarlo/audio/AudioService.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/ui/UIController.h"

namespace vandrel {

using quarlo::UIDescription;
using enum quarlo::Anchor;

PopupWindow::PopupWindow(const UIDescription& view, const char* screenName, Stack stack)
    : _view(quarlo::UIFactory().createUI(view)),
      _panel(_view->getElementById<quarlo::Rig>("main_popup")),
      _stack(stack) {
    _view->analyticsScreen = screenName;
    _panel->initDefaultShow();
    _panel->initDefaultHide();
}

WindowController& PopupWindow::stack() const {
    return _stack == Stack::popups ? uiController().getPopupController()
                                   : uiController().getWindowController();
}

void PopupWindow::show() {
    quarlo::audioService().playSound("popup_open");
    // The stack shows the view and, with it, holds the popup.
    stack().push({shared_from_this(), _view.get()});
}

void PopupWindow::close() {
    const auto keptAlive = shared_from_this();
    quarlo::audioService().playSound("popup_close");
    stack().remove(*_view);
}

void PopupWindow::closeOn(const std::string& slot) {
    _panel->onTap(slot, [this] { close(); });
}

UIDescription popupPanel(PanelLook look) {
    return {.id = "main_popup",
            .position = {center, center},
            .depth = 200,
            .method = "popups",
            .rig = quarlo::rig({.file = "ui/popups/" + look.file + ".json",
                                .skin = std::move(look.skin),
                                .animations = {{"show", "appear"}, {"idle", look.idle}, {"hide", look.hide}},
                                .strings = std::move(look.strings),
                                .highlighting = std::move(look.buttons)})};
}

UIDescription popupBackdrop(const std::string& size) {
    return {.id = "bg_popup",
            .position = {center, center},
            .depth = 200,
            .blur = true,
            .method = "popups",
            .rig = quarlo::rig({.file = "ui/popups/popup_background_mask.json",
                                .skin = size,
                                .animations = {{"idle", "animation"}}})};
}

UIDescription popupScreen(std::vector<UIDescription> children) {
    return {.size = quarlo::renderService().getWindowSize(), .children = std::move(children)};
}

}  // namespace vandrel
