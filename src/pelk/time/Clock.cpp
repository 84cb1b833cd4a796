/*
 * Adds each frame's step to the running sums; the wall time is asked anew at every call.
 */
#include "pelk/time/Clock.h"

#include <chrono>

namespace pelk {

double Clock::wallTime() const {
    if (_wallClock) return _wallClock();
    return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

void Clock::advance(double seconds) {
    _simStep = seconds;
    _deviceTime += seconds;
    _elapsed += seconds;
}

}  // namespace pelk
