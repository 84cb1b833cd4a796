#include "vandrel/ui/base/ScreenKeyboard.h"

#include "pelk/Platform.h"
#include "pelk/time/Timer.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/ui/UIFactory.h"

#include <utility>

namespace vandrel {

ScreenKeyboard::ScreenKeyboard(quarlo::UIElement& screen, double depth)
    : _catcher(quarlo::UIFactory().createUI(
          {.id = "dismissKeyboard", .size = quarlo::renderService().getWindowSize(), .depth = depth})) {
    _catcher->onClick = [this](const auto&) {
        if (!_isNext) stop();
    };
    screen.addElement(_catcher);
}

ScreenKeyboard::~ScreenKeyboard() {
    if (_catcher->isTouchable()) stop();
    _catcher->onClick = nullptr;
}

void ScreenKeyboard::start(Hear onText, Hear onReturn, const std::string& initial) {
    // A tap from one field to the next ends nothing.
    _isNext = _catcher->isTouchable();
    pelk::performAfterDelay(0, _whileAlive([this] { _isNext = false; }));
    _catcher->setTouchable(true);
    pelk::platform().keyboard.start(
        _whileAlive(std::move(onText)),
        _whileAlive([this, onReturn = std::move(onReturn)](const std::string& text) {
            // First, for the listener may close the screen.
            stop();
            if (onReturn) onReturn(text);
        }),
        initial);
}

void ScreenKeyboard::stop() {
    pelk::platform().keyboard.stop();
    _catcher->setTouchable(false);
}

}  // namespace vandrel
