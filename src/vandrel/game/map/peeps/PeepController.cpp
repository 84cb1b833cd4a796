#include "vandrel/game/map/peeps/PeepController.h"

#include "quarlo/base/Random.h"
#include "quarlo/log/Logger.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/MapUnits.h"
#include "vandrel/game/map/peeps/Peep.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/Structure.h"

#include <algorithm>

namespace vandrel {
namespace {

constinit const quarlo::Logger peepControllerLog(PeepController::kClassName);

}  // namespace

void PeepController::clear() {
    _peeps.clear();
    _canVisit = false;
    _spawnEntrances.clear();
}

void PeepController::updateVisitableBuildingsList() {
    _canVisit = false;
    _spawnEntrances.clear();
    for (const auto& structure : city().getMapObjects()) {
        if (!structure->isVisitable()) continue;
        _canVisit = true;
        const VisitedBuilding building(*structure);
        for (const Entrance& entrance : *building.entrances) {
            const quarlo::Cell outside = building.outsideOf(entrance);
            if (getMapController().getFunMap().hasFun(outside) &&
                getMapController().getMap().canWalkOn(outside))
                _spawnEntrances.push_back(outside);
        }
    }
}

void PeepController::update() {
    const MiscSettings& misc = tables().misc;
    const int homes = city().getStat("residence") + city().getStat("friend");
    spawnPeeps(std::min(homes * misc.peepsPerResidence, misc.walkingPeeps));
    if (!_canVisit) return;
    for (const auto& waiting : _peeps) {
        const auto peep = waiting.lock();
        if (peep && peep->isIdle() && peep->isWandering() && !sendOnItsWay(*peep)) return;
    }
}

void PeepController::spawnPeeps(int target) {
    if (_spawnEntrances.empty()) return peepControllerLog.warn("No entrances for peeps to spawn at! :(");
    std::erase_if(_peeps, [](const auto& peep) { return peep.expired(); });
    while (static_cast<int>(_peeps.size()) < target) {
        const quarlo::Cell outside = quarlo::randomSource().pickRandom(_spawnEntrances);
        spawnPeep(getMapController().getMap().getGeometry().getWorldPosFromCell(outside),
                  Peep::Kind::resident, randomPeepLook());
    }
}

std::shared_ptr<Peep> PeepController::spawnPeep(pelk::Vec2 place, Peep::Kind kind, PeepLook look) {
    auto peep = std::make_shared<Peep>(getMapController().getMap(), kind, std::move(look));
    peep->getProp().setLoc(place);
    mapUnits().addUnit(peep);
    _peeps.push_back(peep);
    return peep;
}

bool PeepController::sendOnItsWay(Peep& peep) {
    if (peep.hasLimitedWalkSpace()) {
        peep.setTargetCell(quarlo::randomSource().pickRandom(peep.getWalkSpace()));
        return true;
    }
    if (_spawnEntrances.empty()) return true;
    const quarlo::Cell start = quarlo::randomSource().pickRandom(_spawnEntrances);
    const auto building = findBuildingNear(start);
    if (!building) {
        peepControllerLog.warn("No building found for pathfinding peep, search center:", start.x, start.y);
        return false;
    }
    if (building->getEntrances().empty()) {
        peepControllerLog.warn("Building '" + building->getId() + "' has no entrances!");
        return false;
    }
    peep.getProp().setLoc(getMapController().getMap().getGeometry().getWorldPosFromCell(start));
    peep.setTargetCell(VisitedBuilding(*building),
                       quarlo::randomSource().pickRandom(building->getEntrances()));
    return true;
}

std::shared_ptr<Structure> PeepController::findBuildingNear(quarlo::Cell cell) {
    auto near = getMapController().getMap().getCloseObjects(cell, tables().misc.peepPathfindingArea);
    std::erase_if(near, [](const auto& object) {
        const auto* structure = dynamic_cast<const Structure*>(object.get());
        return !structure || !structure->isVisitable();
    });
    if (near.empty()) return nullptr;
    const int last = quarlo::randomSource().whole(0, static_cast<int>(near.size()) - 1);
    return std::dynamic_pointer_cast<Structure>(
        near[static_cast<std::size_t>(quarlo::randomSource().whole(0, last))]);
}

}  // namespace vandrel
