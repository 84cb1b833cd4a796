#pragma once

#include "game.h"

#include "pelk/Platform.h"
#include "pelk/scene/Painter.h"

#include <malloc.h>

#include <algorithm>
#include <chrono>
#include <thread>

inline constexpr double frameSeconds = 1.0 / 60;

/// Frames pass as on a screen until the condition holds. Gives the longest of them.
template <class Step, class Condition>
double playUntil(Step step, Condition condition) {
    double longest = 0;
    while (!condition()) {
        const double frame = milliseconds(step);
        longest = std::max(longest, frame);
        std::this_thread::sleep_for(std::chrono::duration<double, std::milli>(frameSeconds * 1000 - frame));
    }
    return longest;
}

/// Memory in use.
inline double keptKilobytes() { return static_cast<double>(mallinfo2().uordblks) / 1024; }

/// A frame but for the work of the graphics device.
class Frame {
public:
    explicit Frame(pelk::Platform& platform) : _platform(platform) {}

    void step() { _platform.step(frameSeconds); }
    void draw() {
        _painter.begin(quarlo::renderService().getWindowSize());
        for (const auto& layer : quarlo::renderService().getLayers()) _painter.drawLayer(*layer);
    }
    void whole() {
        step();
        draw();
    }

private:
    pelk::Platform& _platform;
    pelk::Painter _painter;
};
