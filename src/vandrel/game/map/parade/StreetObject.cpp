#include "vandrel/game/map/parade/StreetObject.h"

#include "vandrel/game/map/MapController.h"

namespace vandrel {

void StreetObject::onMapRemoval() {
    MapObject::onMapRemoval();
    mapController().addStreetLocation(getCellPos());
}

pelk::Json StreetObject::serialize() const { return {{"pastPriority", getPriority()}}; }

void StreetObject::deserialize(const quarlo::SavedRecord& record) {
    if (double priority = -1; record.read("pastPriority", priority)) setPriority(priority);
}

}  // namespace vandrel
