/*
 * Fits an object to one variation and rotation of its description and places its pictures over the
 * ground it covers. `loadConfig` takes footprint, cells and look from the chosen rotation;
 * `setMap` and `getCenterCellPos` work from that footprint, so loading comes first.
 */
#include "quarlo/map/MapObject.h"

#include "quarlo/base/Random.h"
#include "quarlo/log/Logger.h"
#include "quarlo/map/Map.h"

namespace quarlo {
namespace {

constinit const Logger mapObjectLog(MapObject::kClassName);

/// What a record without pictures stands with.
const std::vector<MapObjectRotation> nothing(1);

}  // namespace

void MapObject::loadConfig(std::string id, const MapObjectDescription& description, int variation,
                           int rotation) {
    _description = &description;
    _variation = variation;
    // The number comes from saved cities, also from those of friends with another version of the game.
    if (variation < 1 || variation > static_cast<int>(description.variations.size())) {
        mapObjectLog.warn(id, "has no look of the number", variation);
        _variation = 1;
    }
    // Depends on `_variation`, which must be settled by now. The list has at least one entry, so
    // rotation 1 exists even for a description without variations.
    const auto& rotations = getRotations();
    _rotation = rotation >= 1 && rotation <= static_cast<int>(rotations.size()) ? rotation : 1;

    const MapObjectRotation& chosen = rotations[static_cast<std::size_t>(_rotation) - 1];
    _footprint = chosen.size;
    _cells = chosen.cells;
    _verticalSize = description.verticalSize.value_or(5);
    _middle.setParent(&getProp());
    GameObject::loadConfig(std::move(id), chosen.look);
}

// `getRotations` reads the description, so before `loadConfig` the count is 0.
int MapObject::getRotationCount() const { return _description ? static_cast<int>(getRotations().size()) : 0; }

const std::vector<MapObjectRotation>& MapObject::getRotations() const {
    const auto& looks = _description->variations;
    const auto look = static_cast<std::size_t>(_variation) - 1;
    return look < looks.size() && !looks[look].empty() ? looks[look] : nothing;
}

pelk::Vec2 MapObject::getCenterCellPos() const {
    // Anchor (10, 4) with a footprint of 2 by 3 gives (9.5, 5): x runs down from the anchor, y up.
    return {_cell.x - (_footprint.width - 1) / 2.0, _cell.y + (_footprint.height - 1) / 2.0};
}

void MapObject::setMap(Map* map) {
    _map = map;
    // Uses the footprint of this moment; a later `setCellSize` does not move the pictures.
    _middle.setLoc(map ? map->getGeometry().middleOf(_footprint) : pelk::Vec2{});
}

void MapObject::randomizeRigAnimations() {
    for (SkeletonObject* skeleton : getRigSkeletons()) {
        skeleton->setStartTime(randomSource().part() * skeleton->getAnimationLength());
    }
}

}  // namespace quarlo
