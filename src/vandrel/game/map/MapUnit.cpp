#include "vandrel/game/map/MapUnit.h"

#include "vandrel/game/map/StructureMap.h"

#include <cmath>
#include <numbers>

namespace vandrel {

MapUnit::MapUnit(StructureMap& map) : GameObject(map.getObjectLayer()), _map(map) {}

void MapUnit::updateZOrder() {
    const pelk::Vec2 place = getProp().getLoc();
    const quarlo::Cell cell = _map.getGeometry().getCellPosFromWorld(place);
    const std::optional<double> priority = _map.getCellPriority(cell);
    if (!priority) return;
    _cellPriority = priority;
    setPriority(*priority - (place.y - _map.getGeometry().getWorldPosFromCell(cell).y));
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
