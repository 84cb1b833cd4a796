#include "vandrel/game/map/structures/neighbours.h"

#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/structures/Building.h"

#include <algorithm>
#include <cmath>

namespace vandrel {

std::vector<std::shared_ptr<quarlo::MapObject>> objectsNear(const quarlo::MapObject& object, double reach) {
    const quarlo::Footprint ground = object.getCellSize();
    const quarlo::Cell anchor = object.getCellPos();
    // Anchors are compared, and the other one may lie the size of the greatest structure away from its
    // ground.
    const int half = static_cast<int>(std::ceil(reach)) + tables().map.biggestStructureSize;
    auto objects = getMapController().getMap().getCloseObjects(
        {anchor.x - ground.width / 2, anchor.y + ground.height / 2}, {half, half});
    std::erase_if(objects, [&](const auto& other) { return other.get() == &object; });
    return objects;
}

std::vector<std::shared_ptr<Building>> buildingsNear(const quarlo::MapObject& object, double reach) {
    std::vector<std::shared_ptr<Building>> buildings;
    if (reach <= 0) return buildings;
    for (const auto& other : objectsNear(object, reach)) {
        auto building = std::dynamic_pointer_cast<Building>(other);
        if (building && object.reachesMapObject(*building, reach)) buildings.push_back(std::move(building));
    }
    return buildings;
}

double greatestReach() {
    double reach = 0;
    for (const StructureRecord& record : tables().structures)
        reach = std::max({reach, record.funRadius, record.influenceRadius});
    return reach;
}

}  // namespace vandrel
