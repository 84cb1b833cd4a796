#include "vandrel/ui/base/ScreenKeyboard.h"

#include "pelk/Platform.h"
#include "pelk/time/Timer.h"
#include "quarlo/system/RenderService.h"

#include <utility>

namespace vandrel {
namespace {

/// Lies in front of the screen, and hears where the finger goes down.
class Catcher : public quarlo::UIElement {
public:
    Catcher(double depth, ScreenKeyboard::TapBeside tap)
        : UIElement(
              {.id = "dismissKeyboard", .size = quarlo::renderService().getWindowSize(), .depth = depth}),
          _tap(tap) {}

private:
    bool onTouch(const std::shared_ptr<quarlo::Touch>& touch) override {
        // A question that covered the field has put the keyboard away.
        if (!pelk::platform().keyboard.isOpen()) setTouchable(false);
        if (!isTouchable()) return touch->isHandled();
        const bool begins = UIElement::onTouch(touch);
        // Buttons answer the lift of a finger that began there, unless they stand in front and have heard of
        // it.
        if (begins && onlyCloses() && !touch->initialTouchUI) touch->initialTouchUI = this;
        return begins;
    }
    /// At a desk no keyboard lies over the screen: there nobody expects a tap to put it away.
    [[nodiscard]] bool onlyCloses() const {
        return _tap == ScreenKeyboard::TapBeside::onlyCloses && !pelk::platform().input.hasPointer();
    }

    ScreenKeyboard::TapBeside _tap;
};

}  // namespace

ScreenKeyboard::ScreenKeyboard(quarlo::UIElement& screen, TapBeside tapBeside, double depth)
    : _catcher(std::make_shared<Catcher>(depth, tapBeside)) {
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
