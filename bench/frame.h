#pragma once

#include "game.h"

#include "pelk/Platform.h"
#include "pelk/scene/Painter.h"

#include <malloc.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <thread>
#include <vector>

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

/// How often a picture covers the screen when everything in it is counted. A phone pays for each pixel that
/// it fills, seen or not. What shaders do to the whole screen afterwards comes on top, and is always the
/// same.
inline double filledScreens(const pelk::DrawList& list) {
    const pelk::ClipArea wholeScreen;
    double twiceFilled = 0;
    std::vector<pelk::Corner> shape;
    for (std::size_t quad = 0; quad < list.vertices.size(); quad += 4) {
        shape.clear();
        for (std::size_t i = quad; i < quad + 4; ++i) {
            shape.push_back({{list.vertices[i].x, list.vertices[i].y}, {}});
        }
        wholeScreen.cut(shape);
        double area = 0;
        for (std::size_t i = 0; i < shape.size(); ++i) {
            const pelk::Vec2 a = shape[i].point, b = shape[(i + 1) % shape.size()].point;
            area += a.x * b.y - b.x * a.y;
        }
        twiceFilled += std::abs(area);
    }
    constexpr double wholePicture = 4;  // from -1 to 1
    return twiceFilled / 2 / wholePicture;
}

/// A frame but for the work of the graphics device.
class Frame {
public:
    explicit Frame(pelk::Platform& platform) : _platform(platform) {}

    void step() { _platform.step(frameSeconds); }
    void draw() {
        _painter.begin(quarlo::renderService().getWindowSize());
        for (const auto& layer : quarlo::renderService().getLayers()) _painter.drawLayer(*layer);
    }
    [[nodiscard]] const pelk::DrawList& drawn() const { return _painter.list(); }
    void whole() {
        step();
        draw();
    }

private:
    pelk::Platform& _platform;
    pelk::Painter _painter;
};
