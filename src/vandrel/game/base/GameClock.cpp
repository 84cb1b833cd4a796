#include "vandrel/game/base/GameClock.h"

#include "pelk/Platform.h"
#include "pelk/time/calendar.h"

#include <algorithm>
#include <numeric>

namespace vandrel {
namespace {

/// Before the first city was founded: a device that shows an earlier time has forgotten what year it is.
constexpr double gameMade = 1.7e9;

}  // namespace

double GameClock::getUTCTime() const { return pelk::platform().clock.wallTime(); }

double GameClock::getTime() const {
    const double time = getUTCTime() + _adjustment;
    return time < gameMade ? time + _lostTime : time;
}

void GameClock::setAdjustment(double seconds) {
    _adjustment = seconds;
    _isAdjusted = true;
}

void GameClock::setSavedAdjustment(double seconds) {
    if (!_isAdjusted) _adjustment = seconds;
}

double GameClock::getTimezone() const { return pelk::offsetFromUtc(getTime()); }

void GameClock::goOnFrom(double savedTime) {
    const double setBack = savedTime - getTime();
    if (setBack > 0 && getUTCTime() < gameMade) _lostTime += setBack;
}

void GameClock::countFrame(double seconds) {
    std::shift_right(_deltas.begin(), _deltas.end(), 1);
    _deltas[0] = seconds;
    _frames = std::min(_frames + 1, _deltas.size());
}

double GameClock::getSmoothDeltaTime() const {
    if (_frames == 0) return 0;
    return std::accumulate(_deltas.begin(), _deltas.end(), 0.0) / static_cast<double>(_frames);
}

}  // namespace vandrel
