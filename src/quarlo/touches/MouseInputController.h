#pragma once

#include "pelk/input/Input.h"

#include <functional>
#include <vector>

namespace quarlo {

/// Makes a finger of the mouse. While Tab is held a second one mirrors it through the window's middle, for
/// pinching.
class MouseInputController {
public:
    using Callback = std::function<void(const pelk::TouchEvent&)>;
    MouseInputController(Callback callback, pelk::Vec2 center)
        : _callback(std::move(callback)), _center(center) {}

    void onMouseLeftClick(bool down, pelk::Vec2 position);
    void onMouseMove(pelk::Vec2 position) { report(pelk::TouchPhase::move, position); }

private:
    void report(pelk::TouchPhase phase, pelk::Vec2 position);

    Callback _callback;
    pelk::Vec2 _center;
    std::vector<pelk::Vec2> _fingers;
};

}  // namespace quarlo
