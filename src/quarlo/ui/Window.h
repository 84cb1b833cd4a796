#pragma once

#include "quarlo/touches/Touch.h"

#include <memory>
#include <string>

namespace pelk {
class Layer;
}

namespace quarlo {

/// Something that takes the screen for itself: a popup, the shop, a page of the book. Stacks of windows show
/// and hide it as others come and go above it.
class Window {
public:
    virtual ~Window() = default;

    virtual void show(std::shared_ptr<pelk::Layer> layer) = 0;
    virtual void hide() = 0;
    /// true when nobody else should see the touch.
    virtual bool handleTouch(const std::shared_ptr<Touch>& touch) = 0;

    /// What the statistics call this screen; empty ones aren't counted.
    std::string analyticsScreen;
    /// Its own, from 1 on. Its address may be that of the next window.
    const int number = ++_count;

private:
    inline static int _count = 0;
};

}  // namespace quarlo
