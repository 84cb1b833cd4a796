#include "quarlo/map/camera/CameraController.h"

#include "quarlo/system/RenderService.h"

#include <algorithm>

namespace quarlo {

CameraController::CameraController() {
    events().addEventHandler(*this,
                             {RenderService::EVENTS::StartLoading, RenderService::EVENTS::FinishLoading});
}

void CameraController::handleEvent(const Event& event) {
    const bool begins = event == RenderService::EVENTS::StartLoading;
    _loading = begins ? hold() : nullptr;
    if (!begins) return;
    // The loading screen keeps their lifts from the camera, and two fingers that never leave would silence
    // all buttons.
    cancelGesture();
    _maxTouchCount = 0;
}

void CameraController::setLayers(std::vector<std::shared_ptr<pelk::Layer>> layers) {
    for (const auto& layer : _layers) layer->setCamera(nullptr);
    _layers = std::move(layers);
    for (const auto& layer : _layers) layer->setCamera(_camera);
    _state.setLayer(_layers.empty() ? nullptr : _layers.front());
}

void CameraController::setBounds(const pelk::Rect& bounds) {
    _state.setBounds(bounds);
    _state.setRenderBounds();
}

bool CameraController::isVisible(pelk::Vec2 place) const {
    const pelk::Rect& bounds = _state.getRenderBounds();
    return place.x > bounds.xMin && place.x < bounds.xMax && place.y > bounds.yMin && place.y < bounds.yMax;
}

// Fingers

CameraController::Touches::iterator CameraController::findHeld(const Touch& touch) {
    return std::find_if(_touches.begin(), _touches.end(),
                        [&](const auto& held) { return held->getId() == touch.getId(); });
}

bool CameraController::handleTouch(const std::shared_ptr<Touch>& touch) {
    if (!_enabled || !touch) return false;
    _state.setLocked(_locks.isLocked());
    for (const auto& held : _touches) held->setCanSelect(true);

    const bool wasHeld = findHeld(*touch) != _touches.end();
    const bool wasActive = _stateActive;
    const bool taken = _stateActive && _state.handleTouch(*touch);
    if (taken) _seek.stop();

    if (!wasHeld && _touches.size() >= 2) {
        cancelGesture();
        return false;
    }
    if (touch->isDismissed()) {
        if (wasHeld) _touches.erase(findHeld(*touch));
    } else if (touch->getType() == Touch::Type::down && !wasHeld) {
        _touches.push_back(touch);
    }
    const bool changed = _touches.size() != _lastTouchCount;
    countFingers();
    if (changed || !wasActive) chooseState();
    return taken;
}

void CameraController::forgetTouch(const Touch& touch) {
    const auto held = findHeld(touch);
    if (held == _touches.end()) return;
    _touches.erase(held);
    countFingers();
    chooseState();
}

/// A third finger: nobody can tell any more what is meant.
void CameraController::cancelGesture() {
    for (const auto& held : _touches) {
        held->setHandled(false);
        held->setCanSelect(false);
    }
    _touches.clear();
    _lastTouchCount = 0;
    chooseState();
}

void CameraController::countFingers() {
    const std::size_t count = _touches.size();
    _maxTouchCount = count == 0 ? 0 : std::max(_maxTouchCount, static_cast<int>(count));
    if (count == _lastTouchCount) return;
    for (const auto& held : _touches) {
        held->setHandled(false);
        held->resetDistance();
        if (count < _lastTouchCount) held->setCanSelect(false);
    }
    _lastTouchCount = count;
}

/// One finger pans once it has moved, two pinch at once.
void CameraController::chooseState() {
    Touches free;
    std::copy_if(_touches.begin(), _touches.end(), std::back_inserter(free),
                 [](const auto& held) { return !held->isHandled(); });
    const bool isGesture = free.size() == 2 || (free.size() == 1 && free.front()->hasMoved());
    _stateActive = isGesture && !_state.isLocked();
    if (_stateActive) {
        _seek.stop();
        _state.setTouches(std::move(free));
    } else {
        _state.leave();
    }
}

// The game's requests

pelk::Move CameraController::seekZoom(double zoom, double seconds, pelk::Vec2 point, pelk::Easing easing) {
    _seek.stop();
    _state.stopAllCoroutines();
    _seek = _camera->seek(point, 0, std::clamp(zoom, 0.0, getZoomMax()), seconds, easing);
    _state.setRenderBounds();
    _zoomWatch = GameLoop([this](double) { watchZoom(); });
    return _seek;
}

void CameraController::lookAt(pelk::Vec2 point, double zoom) {
    _seek.stop();
    _state.stopAllCoroutines();
    _camera->setLoc(point);
    _camera->setScl(zoom);
    watchZoom();
}

/// Keeps what depends on the zoom informed, and an easing that swings from showing more than the map.
void CameraController::watchZoom() {
    const double greatest = getZoomMax();
    if (_camera->getScl().x > greatest) _camera->setScl(greatest);
    _state.setRenderBounds();
    _state.updateZoomValue();
    if (!_seek.isBusy()) _zoomWatch.stop();
}

pelk::Move CameraController::seekZoomOut(double seconds, std::optional<pelk::Vec2> point,
                                         pelk::Easing easing) {
    return seekZoom(getZoomMax(), seconds, point.value_or(getCameraPosition()), easing);
}

pelk::Move CameraController::seekZoomIn(double seconds, std::optional<pelk::Vec2> point,
                                        pelk::Easing easing) {
    return seekZoom(getZoomMin(), seconds, point.value_or(getCameraPosition()), easing);
}

void CameraController::stopAllCoroutines() {
    _zoomWatch.stop();
    _state.stopAllCoroutines();
}

}  // namespace quarlo
