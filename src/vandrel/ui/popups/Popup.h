#pragma once

#include "pelk/time/Timer.h"
#include "quarlo/base/GameLoop.h"
#include "vandrel/game/base/Message.h"
#include "vandrel/ui/base/Screen.h"

#include <functional>
#include <memory>
#include <optional>
#include <utility>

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

    explicit Popup(const Message& message);

    // Where it stands, chosen before it shows. Windows also show while popups are held back.
    Popup& makeWindow();
    Popup& makePopup();

    void setText(const quarlo::LocalizedString& text);
    /// What the close button and the other buttons do in place of closing the message, also when its time is
    /// over.
    void setOnCancelCallback(std::function<void()> callback) { onCancel = std::move(callback); }
    /// Closes it in so many seconds from now, if it still shows then. Only the first call counts.
    void setAutoDismiss(double seconds);
    bool handleTouch(const std::shared_ptr<quarlo::Touch>& touch) { return view().handleTouch(touch); }

private:
    void addButton(const Button& button, std::size_t number);

    std::optional<pelk::Timer> _dismissal;
    quarlo::GameLoop _watching;  ///< for a message that may be over by itself
};

}  // namespace vandrel
