#include "quarlo/base/GameLoop.h"

#include "pelk/base/guard.h"
#include "pelk/time/Task.h"
#include "quarlo/base/Steps.h"

namespace quarlo {

struct GameLoop::State {
    std::optional<double> interval;
    Function function;
    Catch mode;
    std::string name;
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
        sinceLastCall += steps().getDelta();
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

GameLoop::GameLoop(std::optional<double> interval, Function function, Catch mode, std::string name)
    : _state(std::make_shared<State>(State{interval, std::move(function), mode, std::move(name)})) {
    pelk::start(State::run(_state));
}

GameLoop& GameLoop::operator=(GameLoop&& other) noexcept {
    if (this != &other) {
        stop();
        _state = std::move(other._state);
    }
    return *this;
}

void GameLoop::start() {
    if (!_state || !_state->stopped) return;
    // The old one may be on its way to its end.
    _state = std::make_shared<State>(State{_state->interval, _state->function, _state->mode, _state->name});
    pelk::start(State::run(_state));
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

std::string GameLoop::getName() const { return _state ? _state->name : ""; }

}  // namespace quarlo
