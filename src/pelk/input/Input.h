#pragma once

#include "pelk/base/geometry.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace pelk {

enum class TouchPhase { down, move, up, cancel };

/// Positions are window pixels from the upper left corner.
struct TouchEvent {
    TouchPhase phase = TouchPhase::down;
    int finger = 0;
    Vec2 position;
    int taps = 1;
};

/// What hands, mouse and keys do. Callbacks run on the game thread at the begin of a frame.
class Input {
public:
    std::function<void(const TouchEvent&)> onTouch;
    /// Nobody will hear when the fingers and the button that are down now are lifted.
    std::function<void()> onFingersLost;
    std::function<void(Vec2 position)> onPointerMove;
    std::function<void(bool down)> onPointerButton;
    /// `key` is its letter, or a name such as "tab", "escape", "return", "left", "back".
    std::function<void(const std::string& key, bool down)> onKey;

    /// Desktop: a mouse takes the place of fingers.
    [[nodiscard]] bool hasPointer() const { return _hasPointer; }
    [[nodiscard]] Vec2 pointer() const { return _pointer; }
    [[nodiscard]] bool isKeyDown(const std::string& key) const;
    /// Whether the key was pressed since the last frame.
    [[nodiscard]] bool wentDown(const std::string& key) const;

    // What the window, a script of touches or a test reports.
    void touch(const TouchEvent& event);
    void fingersLost();
    void pointerMoved(Vec2 position);
    void pointerButton(bool down);
    void key(const std::string& key, bool down);
    /// Forgets which keys went down.
    void endFrame() { _keysPressed.clear(); }
    void setHasPointer(bool has) { _hasPointer = has; }

private:
    std::vector<std::string> _keysDown, _keysPressed;
    Vec2 _pointer;
    bool _buttonDown = false;
    bool _hasPointer = true;
};

/// The on-screen keyboard; on the desktop the keys type. Reports the whole text after every change, and once
/// at the begin. `setText` may be called from inside `onText` and `onReturn`, after which the text begins
/// anew.
class Keyboard {
public:
    /// Whether anybody can type here.
    [[nodiscard]] bool exists() const { return _exists; }
    void setExists(bool exists) { _exists = exists; }

    /// Does nothing where there is none. Without `initial` it begins with what `setText` has set.
    void start(std::function<void(const std::string&)> onText,
               std::function<void(const std::string&)> onReturn,
               const std::optional<std::string>& initial = {});
    void stop();
    void setText(const std::string& text);
    [[nodiscard]] const std::string& getText() const { return _text; }
    [[nodiscard]] bool isOpen() const { return _open; }

    // What the window or a test reports.
    void typed(const std::string& text);
    void erased();
    void returned();

private:
    void reportText();

    std::string _text;
    std::function<void(const std::string&)> _onText, _onReturn;
    bool _open = false;
    bool _exists = true;
};

}  // namespace pelk
