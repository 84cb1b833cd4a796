#include "pelk/time/Timer.h"

#include "pelk/base/guard.h"

#include <utility>

namespace pelk {

struct TimerHandle::State {
    double span = 0;
    double left = 0;
    Repeat repeat = Repeat::once;
    std::function<void()> onEnd;
    bool running = true;

    void pass(double seconds) {
        left -= seconds;
        if (left > 0) return;
        if (repeat == Repeat::once) running = false;
        // After a stall or a night's sleep nobody wants every missed call made up for.
        left = left + span > 0 ? left + span : span;
        guarded(onEnd);
    }
};

void TimerHandle::stop() {
    if (_state) _state->running = false;
}

bool TimerHandle::isRunning() const { return _state && _state->running; }

TimerHandle Timers::start(double seconds, Repeat repeat, std::function<void()> onEnd) {
    TimerHandle handle;
    handle._state = std::make_shared<TimerHandle::State>(
        TimerHandle::State{.span = seconds, .left = seconds, .repeat = repeat, .onEnd = std::move(onEnd)});
    _running.push_back(handle._state);
    return handle;
}

void Timers::step(double seconds) {
    // A timer started by another one's end begins with the next frame.
    const std::size_t count = _running.size();
    for (std::size_t i = 0; i < count && i < _running.size(); ++i) {
        const std::shared_ptr<TimerHandle::State> state = _running[i];
        if (state->running) state->pass(seconds);
    }
    std::erase_if(_running, [](const auto& state) { return !state->running; });
}

void Timers::stopAll() {
    for (const auto& state : std::exchange(_running, {})) state->running = false;
}

}  // namespace pelk
