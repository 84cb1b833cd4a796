#include "vandrel/game/map/FunCircle.h"

#include "vandrel/game/base/tables.h"

#include <cmath>

namespace vandrel {

FunCircle::FunCircle(std::shared_ptr<pelk::Layer> coloringLayer) : GameObject(std::move(coloringLayer)) {
    loadConfig("fun_circle", tables().overlays.funCircle);
}

void FunCircle::shineAround(quarlo::GameObject& owner) {
    setScale(2);
    getProp().setTransformParent(&owner.getProp());
}

pelk::Rect FunCircle::getArea() const {
    const std::vector<pelk::Prop*> images = getImages();
    const auto bounds = images.empty() ? std::nullopt : images.front()->getBounds();
    if (!bounds) return {};
    const pelk::Vec2 low = images.front()->modelToWorld({bounds->xMin, bounds->yMin});
    const pelk::Vec2 high = images.front()->modelToWorld({bounds->xMax, bounds->yMax});
    return pelk::Rect{low.x, low.y, high.x, high.y}.ordered();
}

void FunCircle::setVisibility(double alpha) {
    constexpr double seconds = 0.5, leastSeen = 1.0 / 255;
    if (std::abs(alpha - _visibility) < leastSeen) return;
    _visibility = alpha;
    const auto a = static_cast<float>(alpha);
    _fade.stop();
    _fade = getProp().seekColor({a, a, a, a}, seconds);
}

}  // namespace vandrel
