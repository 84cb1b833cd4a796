#pragma once

#include "quarlo/events/Events.h"
#include "quarlo/map/camera/CameraZoomState.h"
#include "quarlo/tools/Locks.h"
#include "quarlo/touches/TouchInputService.h"

#include <functional>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

namespace quarlo {

/// The camera of the city map: decides which fingers are its own, and takes the game's requests to show a
/// place.
class CameraController : public TouchReceiver, public EventHandler {
public:
    CameraController();

    /// The layers that show the map through this camera.
    void setLayers(std::vector<std::shared_ptr<pelk::Layer>> layers);
    void setBounds(const pelk::Rect& bounds);
    void setForceBound(bool force) { _state.setForceBound(force); }
    /// Meanwhile fingers are ignored, as under the loading screen.
    [[nodiscard]] Hold hold() const { return _locks.hold(); }
    /// Holds the camera or lets it go, for who needs that only once at a time.
    void setLocked(bool locked) { _locked = locked ? hold() : nullptr; }
    void enableTouches(bool enable) { _enabled = enable; }

    bool handleTouch(const std::shared_ptr<Touch>& touch) override;
    void forgetTouch(const Touch& touch) override;
    /// The most fingers held at once since the last one was lifted: others leave a touch alone while it is
    /// above 1.
    [[nodiscard]] int getMaxTouchCount() const { return _maxTouchCount; }

    void centerCameraPosition() { _state.centerCamera(); }
    void reset() { centerCameraPosition(); }
    void forceCameraPosition(pelk::Vec2 position) {
        _seek.stop();
        _state.forceCameraPosition(position);
    }
    /// Glides there.
    void setPosition(pelk::Vec2 position) {
        _seek.stop();
        _state.seekPosition(position);
    }
    /// Goes there, and that near, in a given time.
    pelk::Move seekZoom(double zoom, double seconds, pelk::Vec2 point,
                        pelk::Easing easing = pelk::ease::smooth);
    /// Is there at once: for whoever leads the camera frame by frame.
    void lookAt(pelk::Vec2 point, double zoom);
    pelk::Move seekZoomOut(double seconds, std::optional<pelk::Vec2> point = {},
                           pelk::Easing easing = pelk::ease::smooth);
    pelk::Move seekZoomIn(double seconds, std::optional<pelk::Vec2> point = {},
                          pelk::Easing easing = pelk::ease::smooth);
    void stopAllCoroutines();

    [[nodiscard]] double getZoomMin() const { return _state.getLimits().leastZoom; }
    [[nodiscard]] double getZoomMax() const { return _state.getLimits().greatestZoom; }
    [[nodiscard]] double getZoomValue() const { return _state.getZoomValue(); }
    void addZoomCallback(const void* owner, std::function<void(double zoom)> callback) {
        _state.addZoomCallback(owner, std::move(callback));
    }
    void removeZoomCallback(const void* owner) { _state.removeZoomCallback(owner); }
    [[nodiscard]] pelk::Vec2 getCameraPosition() const { return _camera->getLoc(); }
    [[nodiscard]] pelk::Vec2 getCenter() const { return _state.getCenter(); }
    [[nodiscard]] const std::shared_ptr<pelk::Camera2D>& getCamera() const { return _camera; }
    [[nodiscard]] CameraZoomState& getState() { return _state; }

    /// Whether something at this place of the map is near enough to the screen to be worth moving.
    [[nodiscard]] bool isVisible(pelk::Vec2 place) const;

private:
    using Touches = CameraZoomState::Touches;

    void handleEvent(const Event& event) override;
    [[nodiscard]] Touches::iterator findHeld(const Touch& touch);
    void cancelGesture();
    void countFingers();
    void chooseState();
    void watchZoom();

    std::shared_ptr<pelk::Camera2D> _camera = std::make_shared<pelk::Camera2D>();
    CameraZoomState _state{_camera};
    bool _stateActive = false;
    std::vector<std::shared_ptr<pelk::Layer>> _layers;
    Touches _touches;
    std::size_t _lastTouchCount = 0;
    int _maxTouchCount = 0;
    bool _enabled = true;
    Locks _locks;
    Hold _loading, _locked;
    pelk::Move _seek;
    GameLoop _zoomWatch;
};

[[nodiscard]] CameraController& cameraController();

}  // namespace quarlo
