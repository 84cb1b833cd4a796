#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace pelk {

enum class Repeat { once, forever };

/// A running timer, as whoever started it sees it. Dropping the handle lets it run on: a class that keeps one
/// has a `Timer`.
class TimerHandle {
public:
    void stop();
    [[nodiscard]] bool isRunning() const;

private:
    friend class Timers;
    struct State;
    std::shared_ptr<State> _state;
};

/// The timer of a class: it ends when it is set anew, and when its owner goes.
class Timer {
public:
    Timer() = default;
    Timer(TimerHandle started) : _handle(std::move(started)) {}
    ~Timer() { stop(); }
    Timer(Timer&& other) noexcept : _handle(std::exchange(other._handle, {})) {}
    /// The old one ends with `other`.
    Timer& operator=(Timer other) noexcept {
        std::swap(_handle, other._handle);
        return *this;
    }

    void stop() { _handle.stop(); }
    [[nodiscard]] bool isRunning() const { return _handle.isRunning(); }

private:
    TimerHandle _handle;
};

class Timers {
public:
    /// `onEnd` waits: let it hold weak pointers and look things up again. A timer of 0 seconds ends in the
    /// next frame.
    TimerHandle start(double seconds, Repeat repeat, std::function<void()> onEnd);
    /// Once a frame. A looping timer fires at most once in each, however long that was.
    void step(double seconds);
    void stopAll();

private:
    std::vector<std::shared_ptr<TimerHandle::State>> _running;
};

// These go by the platform's own timers.
TimerHandle performAfterDelay(double seconds, std::function<void()> onEnd);
TimerHandle every(double seconds, std::function<void()> onEnd);

}  // namespace pelk
