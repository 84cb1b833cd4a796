#include "vandrel/game/map/structures/City.h"

#include "pelk/base/findValue.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/structures/Foundation.h"
#include "vandrel/game/map/structures/Improvement.h"
#include "vandrel/game/map/structures/Venue.h"

#include <utility>

namespace vandrel {
namespace {

const char* kindOf(const Structure& structure) {
    if (structure.isGrayBuilding()) return "grey";
    if (dynamic_cast<const Venue*>(&structure)) return "venue";
    if (structure.getResident().getFriend()) return "friend";
    if (dynamic_cast<const Foundation*>(&structure)) return "foundation";
    if (dynamic_cast<const Building*>(&structure)) return "residence";
    if (dynamic_cast<const Improvement*>(&structure)) return "improvement";
    return "structure";
}

}  // namespace

void City::addMapObject(const std::shared_ptr<Structure>& structure, std::optional<quarlo::Cell> cell) {
    getMapController().getMap().addMapObject(structure, cell.value_or(structure->getCellPos()));
    _updatedAt[structure.get()] = _clock;
    _mapObjects.add(structure);
    setCountDirty();
}

void City::removeMapObject(const std::shared_ptr<Structure>& structure) {
    if (_updatedAt.erase(structure.get()) == 0) return;
    _mapObjects.remove(*structure);
    getMapController().getMap().removeMapObject(structure);
    setCountDirty();
}

void City::clear() {
    while (!getMapObjects().empty()) clearOne();
}

void City::clearOne() {
    const auto structure = getMapObjects().back();
    removeMapObject(structure);
    structure->destroy();
}

std::shared_ptr<Structure> City::structureAt(quarlo::Cell cell) const {
    if (cityOnMap().get() != this) return nullptr;
    return std::dynamic_pointer_cast<Structure>(getMapController().getMap().getObjectOnCell(cell));
}

// Time

void City::bringUpToDate(quarlo::MapObject& object) {
    // Not every object on the map is a structure, and an update may have taken this one off it.
    const auto updatedAt = _updatedAt.find(&object);
    if (updatedAt != _updatedAt.end()) object.update(_clock - std::exchange(updatedAt->second, _clock));
}

void City::catchUp(quarlo::MapObject& object) {
    const auto updatedAt = _updatedAt.find(&object);
    if (updatedAt != _updatedAt.end() && updatedAt->second < _clock) bringUpToDate(object);
}

void City::updateVisibleMapObjects(double seconds) {
    _clock += seconds;
    _visible = getMapController().getMap().getVisibleObjects();
    for (const auto& object : _visible) bringUpToDate(*object);
    _visible.clear();
    if (_recountRequired) countStats();
}

void City::updateAllMapObjects(double seconds) {
    _clock += seconds;
    _mapObjects.forEach([this](const auto& structure) { bringUpToDate(*structure); });
    if (_recountRequired) countStats();
}

// What the city consists of

void City::countStats() {
    _recountRequired = false;
    _stats.clear();
    for (const auto& structure : getMapObjects()) ++_stats[kindOf(*structure)];
}

int City::getStat(const std::string& kind) const { return pelk::findValue(_stats, kind).value_or(0); }

int City::getUpgradedBuildingCount() const {
    return getStat("venue") + getStat("residence") + getStat("friend");
}

}  // namespace vandrel
