#pragma once

#include <functional>

namespace pelk {

/// The times a frame is made with. Frozen within a frame, so that everything in it happens at one moment.
class Clock {
public:
    /// Monotonic seconds since the start of the program.
    [[nodiscard]] double deviceTime() const { return _deviceTime; }
    /// Seconds since 1970, UTC; the device's owner may set it back.
    [[nodiscard]] double wallTime() const;
    /// Seconds that the current frame stands for.
    [[nodiscard]] double simStep() const { return _simStep; }
    /// Sum of all steps so far.
    [[nodiscard]] double elapsed() const { return _elapsed; }

    /// Called by the frame loop, and by tests that let a day pass in a second.
    void advance(double seconds);
    /// Tests set the calendar here; without it the device's is asked.
    void setWallClock(std::function<double()> now) { _wallClock = std::move(now); }

private:
    double _deviceTime = 0;
    double _simStep = 0;
    double _elapsed = 0;
    std::function<double()> _wallClock;
};

/// The platform's own.
[[nodiscard]] Clock& clock();

}  // namespace pelk
