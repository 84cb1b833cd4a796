#pragma once

#include "quarlo/localization/LocalizedString.h"

#include <functional>
#include <optional>
#include <string>
#include <type_traits>
#include <vector>

namespace vandrel {

/// What a message box says, and what its buttons do.
struct Message {
    enum class Style { green, red };
    enum class Afterwards { close, stayOpen };

    /// What a button does. The box closes afterwards, unless the answer is `Afterwards::stayOpen`.
    class Action {
    public:
        Action() = default;
        template <class Function>
            requires std::is_invocable_v<Function>
        Action(Function function)
            : _run([function = std::move(function)]() mutable {
                  if constexpr (std::is_same_v<std::invoke_result_t<Function>, Afterwards>) {
                      return function();
                  } else {
                      function();
                      return Afterwards::close;
                  }
              }) {}
        Afterwards operator()() const { return _run ? _run() : Afterwards::close; }

    private:
        std::function<Afterwards()> _run;
    };

    struct Button {
        quarlo::LocalizedString title;
        Style skin = Style::green;
        Action onPress{};
        /// Names the button for the tutorial, which points at it. Without a name it is "button_" and its
        /// number, from 1.
        std::string id{};
    };

    quarlo::LocalizedString title, text;
    /// Three stand in the first row, the others below.
    std::vector<Button> buttons{};
    bool closeButton = true;
    /// Closes by itself after so many seconds.
    std::optional<double> autoDismiss{};
    /// Closes by itself as soon as this says that it has nothing to tell any more.
    std::function<bool()> isOver{};
    /// Among the windows, for times when popups are held back.
    bool makeWindow = false;
    /// Also above the loading picture, and during a parade.
    bool aboveAll = false;
};

}  // namespace vandrel
