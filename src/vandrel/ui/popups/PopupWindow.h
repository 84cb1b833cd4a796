#pragma once

#include "quarlo/ui/elements/Rig.h"
#include "vandrel/ui/pressable.h"

#include <functional>
#include <memory>
#include <string>

namespace vandrel {

class WindowController;

/// What all popups with a skeleton of their own have in common: they are built from a description, come and
/// go with a sound, and live for as long as they stand on their stack.
class PopupWindow : public std::enable_shared_from_this<PopupWindow> {
public:
    virtual ~PopupWindow() = default;

    template <class Popup, class... Arguments>
    static std::shared_ptr<Popup> open(Arguments&&... arguments) {
        auto popup = std::make_shared<Popup>(std::forward<Arguments>(arguments)...);
        popup->show();
        return popup;
    }

    void show();
    virtual void close();
    [[nodiscard]] bool isShowing() const { return _view->isShowing(); }

protected:
    /// Popups lie above the windows, which are those that stay open while one of their buttons asks
    /// something.
    enum class Stack { popups, windows };
    /// `panel`: the element with the id "main_popup"; it appears and leaves with its own animations.
    PopupWindow(const quarlo::UIDescription& view, const char* screenName, Stack stack = Stack::popups);

    /// Closes it at a tap on this slot.
    void closeOn(const std::string& slot);
    [[nodiscard]] const std::shared_ptr<quarlo::UIElement>& view() const { return _view; }
    [[nodiscard]] quarlo::Rig& panel() const { return *_panel; }

private:
    [[nodiscard]] WindowController& stack() const;

    std::shared_ptr<quarlo::UIElement> _view;
    std::shared_ptr<quarlo::Rig> _panel;
    Stack _stack;
};

struct PanelLook {
    std::string file;
    std::map<std::string, quarlo::LocalizedString> strings{};
    std::vector<quarlo::RigHighlight> buttons{};
    std::string hide = "hide";  ///< names of its last animation, and of its rest
    std::string idle = "animation";
    std::string skin{};
};
/// The panel in the middle of the screen, as an element "main_popup".
[[nodiscard]] quarlo::UIDescription popupPanel(PanelLook look);
/// What blurs the city behind a panel: "small" or "big".
[[nodiscard]] quarlo::UIDescription popupBackdrop(const std::string& size);
/// The whole screen, with these on it.
[[nodiscard]] quarlo::UIDescription popupScreen(std::vector<quarlo::UIDescription> children);

}  // namespace vandrel
