#pragma once

#include "pelk/Platform.h"
#include "pelk/scene/Layer.h"
#include "pelk/window/Window.h"

#include <memory>
#include <vector>

/// A platform with a window that nobody sees, for tests that draw.
class Stage {
public:
    explicit Stage(pelk::Size size = {100, 100});

    pelk::Platform platform;
    /// The same one for all stages of a size: making it takes longer than most tests.
    pelk::Window& window;

    /// The window's own: a unit for a pixel, the origin in the middle.
    [[nodiscard]] std::shared_ptr<const pelk::Viewport> viewport() const;
    /// The layers on black, the lowest first.
    [[nodiscard]] pelk::Image draw(const std::vector<pelk::Layer*>& layers);
};
