#include "vandrel/ui/TouchGuard.h"

#include "quarlo/device/System.h"

#include <algorithm>
#include <cmath>

namespace vandrel {
namespace {

/// Between the taps of a double tap: seconds, and a part of the screen's height. On a longer phone fingers
/// are no less exact.
constexpr double doubleTapSeconds = 0.4, doubleTapWay = 0.07;
/// On a screen that has stayed, whoever buys several things one by one is nearly as fast.
constexpr double repeatSeconds = 0.3;

}  // namespace

bool TouchGuard::followsLastLift(const quarlo::Touch& touch, double time, double seconds) const {
    if (!_lastLift || time - _lastLift->time > seconds) return false;
    const pelk::Vec2 way = touch.getScreenPosition() - _lastLift->place;
    return std::max(std::abs(way.x), std::abs(way.y)) <
           doubleTapWay * quarlo::system().getScreenSize().height;
}

bool TouchGuard::counts(quarlo::Touch& touch, int screen, double time) {
    if (touch.getType() == quarlo::Touch::Type::down) {
        // The first half of a double tap may have opened or closed a screen.
        touch.onlyDrags = followsLastLift(touch, time, doubleTapSeconds) && _lastLift->screen != screen;
        touch.repeatsTap = followsLastLift(touch, time, repeatSeconds);
        _fingers[touch.getId()] = screen;
        return true;
    }
    const auto finger = _fingers.find(touch.getId());
    if (finger == _fingers.end()) return true;  // the camera had it
    const int began = finger->second;
    if (touch.isDismissed()) {
        _fingers.erase(finger);
        // The second half of a double tap is no first half of another one.
        if (!touch.onlyDrags) _lastLift = {touch.getScreenPosition(), began, time};
    }
    return began == screen || touch.changesScreens;
}

}  // namespace vandrel
