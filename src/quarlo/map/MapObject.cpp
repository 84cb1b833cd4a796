#include "quarlo/map/MapObject.h"

#include "quarlo/base/Random.h"
#include "quarlo/map/Map.h"

#include <cassert>

namespace quarlo {

void MapObject::loadConfig(std::string id, const MapObjectDescription& description, int variation,
                           int rotation) {
    assert(variation >= 1 && variation <= static_cast<int>(description.variations.size()));
    _description = &description;
    _variation = variation;
    const auto& rotations = description.variations[static_cast<std::size_t>(variation) - 1];
    _rotation = rotation >= 1 && rotation <= static_cast<int>(rotations.size()) ? rotation : 1;

    const MapObjectRotation& chosen = rotations.at(static_cast<std::size_t>(_rotation) - 1);
    _footprint = chosen.size;
    _cells = chosen.cells;
    _verticalSize = description.verticalSize.value_or(5);
    _middle.setParent(&prop());
    GameObject::loadConfig(std::move(id), chosen.look);
}

int MapObject::getRotationCount() const {
    if (!_description) return 0;
    return static_cast<int>(_description->variations[static_cast<std::size_t>(_variation) - 1].size());
}

pelk::Vec2 MapObject::getCenterCellPos() const {
    return {_cell.x - (_footprint.width - 1) / 2.0, _cell.y + (_footprint.height - 1) / 2.0};
}

void MapObject::setMap(Map* map) {
    _map = map;
    _middle.setLoc(map ? map->geometry().middleOf(_footprint) : pelk::Vec2{});
}

void MapObject::randomizeRigAnimations() {
    for (SkeletonObject* skeleton : getSkeletons()) {
        skeleton->setStartTime(randomSource().part() * skeleton->getAnimationLength());
    }
}

}  // namespace quarlo
