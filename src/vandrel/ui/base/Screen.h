#pragma once

#include "quarlo/ui/elements/Rig.h"

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace vandrel {

class WindowController;

/// A screen that opens, is answered and closes: a popup, a list, a dialog. It says how it looks in the
/// constructor, and what its buttons do. See README.md.
class Screen : public std::enable_shared_from_this<Screen> {
public:
    /// `Screen::open<MayorHousePopup>(house)`. It lives until it is closed.
    template <class Kind, class... Arguments>
    static std::shared_ptr<Kind> open(Arguments&&... arguments) {
        const auto screen = std::make_shared<Kind>(std::forward<Arguments>(arguments)...);
        screen->show();
        return screen;
    }
    virtual ~Screen();

    /// On top of the others of its stack; above everything else when it gets a layer of its own.
    virtual void show(std::shared_ptr<pelk::Layer> layer = nullptr);
    virtual void hide();
    [[nodiscard]] bool isShowing() const { return _view->isShowing(); }

    /// What the close button does in place of closing the screen.
    std::function<void()> onCancel;

protected:
    enum class Stack { popups, windows };
    /// The mask between the city and this screen, where the city is blurred. A plain one has the skin that
    /// the mask itself starts with.
    enum class Backdrop { none, plain, small, big };
    struct Description {
        /// For the statistics and the log.
        std::string name;
        Stack stack = Stack::popups;
        Backdrop backdrop = Backdrop::none;
        std::string openSound = "popup_open", closeSound = "popup_close";
        std::vector<quarlo::UIDescription> children{};
    };
    explicit Screen(Description description);

    [[nodiscard]] quarlo::UIElement& view() const { return *_view; }
    /// The first skeleton of the description.
    [[nodiscard]] quarlo::Rig& panel() const { return *_panel; }
    /// On the panel. A tap on "cancel" needs none.
    void onTap(const std::string& slot, std::function<void()> action) {
        _panel->onTap(slot, std::move(action));
    }
    void cancel();
    /// Before it shows.
    void setStack(Stack stack) { _stack = stack; }

    // A screen that stands on no stack calls these itself.
    void enter();
    void leave();

private:
    [[nodiscard]] WindowController& stack() const;

    Stack _stack;
    std::string _openSound, _closeSound;
    std::shared_ptr<quarlo::UIElement> _view, _backdrop;
    std::shared_ptr<quarlo::Rig> _panel;
};

/// The method in whose units popups are measured.
inline constexpr const char* popupMethod = "popups";

/// The skeleton in the middle of a popup. It plays "appear", "animation" and "hide" unless the settings name
/// other animations.
[[nodiscard]] quarlo::UIDescription popupPanel(quarlo::RigSettings settings,
                                               const std::string& id = "main_popup");

/// How the slot "cancel" of a panel answers a finger.
[[nodiscard]] quarlo::RigHighlight closeButton();

}  // namespace vandrel
