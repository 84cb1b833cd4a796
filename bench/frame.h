#pragma once

#include "game.h"

#include "pelk/Platform.h"
#include "pelk/scene/Painter.h"

inline constexpr double frameSeconds = 1.0 / 60;

/// A frame but for the work of the graphics device.
class Frame {
public:
    explicit Frame(pelk::Platform& platform) : _platform(platform) {}

    void step() { _platform.step(frameSeconds); }
    void draw() {
        _painter.begin(screen);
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
