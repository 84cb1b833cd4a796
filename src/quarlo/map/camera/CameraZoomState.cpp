#include "quarlo/map/camera/CameraZoomState.h"

#include "pelk/Platform.h"
#include "quarlo/config/Config.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace quarlo {
namespace {

/// The window shows the world out to half its size; a half more keeps what is about to come into view alive.
constexpr double renderedPart = 0.75;

/// Passes its end by a little less than four per cent.
double swing(double part) {
    const double left = part - 1;
    return left * left * (2 * left + 1) + 1;
}

double clampedPart(double part) { return std::clamp(part, 0.0, 1.0); }

}  // namespace

CameraZoomState::CameraZoomState(std::shared_ptr<pelk::Camera2D> camera) : CameraState(std::move(camera)) {}

/// Of a point of the window from its middle, on a map seen at a zoom of 1.
pelk::Vec2 CameraZoomState::fromMiddle(pelk::Vec2 window) const {
    return (toWorld(window) - _camera->getLoc()) * (1 / _camera->getScl().x);
}

// The gesture

void CameraZoomState::enter() {
    _held = !_touches.empty();
    _returning.stop();
    _active = true;
    _position = _camera->getLoc();
    _target = _heldBack = {};
    _zoomValue = _startZoom = _zoom = _camera->getScl().x;
    readFingers();
    _startDistance = _fingerDistance;
    _flick.changeFinger();  // a map that was thrown glides on
}

void CameraZoomState::readFingers() {
    pelk::Vec2 sum;
    for (const auto& touch : _touches) sum = sum + touch->getScreenPosition();
    _fingerCenter = sum * (1.0 / static_cast<double>(std::max<std::size_t>(_touches.size(), 1)));
    _fingerDistance = 1;
    if (_touches.size() < 2) return;
    const pelk::Vec2 between = _touches[1]->getScreenPosition() - _touches[0]->getScreenPosition();
    // Two fingers on one spot still count as a hair's breadth apart: the pinch divides by it.
    _fingerDistance = std::max(std::hypot(between.x, between.y), 1.0);
}

bool CameraZoomState::handleTouch(const Touch& touch) {
    const auto own = std::find_if(_touches.begin(), _touches.end(),
                                  [&](const auto& candidate) { return candidate->getId() == touch.getId(); });
    if (own == _touches.end() || _locked) return false;
    (*own)->setCamera(true);
    if (!_active) enter();  // the game has moved the camera meanwhile

    const pelk::Vec2 before = _fingerCenter;
    readFingers();
    const pelk::Vec2 firstFinger = _touches.front()->getScreenPosition();
    _flick.sample(firstFinger);
    if (touch.getType() == Touch::Type::up) {
        _flick.release();
        _gliding = GameLoop([this](double) { glideStep(); });
        return true;
    }
    _flick.measure(firstFinger);

    const CameraLimits limit = getLimits();
    const double spread = _fingerDistance / _startDistance;
    carry(before, _fingerCenter,
          std::clamp(_startZoom / spread, limit.leastZoom - limit.zoomVariation,
                     limit.greatestZoom + limit.zoomVariation));
    return true;
}

/// What was seen at one point of the window is then seen at the other one.
void CameraZoomState::carry(pelk::Vec2 from, pelk::Vec2 to, double zoom) {
    // The place between the fingers stays there, also beyond the edge: only their way is resisted.
    _position = _position + fromMiddle(from) * (_zoom - zoom);
    _zoom = zoom;
    // With what was held back before: fingers that come back have the same place under them again.
    const pelk::Vec2 step = (fromMiddle(from) - fromMiddle(to)) * zoom + _heldBack;
    const pelk::Vec2 taken = resisted(step);
    _heldBack = step - taken;
    _position = _position + taken;
    showChange();
}

/// The farther out, the less of a step outwards counts, and none beyond the variation; the way back is free.
pelk::Vec2 CameraZoomState::resisted(pelk::Vec2 step) const {
    const CameraLimits limit = getLimits();
    const pelk::Vec2 before = limit.overshoot(_position, _zoom);
    const pelk::Vec2 after = limit.overshoot(_position + step, _zoom);
    const auto freedom = [&](double overBefore, double overAfter) {
        if (std::abs(overAfter) <= std::abs(overBefore)) return 1.0;
        return clampedPart(1 - std::abs(overBefore) / limit.positionVariation);
    };
    return {step.x * freedom(before.x, after.x), step.y * freedom(before.y, after.y)};
}

void CameraZoomState::showChange() {
    _zoomValue = _zoom;
    follow();
    callZoomCallbacks();
}

// The shown camera follows

void CameraZoomState::follow() {
    if (_following.isBusy()) return;
    _settled = 0;
    // From where it is: the first step of a quick finger would be seen as a jump.
    _shownZoom = _camera->getScl().x;
    _shown = _camera->getLoc();
    _following = GameLoop([this](double) {
        if (followStep(_seconds ? _seconds() : pelk::platform().clock.simStep())) _following.stop();
    });
}

/// true once it has come to rest.
bool CameraZoomState::followStep(double seconds) {
    const Config::Camera& speeds = config().camera;
    const double step = std::min(seconds, 1.0);
    _settled += step;
    _shownZoom += clampedPart(step * speeds.speedZoom) * (_zoom - _shownZoom);
    const pelk::Vec2 target = _position + _target;
    _shown = _shown + (target - _shown) * clampedPart(step * speeds.speedPosition);
    if (_forceBound) {
        const CameraLimits limit = getLimits();
        const pelk::Rect allowed = limit.centerBounds(_zoom);
        const double margin = limit.positionVariation;
        _shown.x = std::max(std::min(_shown.x, allowed.xMax + margin), allowed.xMin - margin);
        _shown.y = std::max(std::min(_shown.y, allowed.yMax + margin), allowed.yMin - margin);
    }
    _camera->setScl(_shownZoom);
    _camera->setLoc(_shown);
    setRenderBounds();

    const pelk::Vec2 left = target - _shown;
    const bool near = std::abs(_zoom - _shownZoom) < 0.01 && std::hypot(left.x, left.y) < 0.1;
    _settled = near ? _settled + step : 0;
    const auto callbacks = _seekCallbacks;
    for (const auto& callback : callbacks) callback.call(_shown, _shownZoom);
    return _settled >= 1;
}

void CameraZoomState::glideStep() {
    if (const std::optional<pelk::Vec2> way = _flick.step()) {
        carry(*way, {}, _zoom);
    } else {
        stopGliding();
        if (!_held) returnToLimits();
    }
}

void CameraZoomState::stopGliding() {
    _gliding.stop();
    _flick.stop();
}

// Back into the limits

void CameraZoomState::leave() {
    _held = false;
    _heldBack = {};  // a map that glides on beyond the edge is not pulled any more
    returnToLimits();
}

void CameraZoomState::returnToLimits() {
    if (!_active || _returning.isBusy()) return;
    const CameraLimits limit = getLimits();
    const pelk::Vec2 overshoot = limit.overshoot(_position, _zoom);
    const double allowedZoom = std::clamp(_zoom, limit.leastZoom, limit.greatestZoom);
    if (allowedZoom == _zoom && std::hypot(overshoot.x, overshoot.y) <= 0.01) {
        _active = _gliding.isBusy();
        return;
    }
    _return = {.fromZoom = _zoom, .toZoom = allowedZoom, .overshoot = overshoot};
    _returning = GameLoop([this](double seconds) { returnStep(seconds); });
}

void CameraZoomState::returnStep(double seconds) {
    _return.elapsed += seconds;
    const double part = clampedPart(_return.elapsed / config().camera.scrollTime);
    _zoom = _return.fromZoom + (_return.toZoom - _return.fromZoom) * swing(part);
    // At once: what is shown follows softly.
    _position = _position - std::exchange(_return.overshoot, {});
    showChange();
    if (part < 1) return;
    _returning.stop();
    // Meanwhile a thrown map may have gone out again, or the bounds have become narrower.
    if (!_gliding.isBusy()) returnToLimits();
}

// Moves that others ask for

void CameraZoomState::seekPosition(pelk::Vec2 position) {
    stopGliding();
    _touches.clear();
    enter();
    _position = _position - getLimits().overshoot(_position, _zoom);
    _target = position - _position;
    showChange();
    leave();
}

void CameraZoomState::forceCameraPosition(pelk::Vec2 position) {
    stopAllCoroutines();
    _camera->setLoc(position);
    setRenderBounds();
}

pelk::Vec2 CameraZoomState::getCenter() const { return getLimits().centerBounds(_zoom).center(); }

void CameraZoomState::updateZoomValue() {
    _zoomValue = _camera->getScl().x;
    callZoomCallbacks();
}

void CameraZoomState::setRenderBounds() {
    const pelk::Vec2 at = _camera->getLoc();
    const pelk::Size screen = getLimits().screen;
    const double x = renderedPart * screen.width * _camera->getScl().x;
    const double y = renderedPart * screen.height * _camera->getScl().y;
    _renderBounds = {at.x - x, at.y - y, at.x + x, at.y + y};
}

void CameraZoomState::addZoomCallback(const void* owner, std::function<void(double)> callback) {
    _zoomCallbacks.push_back({owner, std::move(callback)});
}

void CameraZoomState::removeZoomCallback(const void* owner) {
    std::erase_if(_zoomCallbacks, [owner](const auto& callback) { return callback.owner == owner; });
}

void CameraZoomState::addCameraSeekCallback(const void* owner,
                                            std::function<void(pelk::Vec2, double)> callback) {
    _seekCallbacks.push_back({owner, std::move(callback)});
}

void CameraZoomState::removeCameraSeekCallback(const void* owner) {
    std::erase_if(_seekCallbacks, [owner](const auto& callback) { return callback.owner == owner; });
}

void CameraZoomState::callZoomCallbacks() const {
    const auto callbacks = _zoomCallbacks;
    for (const auto& callback : callbacks) callback.call(_zoomValue);
}

void CameraZoomState::stopAllCoroutines() {
    stopGliding();
    _following.stop();
    _returning.stop();
    _active = false;
}

}  // namespace quarlo
