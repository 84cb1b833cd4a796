#include "pelk/scene/Prop.h"

#include "pelk/render/Painter.h"
#include "pelk/scene/Layer.h"
#include "pelk/scene/TileGrid.h"

namespace pelk {

Prop::~Prop() {
    if (_layer) _layer->remove(*this);
}

void Prop::setPriority(double priority) {
    _priority = priority;
    if (_layer) _layer->reorder(*this);
}

std::optional<Rect> Prop::bounds() const {
    if (!_deck) return std::nullopt;
    if (_grid) return _grid->bounds();
    return _deck->bounds(_index);
}

bool Prop::inside(Vec2 world, double margin) const {
    if (worldTransform().determinant() == 0) return false;
    if (_scissor && !_scissor->contains(world)) return false;
    const std::optional<Rect> area = bounds();
    return area && area->ordered().contains(worldToModel(world), margin);
}

void Prop::draw(Painter& painter) const {
    if (!_deck) return;
    if (_grid) {
        _grid->draw(painter, *_deck);
    } else {
        _deck->draw(painter, _index);
    }
}

}  // namespace pelk
