#pragma once

#include "pelk/time/Timer.h"
#include "quarlo/ui/elements/Rig.h"
#include "vandrel/game/Message.h"

#include <functional>
#include <memory>
#include <optional>

namespace vandrel {

class WindowController;

/// The game's message box: a title, a text and some buttons.
///
///     Popup::open({.title = tr("SELL", "Sell?"),
///                  .text = tr("SELL_TEXT", "It will be gone for good."),
///                  .buttons = {{.title = tr("NO", "No"), .skin = Popup::Style::red},
///                              {.title = tr("YES", "Yes"), .onPress = [] { sell(); }}}});
class Popup : public std::enable_shared_from_this<Popup> {
public:
    static constexpr const char* kClassName = "vandrel.ui.popups.Popup";

    using Message = vandrel::Message;
    using Button = Message::Button;
    using Action = Message::Action;
    using Style = Message::Style;
    using Then = Message::Afterwards;

    /// Shows a message. It lives until it is closed; keep the answer to change it meanwhile.
    static std::shared_ptr<Popup> open(const Message& message, std::shared_ptr<pelk::Layer> layer = nullptr);

    explicit Popup(const Message& message);
    ~Popup();

    /// On the stack's own layer, unless another one is given.
    void show(std::shared_ptr<pelk::Layer> layer = nullptr);
    void hide();
    [[nodiscard]] bool isShowing() const { return _view->isShowing(); }
    void setText(const quarlo::LocalizedString& text);

    /// What the close button, the other buttons and the end of the time do in place of closing the box.
    std::function<void()> onCancel;

private:
    void addButton(const Button& button, std::size_t number);
    void press(const Action& action);
    void cancel();
    [[nodiscard]] WindowController& stack() const;

    std::shared_ptr<quarlo::UIElement> _view;
    std::shared_ptr<quarlo::Rig> _panel;
    bool _asWindow;
    std::optional<double> _autoDismiss;
    pelk::TimerHandle _timer;
};

}  // namespace vandrel
