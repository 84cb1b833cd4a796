#pragma once

#include "quarlo/base/GameLoop.h"
#include "quarlo/map/camera/CameraLimits.h"
#include "quarlo/map/camera/CameraState.h"
#include "quarlo/map/camera/Flick.h"

#include <functional>
#include <memory>
#include <vector>

namespace quarlo {

/// Pans with one finger and pinches with two. The fingers move a logical camera; the one that is shown
/// follows it softly. Beyond the limits the map resists, and swings back when it is let go.
class CameraZoomState : public CameraState {
public:
    explicit CameraZoomState(std::shared_ptr<pelk::Camera2D> camera);

    void setBounds(const pelk::Rect& bounds) { _bounds = bounds; }
    void setBoundMin(pelk::Vec2 corner) { _bounds = {corner.x, corner.y, _bounds.xMax, _bounds.yMax}; }
    void setBoundMax(pelk::Vec2 corner) { _bounds = {_bounds.xMin, _bounds.yMin, corner.x, corner.y}; }
    /// Keeps what is shown near the bounds, too.
    void setForceBound(bool force) { _forceBound = force; }
    void setLocked(bool locked) { _locked = locked; }
    [[nodiscard]] bool isLocked() const { return _locked; }

    bool handleTouch(const Touch& touch) override;
    /// Swings back where the gesture went too far.
    void leave() override;
    /// Whether there is a gesture, or the map still comes back from it.
    [[nodiscard]] bool isActive() const { return _active; }

    [[nodiscard]] CameraLimits getLimits() const { return cameraLimits(_bounds); }
    [[nodiscard]] double getZoomVariation() const { return getLimits().zoomVariation; }
    [[nodiscard]] double getPositionVariation() const { return getLimits().positionVariation; }
    [[nodiscard]] double getZoomValue() const { return _zoomValue; }
    /// Takes over the shown camera's zoom while something else moves it.
    void updateZoomValue();

    /// Glides there.
    void seekPosition(pelk::Vec2 position);
    /// Is there at once; the present gesture goes on from there.
    void forceCameraPosition(pelk::Vec2 position);
    void centerCamera() { forceCameraPosition(getCenter()); }
    [[nodiscard]] pelk::Vec2 getCenter() const;

    /// What lies in it counts as visible: somewhat more than the screen shows.
    [[nodiscard]] const pelk::Rect& getRenderBounds() const { return _renderBounds; }
    void setRenderBounds();

    void addZoomCallback(const void* owner, std::function<void(double zoom)> callback);
    void removeZoomCallback(const void* owner);
    /// Calls back whenever the shown camera moves softly.
    void addCameraSeekCallback(const void* owner,
                               std::function<void(pelk::Vec2 position, double zoom)> callback);
    void removeCameraSeekCallback(const void* owner);
    /// Seconds of the frame as the game smooths them; by default the clock's.
    void setDeltaTimeFunction(std::function<double()> seconds) { _seconds = std::move(seconds); }
    /// Leaves the camera where it is, for somebody else to move it.
    void stopAllCoroutines();

private:
    void enter() override;
    [[nodiscard]] pelk::Vec2 fromMiddle(pelk::Vec2 window) const;
    void readFingers();
    void carry(pelk::Vec2 from, pelk::Vec2 to, double zoom);
    [[nodiscard]] pelk::Vec2 resisted(pelk::Vec2 step) const;
    void showChange();
    void callZoomCallbacks() const;

    void follow();
    bool followStep(double seconds);
    void glideStep();
    void stopGliding();
    void returnToLimits();
    void returnStep(double seconds);

    pelk::Rect _bounds, _renderBounds;
    bool _active = false, _held = false, _locked = false, _forceBound = false;

    // The logical camera.
    double _zoom = 1, _zoomValue = 1;
    pelk::Vec2 _position;
    /// How much farther the fingers have pulled it than the edge lets it go.
    pelk::Vec2 _heldBack;
    /// Where the game wants it shown, from there: places at the map's edge may lie outside of the bounds.
    pelk::Vec2 _target;

    // When the gesture began:
    double _startZoom = 1, _startDistance = 1;

    // The fingers now:
    pelk::Vec2 _fingerCenter;
    double _fingerDistance = 1;

    Flick _flick;
    GameLoop _following, _gliding, _returning;
    double _shownZoom = 1, _settled = 0;
    pelk::Vec2 _shown;

    struct {
        double elapsed = 0, fromZoom = 0, toZoom = 0;
        pelk::Vec2 overshoot;
    } _return;

    template <class... Arguments>
    struct Callback {
        const void* owner;
        std::function<void(Arguments...)> call;
    };
    std::vector<Callback<double>> _zoomCallbacks;
    std::vector<Callback<pelk::Vec2, double>> _seekCallbacks;
    std::function<double()> _seconds;
};

}  // namespace quarlo
