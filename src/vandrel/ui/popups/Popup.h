#pragma once

#include "pelk/time/Timer.h"
#include "quarlo/localization/LocalizedString.h"
#include "quarlo/ui/elements/Rig.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <type_traits>
#include <vector>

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

    enum class Style { green, red };
    enum class Then { close, stayOpen };

    /// What a button does. The box closes afterwards, unless the answer is `Then::stayOpen`.
    class Action {
    public:
        Action() = default;
        template <class Function>
        requires std::is_invocable_v<Function> Action(Function function)
            : _run([function = std::move(function)]() mutable {
                  if constexpr (std::is_same_v<std::invoke_result_t<Function>, Then>) {
                      return function();
                  } else {
                      function();
                      return Then::close;
                  }
              }) {}
        Then operator()() const { return _run ? _run() : Then::close; }

    private:
        std::function<Then()> _run;
    };

    struct Button {
        quarlo::LocalizedString title;
        Style skin = Style::green;
        Action onPress{};
        /// Of its element, for the tutorial; "button_" and its number, from 1, when there is none.
        std::string id{};
    };

    struct Message {
        quarlo::LocalizedString title, text;
        /// Three stand in the first row, the others below.
        std::vector<Button> buttons{};
        bool closeButton = true;
        /// Closes by itself after so many seconds.
        std::optional<double> autoDismiss{};
        /// Among the windows, for times when popups are held back.
        bool asWindow = false;
    };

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
