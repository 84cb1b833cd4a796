#include "vandrel/game/map/parade/StreetObject.h"

#include "vandrel/game/map/MapController.h"

namespace vandrel {

void StreetObject::onMapRemoval() {
    MapObject::onMapRemoval();
    mapController().addStreetLocation(getCellPos());
}

pelk::Json StreetObject::serialize() const {
    return {{"pastPriority", getPriority()}, {"pos", {{"x", getCellPos().x}, {"y", getCellPos().y}}}};
}

void StreetObject::deserialize(const quarlo::SavedRecord& record) {
    if (double priority = -1; record.read("pastPriority", priority)) setPriority(priority);
    quarlo::Cell cell;
    record.at("pos").read("x", cell.x);
    record.at("pos").read("y", cell.y);
    setCellPos(cell);
}

}  // namespace vandrel
