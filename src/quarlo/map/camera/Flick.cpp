/*
 * Turns recent finger positions into a glide that runs out over a fixed number of frames. `sample`
 * keeps the two latest positions, and `measure` makes a speed of them. Once released, `step` hands
 * out an equal part of that speed per frame.
 */
#include "quarlo/map/camera/Flick.h"

#include <algorithm>
#include <cmath>

namespace quarlo {
namespace {

constexpr int TIME = 30;
constexpr double fastest = 50;
/// About five degrees: one less the cosine of the turn.
constexpr double sharpestTurn = 0.004;

double length(pelk::Vec2 v) { return std::hypot(v.x, v.y); }

bool turned(pelk::Vec2 from, pelk::Vec2 to) {
    const double product = length(from) * length(to);
    // The absolute value lets a straight reversal pass, and a zero length never counts as a turn.
    return product > 0 && 1 - std::abs(from.x * to.x + from.y * to.y) / product > sharpestTurn;
}

}  // namespace

void Flick::sample(pelk::Vec2 position) {
    if (_sampleCount == SAMPLE_SIZE) _samples[0] = _samples[1];
    _sampleCount = std::min(_sampleCount + 1, SAMPLE_SIZE);
    _samples[_sampleCount - 1] = position;
}

void Flick::measure(pelk::Vec2 position) {
    if (_sampleCount < SAMPLE_SIZE) return;
    const pelk::Vec2 way = (_samples[0] + _samples[1]) * 0.5 - position;
    // Below the cap the speed grows with the square of the way: samples at 10 and 14 and a finger
    // at 2 give a way of 10, a factor of 2 and a speed of 20.
    const double factor = 0.2 * length(way);
    _lastSpeed = _speed;
    _speed = {std::clamp(way.x, -fastest, fastest) * factor, std::clamp(way.y, -fastest, fastest) * factor};
    if (_measured && turned(_lastSpeed, _speed)) {
        stop();
        return;
    }
    _measured = true;
    _framesLeft = TIME;
}

void Flick::stop() { *this = Flick(); }

std::optional<pelk::Vec2> Flick::step() {
    if (!_released || _framesLeft <= 0) return std::nullopt;
    if (--_framesLeft == 0) _released = false;
    return _speed * (1.0 / TIME);
}

}  // namespace quarlo
