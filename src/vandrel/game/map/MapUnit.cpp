#include "vandrel/game/map/MapUnit.h"

#include "vandrel/game/map/StructureMap.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <numbers>

namespace vandrel {
namespace {

/// The parts of a figure lie up to so far above its own priority.
constexpr double figureDepth = 6;

/// What stands on this cell alone and can be walked around, such as a tree; else nullptr.
std::shared_ptr<quarlo::MapObject> findDecoration(const StructureMap& map, quarlo::Cell cell) {
    if (map.getObjectGridValue(cell) != StructureMap::TILE::OpenSidewalk) return nullptr;
    const auto object = map.getObjectOnCell(cell);
    return object && object->getCellSize() == quarlo::Footprint{} ? object : nullptr;
}

}  // namespace

MapUnit::MapUnit(StructureMap& map) : GameObject(map.getObjectLayer()), _map(map) {}

void MapUnit::updateZOrder() {
    const pelk::Vec2 place = getProp().getLoc();
    const quarlo::Cell cell = _map.getGeometry().getCellPosFromWorld(place);
    const std::optional<double> priority = _map.getCellPriority(cell);
    if (!priority) return;
    _cellPriority = priority;
    const double height = place.y - _map.getGeometry().getWorldPosFromCell(cell).y;
    // Who passes behind a tree must not be seen in its crown. One that was just placed lies above all.
    const auto decoration = height > figureDepth ? findDecoration(_map, cell) : nullptr;
    setPriority((decoration ? std::min(decoration->getPriority(), *priority) : *priority) - height);
}

void MapUnit::refreshAnimation(const std::string& layerId, const std::string& animation) {
    quarlo::DrawnLayer* layer = findLayer(layerId);
    if (quarlo::AnimationController* figure = layer ? layer->figure() : nullptr) {
        figure->setToClosestDirection(animation, _directionAngle);
    }
}

double MapUnit::directionAngle(pelk::Vec2 from, pelk::Vec2 to) {
    const pelk::Vec2 back = from - to;
    return std::atan2(back.y, back.x) * 180 / std::numbers::pi + 90;
}

}  // namespace vandrel
