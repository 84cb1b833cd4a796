#include "quarlo/map/camera/CameraLimits.h"

#include "quarlo/config/Config.h"
#include "quarlo/device/System.h"

#include <algorithm>

namespace quarlo {
namespace {

double outside(double value, double low, double high) {
    if (value > high) return value - high;
    return std::min(value - low, 0.0);
}

}  // namespace

pelk::Rect CameraLimits::centerBounds(double zoom) const {
    const auto inset = [&](double side, double part) {
        return std::max(std::min(side * (zoom - 1), part * side * greatestZoom), 0.0);
    };
    const double x = inset(screen.width, 0.375), y = inset(screen.height, 0.475);
    return {bounds.xMin + x, bounds.yMin + y, bounds.xMax - x, bounds.yMax - y};
}

pelk::Vec2 CameraLimits::overshoot(pelk::Vec2 center, double zoom) const {
    const pelk::Rect allowed = centerBounds(zoom);
    return {outside(center.x, allowed.xMin, allowed.xMax), outside(center.y, allowed.yMin, allowed.yMax)};
}

CameraLimits cameraLimits(const pelk::Rect& bounds) {
    const Config::Camera& camera = config().camera;
    const pelk::Size screen = system().getScreenSize();
    const double scale = camera.scaleBase.height / screen.height;
    return {.leastZoom = camera.minZoom * scale,
            .greatestZoom = camera.maxZoom * scale,
            .zoomVariation = camera.zoomVariation * scale,
            .positionVariation = camera.positionVariation * scale,
            .screen = screen,
            .bounds = bounds};
}

}  // namespace quarlo
