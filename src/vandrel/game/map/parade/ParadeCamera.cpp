#include "vandrel/game/map/parade/ParadeCamera.h"

#include "quarlo/map/camera/CameraController.h"

#include <algorithm>

namespace vandrel {

void ParadeCamera::lead(pelk::Vec2 place, double zoom, double seconds) {
    const quarlo::CameraController& camera = quarlo::cameraController();
    const double usual = (camera.getZoomMax() + camera.getZoomMin()) / 2;
    _place.start(camera.getCameraPosition(), place, seconds);
    _zoom.start(camera.getCamera()->getScl().x, std::min(usual * zoom, camera.getZoomMax()), seconds);
}

void ParadeCamera::update(double seconds) {
    if (!_place.isBusy()) return;
    quarlo::cameraController().lookAt(_place.update(seconds), _zoom.update(seconds));
}

}  // namespace vandrel
