#include "pelk/input/Input.h"

#include "pelk/base/contains.h"
#include "pelk/base/guard.h"

namespace pelk {

bool Input::isKeyDown(const std::string& key) const { return contains(_keysDown, key); }
bool Input::wentDown(const std::string& key) const { return contains(_keysPressed, key); }

void Input::touch(const TouchEvent& event) {
    if (onTouch) guarded([&] { onTouch(event); });
}

void Input::fingersLost() {
    if (onFingersLost) guarded(onFingersLost);
}

void Input::pointerMoved(Vec2 position) {
    _pointer = position;
    if (onPointerMove) guarded([&] { onPointerMove(position); });
}

void Input::pointerButton(bool down) {
    _buttonDown = down;
    if (onPointerButton) guarded([&] { onPointerButton(down); });
}

void Input::key(const std::string& key, bool down) {
    // Held keys repeat; only the first time counts.
    if (down == isKeyDown(key)) return;
    if (down) {
        _keysDown.push_back(key);
        _keysPressed.push_back(key);
    } else {
        std::erase(_keysDown, key);
    }
    if (onKey) guarded([&] { onKey(key, down); });
}

}  // namespace pelk
