#pragma once

#include "pelk/time/Timer.h"
#include "vandrel/game/base/Message.h"
#include "vandrel/ui/base/Screen.h"

#include <memory>
#include <optional>

namespace vandrel {

/// The game's message box: a title, a text and some buttons.
///
///     Popup::open({.title = tr("SELL", "Sell?"),
///                  .text = tr("SELL_TEXT", "It will be gone for good."),
///                  .buttons = {{.title = tr("NO", "No"), .skin = Popup::Style::red},
///                              {.title = tr("YES", "Yes"), .onPress = [] { sell(); }}}});
class Popup : public Screen {
public:
    using Message = vandrel::Message;
    using Button = Message::Button;
    using Action = Message::Action;
    using Style = Message::Style;
    using Then = Message::Afterwards;

    /// Shows a message. Keep the answer to change it meanwhile.
    static std::shared_ptr<Popup> open(const Message& message, std::shared_ptr<pelk::Layer> layer = nullptr);

    /// Whether a message is what the player sees now.
    [[nodiscard]] static bool isOnTop();

    /// `onCancel` takes the place of closing also for the other buttons, and when the message's time is over.
    explicit Popup(const Message& message);
    ~Popup() override;

    void show(std::shared_ptr<pelk::Layer> layer = nullptr) override;
    void setText(const quarlo::LocalizedString& text);

private:
    void addButton(const Button& button, std::size_t number);

    std::optional<double> _autoDismiss;
    pelk::TimerHandle _timer;
};

}  // namespace vandrel
