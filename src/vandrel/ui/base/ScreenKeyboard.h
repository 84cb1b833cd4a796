#pragma once

#include "pelk/base/WhileAlive.h"
#include "quarlo/ui/elements/UIElement.h"

#include <functional>
#include <memory>
#include <string>

namespace vandrel {

/// The keyboard for a screen's text field. While it is open a tap beside the fields puts it away.
class ScreenKeyboard {
public:
    /// Whether that tap also presses what it lands on. Where a mouse takes the place of fingers it always
    /// does.
    enum class TapBeside { onlyCloses, pressesToo };
    /// `depth`: where the screen hears taps beside the fields. What stands in front of that stays alive.
    explicit ScreenKeyboard(quarlo::UIElement& screen, TapBeside tapBeside = TapBeside::onlyCloses,
                            double depth = 1000000);
    ~ScreenKeyboard();
    ScreenKeyboard(const ScreenKeyboard&) = delete;
    ScreenKeyboard& operator=(const ScreenKeyboard&) = delete;

    /// `onText` hears the whole text at once, and after each change; `onReturn` hears it when it is done.
    using Hear = std::function<void(const std::string& text)>;
    void start(Hear onText, Hear onReturn = {}, const std::string& initial = {});
    void stop();

private:
    std::shared_ptr<quarlo::UIElement> _catcher;
    bool _isNext = false;  ///< the tap that is being heard has begun it, in place of another one
    pelk::WhileAlive _whileAlive;
};

}  // namespace vandrel
