#include "quarlo/ui/elements/ScrollMotion.h"

#include <algorithm>
#include <cmath>

namespace quarlo {
namespace {

/// Steps of the finger that tell its speed, and the part of it that the strip takes over.
constexpr std::size_t rememberedSteps = 5;
/// Below this speed nobody sees a strip move.
constexpr double slowest = 15;
/// How much of its speed a gliding strip loses, a second: within its range and beyond.
constexpr double friction = 10, frictionBeyond = 20;
/// What is left of every way beyond the ends.
constexpr double reluctance = 0.4;
/// How much of the way back lies before the strip, a second.
constexpr double pull = 5;
constexpr double home = 0.5;

}  // namespace

bool ScrollMotion::isInRange() const { return _position >= 0 && _position <= std::max(_end, 0.0); }

void ScrollMotion::jumpTo(double position) {
    hold();
    _position = position;
}

void ScrollMotion::hold() {
    _speed = 0;
    _lastSteps.clear();
}

void ScrollMotion::move(double step) { _position += isInRange() ? step : step * reluctance; }

void ScrollMotion::drag(double step, double seconds) {
    move(step);
    _lastSteps.push_back({step, seconds});
    if (_lastSteps.size() > rememberedSteps) _lastSteps.pop_front();
}

void ScrollMotion::letGo() {
    double length = 0, seconds = 0;
    for (const Step& step : _lastSteps) {
        length += step.length;
        seconds += step.seconds;
    }
    hold();
    const double speed = seconds > 0 ? length / seconds : 0;
    if (std::abs(speed) >= slowest) _speed = speed / rememberedSteps;
}

bool ScrollMotion::glide(double seconds) {
    if (std::abs(_speed) > slowest) {
        move(_speed * seconds);
        _speed *= 1 - std::min((isInRange() ? friction : frictionBeyond) * seconds, 1.0);
        return true;
    }
    _speed = 0;
    if (isInRange()) return false;
    comeBack(seconds);
    return true;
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
    move((goal - _position) * (hurries ? 1 : std::min(pull * seconds, 1.0)));
}

}  // namespace quarlo
