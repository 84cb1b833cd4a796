/*
 * Follows one finger from event to event, adding up the way it travels on each axis. The longer of
 * the two sums is compared with limits that grow with the screen's width, which decides between
 * drag and tap.
 */
#include "quarlo/touches/Touch.h"

#include "pelk/Platform.h"
#include "pelk/scene/Layer.h"
#include "quarlo/device/System.h"
#include "quarlo/log/Logger.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

namespace quarlo {
namespace {

constinit const Logger touchLog(Touch::kClassName);

// In parts of the screen's width, so that a finger's breadth means the same on every device.
constexpr double MOVE_DELTA = 5, CALLBACK_DELTA = 100;
// On a screen 1024 wide a drag begins above 10 and a tap is possible up to 100, so a finger that
// went 50 counts as both.
double dragDistance() { return MOVE_DELTA * system().getScreenSize().width / 512; }
double tapTolerance() { return CALLBACK_DELTA * system().getScreenSize().width / 1024; }

}  // namespace

Touch::Touch(int id, pelk::Vec2 position)
    : _id(id),
      _position(position),
      _initialPosition(position),
      _startTime(pelk::platform().clock.deviceTime()) {}

void Touch::update(const pelk::TouchEvent& event) {
    _type = event.phase;
    // The way is measured from the previous position, so this must come before that is
    // overwritten.
    if (_type != Type::down) {
        _distance.x += std::abs(event.position.x - _position.x);
        _distance.y += std::abs(event.position.y - _position.y);
    }
    _position = event.position;
    _taps = event.taps;
}

pelk::Vec2 Touch::getWorldPosition(const pelk::Layer& layer) const { return layer.wndToWorld(_position); }
pelk::Vec2 Touch::getLayerPosition(const pelk::Layer* layer) const {
    return layer ? getWorldPosition(*layer) : _position;
}
double Touch::getElapsedTime() const { return pelk::platform().clock.deviceTime() - _startTime; }
bool Touch::hasMoved() const { return std::max(_distance.x, _distance.y) > dragDistance(); }
bool Touch::canTouchUI() const { return std::max(_distance.x, _distance.y) <= tapTolerance(); }

void Touch::printInfo() const {
    char text[200];
    std::snprintf(
        text, sizeof text,
        "Touch: id[%d], screenPosition[%.0f, %.0f], isHandled[%s], isHDismissed[%s], touchType[%d], "
        "elasedTime[%f]",
        _id, _position.x, _position.y, _handled ? "true" : "false", _dismissed ? "true" : "false",
        static_cast<int>(_type), getElapsedTime());
    touchLog.info(text);
}

void Touch::setMoved(bool moved) {
    // A fifth above the limit, because hasMoved() asks for more than the limit itself. At a width
    // of 1024 this gives 12, with which canTouchUI() still holds.
    const double distance = moved ? dragDistance() * 6 / 5 : 0;
    _distance = {distance, distance};
}

}  // namespace quarlo
