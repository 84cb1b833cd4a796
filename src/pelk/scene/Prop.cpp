#include "pelk/scene/Prop.h"

#include "pelk/scene/Layer.h"
#include "pelk/scene/Painter.h"
#include "pelk/scene/TileGrid.h"

#include <algorithm>
#include <cmath>

namespace pelk {

Prop::~Prop() {
    if (_layer) _layer->remove(*this);
}

void Prop::setPriority(double priority) {
    _priority = priority;
    if (_layer) _layer->reorder(*this);
}

std::optional<Rect> Prop::getBounds() const {
    if (!_deck) return std::nullopt;
    if (_grid) return _grid->bounds();
    return _deck->bounds(0);
}

bool Prop::inside(Vec2 world, double margin) const {
    if (getWorldTransform().determinant() == 0) return false;
    if (_scissor && !_scissor->contains(world)) return false;
    const std::optional<Rect> bounds = this->getBounds();
    if (!bounds) return false;

    const Rect area = bounds->ordered();
    const Vec2 point = worldToModel(world);
    if (area.contains(point)) return true;
    const Vec2 nearest{std::clamp(point.x, area.xMin, area.xMax), std::clamp(point.y, area.yMin, area.yMax)};
    const Vec2 way = modelToWorld(nearest) - world;
    return std::hypot(way.x, way.y) <= margin;
}

void Prop::draw(Painter& painter) const {
    if (!_deck) return;
    if (_grid) {
        _grid->draw(painter, *_deck);
    } else {
        _deck->draw(painter, 0);
    }
}

}  // namespace pelk
