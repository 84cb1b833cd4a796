#include "vandrel/game/map/street/StreetObject.h"

#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/savedPlace.h"
#include "vandrel/game/map/street/ParadeVisibilityHandler.h"

namespace vandrel {

void StreetObject::onMapRemoval() {
    MapObject::onMapRemoval();
    getMapController().addStreetLocation(getCellPos());
}

pelk::Json StreetObject::serialize() const {
    return {{"pastPriority", getPriority()}, {"pos", {{"x", getCellPos().x}, {"y", getCellPos().y}}}};
}

void StreetObject::deserialize(const quarlo::SavedRecord& record) {
    if (double priority = -1; record.read("pastPriority", priority)) setPriority(priority);
    setCellPos(readPlace(record));
}

bool placeOnStreet(const std::shared_ptr<StreetObject>& object, quarlo::Cell cell, StreetDepth depth) {
    StructureMap& map = getMapController().getMap();
    if (!map.canPlaceObject(*object, cell)) return false;
    if (const auto street = map.getCellPriority(cell)) {
        object->setPriority(*street + depth.inFront);
    } else if (depth.unordered) {
        object->setPriority(*depth.unordered);
    }
    map.addMapObject(object, cell);
    return true;
}

void takeOffStreet(const std::shared_ptr<StreetObject>& object) {
    getVisibilityHandler().concealObjectAt(object->getCellPos(), object);
    getMapController().getMap().removeMapObject(object);
    object->destroy();
}

}  // namespace vandrel
