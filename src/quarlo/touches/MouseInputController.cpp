/*
 * Turns pointer moves and clicks into touch events: finger 0 is at the pointer, finger 1 at its
 * mirror image while Tab is held. The last positions are kept for lifting a finger that drops out.
 */
#include "quarlo/touches/MouseInputController.h"

#include "pelk/Platform.h"

namespace quarlo {

void MouseInputController::onMouseLeftClick(bool down, pelk::Vec2 position) {
    report(down ? pelk::TouchPhase::down : pelk::TouchPhase::up, position);
}

void MouseInputController::report(pelk::TouchPhase phase, pelk::Vec2 position) {
    std::vector<pelk::Vec2> fingers = {position};
    // With the middle at (400, 300), a pointer at (100, 200) puts the second finger at (700, 400).
    if (pelk::platform().input.isKeyDown("tab")) fingers.push_back(_center * 2 - position);

    // Tab was released: its finger is lifted where it was last.
    for (std::size_t finger = _fingers.size(); finger > fingers.size(); --finger) {
        const int id = static_cast<int>(finger) - 1;
        _callback({.phase = pelk::TouchPhase::up, .finger = id, .position = _fingers[finger - 1]});
    }
    _fingers = fingers;
    for (std::size_t finger = 0; finger < fingers.size(); ++finger) {
        _callback({.phase = phase, .finger = static_cast<int>(finger), .position = fingers[finger]});
    }
}

}  // namespace quarlo
