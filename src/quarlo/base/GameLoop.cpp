#include "quarlo/base/GameLoop.h"

#include "pelk/Platform.h"
#include "pelk/base/guard.h"

namespace quarlo {

struct GameLoop::State {
    std::optional<double> interval;
    Function function;
    Catch mode;
    bool paused = false;
    bool stopped = false;
    double sinceLastCall = 0;

    void step() {
        if (!interval) {
            call(sinceLastCall);
        } else if (sinceLastCall >= *interval) {
            call(mode == Catch::up ? *interval : sinceLastCall);
        }
        // The frame's own time counts from the next frame on, so a fresh loop begins with 0.
        sinceLastCall += pelk::platform().clock.simStep();
    }

    void call(double seconds) {
        sinceLastCall -= seconds;
        pelk::guarded([&] { function(seconds); });
    }

    static pelk::Task run(std::shared_ptr<State> loop) {
        while (true) {
            co_await pelk::nextFrame();
            if (loop->stopped) co_return;
            if (!loop->paused) loop->step();
        }
    }
};

GameLoop::GameLoop(std::optional<double> interval, Function function, Catch mode)
    : _state(std::make_shared<State>(State{interval, std::move(function), mode})) {
    pelk::start(State::run(_state));
}

GameLoop& GameLoop::operator=(GameLoop&& other) noexcept {
    if (this != &other) {
        stop();
        _state = std::move(other._state);
    }
    return *this;
}

void GameLoop::setInterval(double seconds) {
    if (_state) _state->interval = seconds;
}

void GameLoop::pause() {
    if (_state) _state->paused = true;
}

void GameLoop::resume() {
    if (_state) _state->paused = false;
}

void GameLoop::stop() {
    if (_state) _state->stopped = true;
}

bool GameLoop::isBusy() const { return _state && !_state->paused && !_state->stopped; }

}  // namespace quarlo
