#include "quarlo/map/camera/CameraZoomState.h"

#include "pelk/Platform.h"
#include "quarlo/config/Config.h"

#include <algorithm>
#include <cmath>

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

CameraZoomState::CameraZoomState(std::shared_ptr<pelk::Camera2D> camera) : _camera(std::move(camera)) {}

pelk::Vec2 CameraZoomState::toWorld(pelk::Vec2 window) const {
    return _layer ? _layer->wndToWorld(window) : window;
}

// The gesture

void CameraZoomState::setTouches(Touches touches) {
    _touches = std::move(touches);
    for (const auto& touch : _touches) touch->handled = true;
    enter();
}

void CameraZoomState::enter() {
    readFingers();
    beginAt(_fingerCenter, _fingerDistance);
}

void CameraZoomState::beginAt(pelk::Vec2 center, double distance) {
    _active = true;
    _returning.stop();
    _gliding.stop();
    _flick.stop();
    _zoom = _zoomValue = _startZoom = _camera->getScl().x;
    _startDistance = distance;
    _startCenter = _fingerCenter = center;
    _location = _camera->getLoc();
    _difference = _location - toWorld(center);
    _offset = _target = {};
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
    (*own)->camera = true;

    readFingers();
    const pelk::Vec2 firstFinger = _touches.front()->getScreenPosition();
    _flick.sample(firstFinger);
    if (touch.getType() == Touch::Type::up) {
        _flick.release();
        _gliding = GameLoop([this](double) { glideStep(); });
        return true;
    }
    _flick.measure(firstFinger);

    const CameraLimits limit = limits();
    const double spread = _fingerDistance / _startDistance;
    const double pinched = std::clamp(_startZoom / spread, limit.leastZoom - limit.zoomVariation,
                                      limit.greatestZoom + limit.zoomVariation);
    update(pinched - _zoom, toWorld(_startCenter) - toWorld(_fingerCenter), Elastic::yes);
    return true;
}

void CameraZoomState::update(double zoomChange, pelk::Vec2 offset, Elastic elastic) {
    _zoom += zoomChange;
    _zoomValue = _zoom;
    // The place between the fingers stays between them.
    _location = _location + _difference * (zoomChange / _startZoom);
    _offset = limitedOffset(offset, elastic);
    follow();
    setRenderBounds();
    callZoomCallbacks();
}

/// Each further step outwards counts less, and none beyond the variation; the way back is free.
pelk::Vec2 CameraZoomState::limitedOffset(pelk::Vec2 offset, Elastic elastic) const {
    const CameraLimits limit = limits();
    const pelk::Vec2 before = limit.overshoot(_location + _offset, _zoom);
    const pelk::Vec2 after = limit.overshoot(_location + offset, _zoom);
    const auto resist = [&](double from, double to, double overBefore, double overAfter) {
        if (std::abs(overAfter) <= std::abs(overBefore)) return to;
        const double freedom =
            elastic == Elastic::yes ? clampedPart(1 - std::abs(overBefore) / limit.positionVariation) : 1;
        return from + (to - from) * freedom;
    };
    return {resist(_offset.x, offset.x, before.x, after.x), resist(_offset.y, offset.y, before.y, after.y)};
}

// The shown camera follows

void CameraZoomState::follow() {
    if (_following.isBusy()) return;
    _settled = 0;
    _shownZoom = _zoom;
    _shown = _location + _offset;
    followStep(0);
    _following = GameLoop([this](double seconds) {
        if (followStep(_seconds ? _seconds() : seconds)) _following.stop();
    });
}

/// true once it has come to rest.
bool CameraZoomState::followStep(double seconds) {
    const Config::Camera& speeds = config().camera;
    const double step = std::min(seconds, 1.0);
    _settled += step;
    _shownZoom += clampedPart(step * speeds.speedZoom) * (_zoom - _shownZoom);
    const pelk::Vec2 target = _location + _offset + _target;
    _shown = _shown + (target - _shown) * clampedPart(step * speeds.speedPosition);
    if (_forceBound) {
        const CameraLimits limit = limits();
        const pelk::Rect allowed = limit.centerBounds(_zoom);
        const double margin = limit.positionVariation;
        _shown.x = std::max(std::min(_shown.x, allowed.xMax + margin), allowed.xMin - margin);
        _shown.y = std::max(std::min(_shown.y, allowed.yMax + margin), allowed.yMin - margin);
    }
    _camera->setScl(_shownZoom);
    _camera->setLoc(_shown);

    const pelk::Vec2 left = target - _shown;
    const bool near = std::abs(_zoom - _shownZoom) < 0.01 && std::hypot(left.x, left.y) < 0.1;
    _settled = near ? _settled + step : 0;
    const auto callbacks = _seekCallbacks;
    for (const auto& callback : callbacks) callback.call(_shown, _shownZoom);
    return _settled >= 1;
}

void CameraZoomState::glideStep() {
    const std::optional<pelk::Vec2> way = _flick.step();
    if (!way) {
        _gliding.stop();
        return leave();
    }
    _startCenter = _startCenter + *way;
    update(0, toWorld(_startCenter) - toWorld(_fingerCenter), Elastic::yes);
}

// Back into the limits

void CameraZoomState::leave() {
    // A thrown map glides to its end first: it may still pass the edge.
    if (!_active || _returning.isBusy() || _gliding.isBusy()) return;
    const CameraLimits limit = limits();
    const double wanted = std::clamp(_zoomValue, limit.leastZoom, limit.greatestZoom);
    const pelk::Vec2 overshoot = limit.overshoot(_location + _offset, _zoom);

    _return = {.fromZoom = _zoomValue};
    if (wanted != _zoomValue) _return.toZoom = wanted;
    if (std::hypot(overshoot.x, overshoot.y) > 0.01) _return.overshoot = overshoot;
    if (!_return.toZoom && !_return.overshoot) {
        _active = false;
        return;
    }
    _returning = GameLoop([this](double seconds) { returnStep(seconds); });
}

void CameraZoomState::returnStep(double seconds) {
    const double duration = config().camera.scrollTime;
    _return.elapsed = std::min(_return.elapsed + seconds, duration);
    const double part = _return.elapsed / duration;
    if (_return.toZoom) _zoom = _return.fromZoom + (*_return.toZoom - _return.fromZoom) * swing(part);
    if (_return.overshoot) {
        _offset = _offset - *_return.overshoot;
        _return.overshoot.reset();
    }
    update(0, _offset, Elastic::no);
    if (part < 1) return;
    _returning.stop();
    _active = false;
}

// Moves that others ask for

void CameraZoomState::seekPosition(pelk::Vec2 position) {
    const CameraLimits limit = limits();
    _touches.clear();
    beginAt({limit.screen.width / 2, limit.screen.height / 2}, 1);
    _target = position - _location;
    update(0, {}, Elastic::no);
    leave();
}

void CameraZoomState::forceCameraPosition(pelk::Vec2 position) {
    _camera->setLoc(position);
    setRenderBounds();
}

pelk::Vec2 CameraZoomState::getCenter() const { return limits().centerBounds(_zoom).center(); }

void CameraZoomState::updateZoomValue() {
    _zoomValue = _camera->getScl().x;
    callZoomCallbacks();
}

void CameraZoomState::setRenderBounds() {
    const pelk::Vec2 at = _camera->getLoc();
    const pelk::Size screen = limits().screen;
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
    _following.stop();
    _gliding.stop();
    _returning.stop();
    _flick.stop();
}

}  // namespace quarlo
