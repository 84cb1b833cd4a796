#pragma once

#include "pelk/base/geometry.h"
#include "pelk/input/Input.h"

#include <memory>

namespace pelk {
class Layer;
}

namespace quarlo {

/// One finger, or the mouse, from its touch to its lift. The same object changes with every event of the
/// finger, so a receiver may keep it and watch where it goes.
class Touch {
public:
    static constexpr const char* kClassName = "quarlo.touches.Touch";
    using Type = pelk::TouchPhase;

    Touch(int id, pelk::Vec2 position);

    [[nodiscard]] int getId() const { return _id; }
    [[nodiscard]] Type getType() const { return _type; }
    [[nodiscard]] Type getTouchType() const { return _type; }
    /// Window pixels, y downwards.
    [[nodiscard]] pelk::Vec2 getScreenPosition() const { return _position; }
    [[nodiscard]] pelk::Vec2 getInitialPosition() const { return _initialPosition; }
    [[nodiscard]] pelk::Vec2 getWorldPosition(const pelk::Layer& layer) const;
    /// The screen's where there is no layer.
    [[nodiscard]] pelk::Vec2 getLayerPosition(const pelk::Layer* layer) const;
    /// The way travelled on each axis, there and back counted twice.
    [[nodiscard]] pelk::Vec2 getDistance() const { return _distance; }
    [[nodiscard]] double getElapsedTime() const;
    /// As the device counts them in its last event; none before the finger moves or lifts.
    [[nodiscard]] int getTapCount() const { return _taps; }

    /// Far enough to be a drag.
    [[nodiscard]] bool hasMoved() const;
    /// Near enough to be a tap on a button, on which fingers often slip a little.
    [[nodiscard]] bool canTouchUI() const;
    /// Makes it count as a drag, or as not moved at all.
    void setMoved(bool moved);
    void resetDistance() { _distance = {}; }

    void update(const pelk::TouchEvent& event);

    /// Writes all of it into a line of the log.
    void printInfo() const;

    // What receivers tell each other.

    /// Whether a receiver took the gesture for itself.
    [[nodiscard]] bool isHandled() const { return _handled; }
    void setHandled(bool handled) { _handled = handled; }
    /// The finger was lifted, or the system took it away.
    [[nodiscard]] bool isDismissed() const { return _dismissed; }
    void setDismissed(bool dismissed) { _dismissed = dismissed; }
    /// The camera pans or zooms with it.
    [[nodiscard]] bool isCamera() const { return _camera; }
    void setCamera(bool camera) { _camera = camera; }
    /// Whether lifting it may still select something on the map.
    [[nodiscard]] bool canSelect() const { return _canSelect; }
    void setCanSelect(bool canSelect) { _canSelect = canSelect; }
    /// Whether the finger carries something from the screen on which it went down to the next one.
    bool changesScreens = false;
    /// It may drag whatever it lands on, and presses nothing.
    bool onlyDrags = false;
    /// Comes so soon after another touch in the same place that the two were meant as one.
    bool repeatsTap = false;
    /// Whether lifting it clicks on what it had touched; no longer when it has begun to scroll.
    bool canClick = true;
    /// The part of a skeleton that it landed on, if that answers touches. Only ever compared: it may be gone.
    const void* initialTouchUI = nullptr;

private:
    int _id;
    Type _type = Type::down;
    pelk::Vec2 _position, _initialPosition, _distance;
    double _startTime;
    int _taps = 0;
    bool _handled = false, _dismissed = false, _camera = false, _canSelect = true;
};

}  // namespace quarlo
