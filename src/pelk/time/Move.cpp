/*
 * Runs timed changes: each step passes the eased progress to a callback until the duration is
 * over. The handle and the running list share one state, so a move goes on without its handle.
 */
#include "pelk/time/Move.h"

#include "pelk/base/guard.h"

#include <utility>

namespace pelk {

struct Move::State {
    double duration = 0;
    double time = 0;
    Easing easing = nullptr;
    std::weak_ptr<void> alive;
    std::function<void(double)> apply;
    std::function<void()> onStop;
    bool busy = true;
    bool paused = false;

    void pass(double seconds) {
        // When the owner is gone, the move ends without calling `apply` or `onStop`.
        if (alive.expired()) {
            busy = false;
            return;
        }
        time += seconds;
        const bool arrived = time >= duration;
        // The end is exactly 1, whatever the easing gives, and a duration of 0 never reaches the
        // easing.
        guarded([&] { apply(arrived ? 1 : easing(time, 0, 1, duration)); });
        if (arrived) end();
    }

    void end() {
        if (!busy) return;
        // Cleared before the callback, which therefore sees a finished move and cannot end it
        // twice.
        busy = false;
        if (const auto callback = std::exchange(onStop, nullptr)) guarded(callback);
    }
};

void Move::stop() {
    if (const std::shared_ptr<State> state = _state) state->end();
}

void Move::pause() {
    if (_state) _state->paused = true;
}

void Move::start() {
    if (_state) _state->paused = false;
}

bool Move::isBusy() const { return _state && _state->busy && !_state->alive.expired(); }

void Move::onStop(std::function<void()> callback) {
    if (isBusy()) {
        _state->onStop = std::move(callback);
    } else if (callback) {
        guarded(callback);
    }
}

Move Moves::start(double seconds, Easing easing, std::weak_ptr<void> alive,
                  std::function<void(double)> apply) {
    Move move;
    move._state = std::make_shared<Move::State>(Move::State{
        .duration = seconds, .easing = easing, .alive = std::move(alive), .apply = std::move(apply)});
    if (seconds <= 0) {
        move._state->pass(0);
    } else {
        _running.push_back(move._state);
    }
    return move;
}

void Moves::step(double seconds) {
    // A move started by another one's end begins with the next frame.
    const std::size_t count = _running.size();
    // Callbacks may add moves or call `stopAll`, so this goes by index, checks the size again and
    // holds its own pointer.
    for (std::size_t i = 0; i < count && i < _running.size(); ++i) {
        const std::shared_ptr<Move::State> state = _running[i];
        // A paused move whose owner is gone still passes, so that it gets removed.
        if (state->busy && (!state->paused || state->alive.expired())) state->pass(seconds);
    }
    std::erase_if(_running, [](const auto& state) {
        if (state->busy) return false;
        state->apply = nullptr;  // a kept handle must not keep what the move held
        return true;
    });
}

void Moves::stopAll() {
    for (const auto& state : std::exchange(_running, {})) {
        // Ends the moves without their callbacks.
        state->busy = false;
        state->onStop = nullptr;
    }
}

}  // namespace pelk
