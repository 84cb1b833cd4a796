#include "vandrel/game/map/missions/ParadeMission.h"

#include "pelk/base/contains.h"
#include "vandrel/config/reading/tableValues.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/street/ProtestersController.h"
#include "vandrel/game/map/structures/Building.h"

namespace vandrel {
namespace {

/// Steps before a house counts: those beside the start would be too easy.
constexpr std::size_t MIN_FLOTILLA_TRAVEL_PATH_LENGTH = 3;

std::shared_ptr<Structure> structureOn(quarlo::Cell cell) {
    return std::dynamic_pointer_cast<Structure>(getMapController().getMap().getObjectOnCell(cell));
}

std::vector<quarlo::Cell> readCells(const pelk::Json& progress, const char* key) {
    std::vector<quarlo::Cell> cells;
    const pelk::Json* list = pelk::findMember(progress, key);
    return list && readValue(*list, cells) ? cells : std::vector<quarlo::Cell>();
}

pelk::Json writeCells(const std::vector<quarlo::Cell>& cells) {
    pelk::Json list = pelk::Json::array();
    for (const quarlo::Cell cell : cells) list.push_back({cell.x, cell.y});
    return list;
}

}  // namespace

void ParadeMission::prepare(const pelk::Json& progress) {
    _reached = readCells(progress, "affected_buildings");
    _disbanded = readCells(progress, "disbanded_protesters");
    for (const quarlo::Cell cell : _record.protesters) {
        if (!pelk::contains(_disbanded, cell)) getProtestersController().createProtesters(cell);
    }
    std::vector<quarlo::Cell> unreached = _record.buildings;
    std::erase_if(unreached, [this](quarlo::Cell cell) {
        // The houses are saved by their anchors, the mission may name any of their cells.
        const auto structure = structureOn(cell);
        return structure && pelk::contains(_reached, structure->getCellPos());
    });
    mark(unreached);
}

pelk::Json ParadeMission::getProgress() const {
    return {{"affected_buildings", writeCells(_reached)}, {"disbanded_protesters", writeCells(_disbanded)}};
}

void ParadeMission::mark(const std::vector<quarlo::Cell>& cells) {
    for (const quarlo::Cell cell : cells) {
        if (const auto structure = structureOn(cell))
            structure->getMissionMark().markForMission(shared_from_this());
    }
}

bool ParadeMission::reach(Building& building, std::size_t steps) {
    if (!building.getMissionMark().isMarkedForParadeMission() ||
        pelk::contains(_reached, building.getCellPos()) || steps < MIN_FLOTILLA_TRAVEL_PATH_LENGTH) {
        return false;
    }
    building.getMissionMark().reachedByParade();
    _reached.push_back(building.getCellPos());
    return true;
}

// Also those that were not reached: a house that was painted anew has lost its mark.
void ParadeMission::resetBuildings() { markBuildings(); }

void ParadeMission::markBuildings() {
    _reached.clear();
    mark(_record.buildings);
}

void ParadeMission::unmarkBuildings() {
    _reached.clear();
    for (const quarlo::Cell cell : _record.buildings) {
        if (const auto structure = structureOn(cell)) structure->getMissionMark().unmarkForMission();
    }
}

void ParadeMission::setVisibleAllBubbles(bool visible) const {
    for (const quarlo::Cell cell : _record.buildings) {
        if (const auto structure = structureOn(cell))
            structure->getMissionMark().setParadeMissionBubbleVisible(visible);
    }
}

std::shared_ptr<Structure> ParadeMission::getRandomUnmarkedBuilding() const {
    for (const quarlo::Cell cell : _record.buildings) {
        const auto structure = structureOn(cell);
        if (structure && structure->getMissionMark().isMarkedForParadeMission()) return structure;
    }
    return nullptr;
}

}  // namespace vandrel
