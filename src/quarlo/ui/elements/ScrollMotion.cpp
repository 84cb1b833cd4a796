#include "quarlo/ui/elements/ScrollMotion.h"

#include <algorithm>
#include <cmath>

namespace quarlo {
namespace {

/// Steps of the finger that tell its speed: long enough to even out a late event, short enough to notice that
/// it stopped.
constexpr std::size_t rememberedSteps = 5;
/// Below this speed nobody sees a strip move.
constexpr double slowest = 15;
/// How fast a gliding strip slows down, a second: one thrown at 1,000 units a second goes on for 330.
constexpr double friction = 3;
/// What is left of the finger's way beyond the ends.
constexpr double reluctance = 0.4;
/// How hard the strip is pulled back from there: it is home after about half a second.
constexpr double pull = 12;
constexpr double home = 0.5;

}  // namespace

double ScrollMotion::nearestRest() const { return std::clamp(_position, 0.0, _end); }

void ScrollMotion::jumpTo(double position) {
    hold();
    _position = position;
}

void ScrollMotion::hold() {
    _speed = 0;
    _lastSteps.clear();
}

void ScrollMotion::drag(double step, double seconds) {
    _position += _position == nearestRest() ? step : step * reluctance;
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
    if (seconds > 0) _speed = length / seconds;
}

bool ScrollMotion::glide(double seconds) {
    const double rest = nearestRest();
    const double beyond = _position - rest;
    if (beyond == 0) {
        if (std::abs(_speed) < slowest) {
            _speed = 0;
            return false;
        }
        const double slowed = _speed * std::exp(-friction * seconds);
        _position += (_speed - slowed) / friction;
        _speed = slowed;
        return true;
    }

    // A spring that never swings over: it takes up the speed with which the strip ran out.
    const double pulled = _speed + pull * beyond;
    const double left = std::exp(-pull * seconds);
    const double stillBeyond = (beyond + pulled * seconds) * left;
    _speed = (_speed - pull * pulled * seconds) * left;
    _position = rest + stillBeyond;
    // Home, or thrown back in with the speed of the finger.
    const bool isHome = std::abs(stillBeyond) < home && std::abs(_speed) < slowest;
    if (isHome || stillBeyond * beyond <= 0) {
        _position = rest;
        if (isHome) _speed = 0;
    }
    return true;
}

}  // namespace quarlo
