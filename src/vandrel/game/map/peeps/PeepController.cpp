#include "vandrel/game/map/peeps/PeepController.h"

#include "quarlo/base/Random.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/peeps/Peep.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/Structure.h"
#include "vandrel/game/map/structures/streetSide.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace vandrel {
namespace {

bool isOpenDoor(quarlo::Cell outside) {
    return mapController().getFunMap().hasFun(outside) && mapController().getMap().canWalkOn(outside);
}

}  // namespace

void PeepController::clear() {
    _peeps.clear();
    _visitable.clear();
    _doors.clear();
}

void PeepController::updateVisitableBuildingsList() {
    _visitable.clear();
    _doors.clear();
    for (const auto& structure : city().getMapObjects()) {
        // Whoever can be visited needs a door.
        if (!structure->isVisitable() || structure->getEntrances().empty()) continue;
        _visitable.push_back(structure);
        const VisitedBuilding building(*structure);
        for (const Entrance& entrance : *building.entrances) {
            const quarlo::Cell outside = building.outsideOf(entrance);
            if (isOpenDoor(outside)) _doors.push_back({building, outside});
        }
    }
}

void PeepController::update() {
    spawnPeeps();
    if (_visitable.empty()) return;
    for (const auto& waiting : _peeps) {
        const auto peep = waiting.lock();
        if (peep && peep->isIdle() && peep->isWandering()) sendOnItsWay(*peep);
    }
}

void PeepController::spawnPeeps() {
    if (_doors.empty()) return;
    const MiscSettings& misc = tables().misc;
    const int homes = city().getStat("residence") + city().getStat("friend");
    const auto wanted = static_cast<std::size_t>(std::min(homes * misc.peepsPerResidence, misc.walkingPeeps));
    while (_peeps.size() < wanted) {
        const quarlo::Cell outside = quarlo::randomSource().pick(_doors).outside;
        spawnPeep(mapController().getMap().getGeometry().centerOf(outside), Peep::Kind::resident,
                  randomPeepLook());
    }
}

std::shared_ptr<Peep> PeepController::spawnPeep(pelk::Vec2 place, Peep::Kind kind, PeepLook look) {
    auto peep = std::make_shared<Peep>(mapController().getMap(), kind, std::move(look));
    peep->appearAt(place);
    mapController().addUnit(peep);
    _peeps.push_back(peep);
    return peep;
}

void PeepController::sendOnItsWay(Peep& peep) {
    if (!peep.getWalkSpace().empty()) return peep.walkTo(quarlo::randomSource().pick(peep.getWalkSpace()));
    if (_doors.empty()) return;
    // A door near one of the others, by chance. Who went where there is no fun would fade away on his way.
    const quarlo::MapGeometry& geometry = mapController().getMap().getGeometry();
    const Door& start = quarlo::randomSource().pick(_doors);
    const quarlo::Cell center = peep.isInside() ? geometry.cellAt(peep.getProp().getLoc()) : start.outside;
    const quarlo::Footprint area = tables().misc.peepPathfindingArea;
    std::shared_ptr<Structure> goal;
    const Entrance* door = nullptr;
    int seen = 0;
    for (const auto& waiting : _visitable) {
        const auto building = waiting.lock();
        if (!building || !building->getMap()) continue;
        const quarlo::Cell cell = building->getCellPos();
        if (std::abs(cell.x - center.x) >= area.width || std::abs(cell.y - center.y) >= area.height) continue;
        const VisitedBuilding visited(*building);
        for (const Entrance& entrance : *visited.entrances) {
            if (!isOpenDoor(visited.outsideOf(entrance))) continue;
            if (quarlo::randomSource().whole(0, seen++) == 0) goal = building, door = &entrance;
        }
    }
    if (!goal) return;
    // Nobody comes out of thin air.
    if (!peep.isInside()) peep.putInto(start.building);
    peep.walkInto(VisitedBuilding(*goal), *door);
}

}  // namespace vandrel
