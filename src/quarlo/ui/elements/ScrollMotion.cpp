#include "quarlo/ui/elements/ScrollMotion.h"

#include <algorithm>
#include <cmath>

namespace quarlo {
namespace {

/// Steps of the finger that tell its speed, and the part of it that the strip takes over.
constexpr std::size_t SCROLL_SAMPLES_SIZE = 5;
/// Below this speed nobody sees a strip move.
constexpr double VELOCITY_EPSILON = 15;
/// How much of its speed a gliding strip loses, a second: within its range and beyond.
constexpr double INERTIA_WEAR_OFF_SPEED = 10, OUT_OF_BOUNDS_INERTIA_WEAR_OFF_SPEED = 20;
/// What every way loses beyond the ends.
constexpr double OUT_OF_BOUNDS_SLOWING = 0.6;
/// How much of the way back lies before the strip, a second.
constexpr double OUT_OF_BOUNDS_GRAVITY = 5;
constexpr double home = 0.5;
/// The last part of that way, on which a strip creeps for seconds.
constexpr double nearlyHome = 50;

}  // namespace

bool ScrollMotion::isInRange() const { return _position >= 0 && _position <= std::max(_end, 0.0); }

bool ScrollMotion::isAtRest() const {
    const double nearest = std::clamp(_position, 0.0, std::max(_end, 0.0));
    return _speed == 0 && std::abs(_position - nearest) <= nearlyHome;
}

void ScrollMotion::jumpTo(double position) {
    hold();
    _position = position;
}

void ScrollMotion::hold() {
    _speed = 0;
    _lastSteps.clear();
}

void ScrollMotion::move(double step) { _position += isInRange() ? step : step * (1 - OUT_OF_BOUNDS_SLOWING); }

void ScrollMotion::drag(double step, double seconds) {
    move(step);
    _lastSteps.push_back({step, seconds});
    if (_lastSteps.size() > SCROLL_SAMPLES_SIZE) _lastSteps.pop_front();
}

void ScrollMotion::letGo() {
    double length = 0, seconds = 0;
    for (const Step& step : _lastSteps) {
        length += step.length;
        seconds += step.seconds;
    }
    hold();
    const double speed = seconds > 0 ? length / seconds : 0;
    if (std::abs(speed) >= VELOCITY_EPSILON) _speed = speed / SCROLL_SAMPLES_SIZE;
}

bool ScrollMotion::glide(double seconds) {
    if (std::abs(_speed) > VELOCITY_EPSILON) {
        // Within a long frame it has come to rest.
        const double wearOff = isInRange() ? INERTIA_WEAR_OFF_SPEED : OUT_OF_BOUNDS_INERTIA_WEAR_OFF_SPEED;
        const double moving = std::min(seconds, 1 / wearOff);
        move(_speed * moving);
        _speed *= 1 - wearOff * moving;
        return true;
    }
    _speed = 0;
    if (isInRange()) return false;
    comeBack(seconds);
    return true;
}

void ScrollMotion::settle() {
    constexpr double frame = 1.0 / 60;
    while (glide(frame)) {
    }
}

void ScrollMotion::comeBack(double seconds) {
    const bool isShort = _end < 0;
    const bool goesToEnd = _position > 0 && (!isShort || _shortRest == Rest::atEnd);
    const double goal = goesToEnd ? _end : 0;
    if (std::abs(goal - _position) <= home) {
        _position = goal;
        return;
    }
    // A short row that was pushed beyond its end hurries.
    const bool hurries = _position > 0 && !goesToEnd;
    move((goal - _position) * (hurries ? 1 : std::min(OUT_OF_BOUNDS_GRAVITY * seconds, 1.0)));
}

}  // namespace quarlo
