#include "vandrel/game/map/bubbles/ZoomFade.h"

#include "quarlo/map/camera/CameraController.h"
#include "vandrel/game/base/tables.h"

#include <algorithm>
#include <cmath>

namespace vandrel {
namespace {

constexpr double noticedZoom = 0.01;
constexpr double lastingOpacity = 0.9;

}  // namespace

void ZoomFade::adjustAlpha(double zoom, double distance, pelk::Vec2 range, double seconds) {
    const auto [begin, end] = range;
    if (!_zoom || std::abs(zoom - *_zoom) >= noticedZoom) {
        _zoom = zoom;
        _rest = 0;
        _opacity = end > begin ? 1 - (std::clamp(distance, begin, end) - begin) / (end - begin) : 1;
    } else {
        updateFadeOutTimer(seconds);
    }
}

void ZoomFade::updateFadeOutTimer(double seconds) {
    if (_opacity <= 0 || _opacity >= lastingOpacity) return;
    _rest += seconds;
    if (_rest >= FADE_OUT_TIMER) _opacity = std::max(_opacity - seconds * FADE_OUT_SPEED, 0.0);
}

void ZoomFade::adjustAlpha(double seconds) {
    adjustAlpha(quarlo::cameraController().getZoomValue(), viewDistance(), tables().misc.bubbleAlphaAdjust,
                seconds);
}

double viewDistance() { return viewDistance(quarlo::cameraController().getZoomValue()); }
double viewDistance(double zoom) {
    const quarlo::CameraController& camera = quarlo::cameraController();
    const double nearest = camera.getZoomMin();
    return (zoom - nearest) / (camera.getZoomMax() - nearest);
}

}  // namespace vandrel
