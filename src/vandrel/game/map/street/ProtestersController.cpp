#include "vandrel/game/map/street/ProtestersController.h"

#include "quarlo/base/Random.h"
#include "quarlo/events/Events.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/player/currentPlayer.h"

#include <cmath>

namespace vandrel {

void ProtestersController::spawnProtestersAfterDelay(std::optional<int> least, std::optional<int> most) {
    const ProtesterSettings& settings = tables().protesters;
    const int delay = quarlo::randomSource().whole(least.value_or(settings.spawnDelayMin),
                                                   most.value_or(settings.spawnDelayMax));
    _spawning = pelk::every(delay, [this] {
        if (getMaxProtesters() > static_cast<int>(_protesters.all().size())) spawnRandomProtesters(1);
    });
}

int ProtestersController::getMaxProtesters() const {
    const ProtesterSettings& settings = tables().protesters;
    const int levels = playerLevel() - settings.levelGate;
    return levels < 0 ? -1
                      : settings.baseProtesterAmount +
                            static_cast<int>(std::floor(levels * settings.protestersPerLevel));
}

void ProtestersController::spawnRandomProtesters(int amount) {
    if (getMapController().showsParade()) return;
    getMapController().updateFunLocations();
    // The first group that a player meets stands where it is seen.
    const bool isFirst = _protesters.all().empty() && !hasCompletedFTUETask(AppearedProtesters::name);
    for (const quarlo::Cell cell : getMapController().getProtestersSpawnCells(
             amount, isFirst ? MapController::Fun::only : MapController::Fun::preferNone)) {
        if (static_cast<int>(_protesters.all().size()) > getMaxProtesters()) return;
        createProtesters(cell);
    }
}

quarlo::Footprint ProtestersController::getSize() const { return tables().protesters.usualSize(); }

bool ProtestersController::canSpawn(quarlo::Cell cell) const {
    return getMapController().getMap().isDrivable(cell, getSize());
}

std::shared_ptr<Protesters> ProtestersController::createProtesters(quarlo::Cell cell) {
    StructureMap& map = getMapController().getMap();
    if (playerLevel() < tables().protesters.levelGate || !map.areCellsFree(cell, getSize())) return nullptr;
    const auto group = std::make_shared<Protesters>(map.getObjectLayer());
    if (addProtesters(group, cell)) return group;
    group->destroy();
    return nullptr;
}

bool ProtestersController::addProtesters(const std::shared_ptr<Protesters>& group, quarlo::Cell cell) {
    if (!_protesters.place(group, cell)) return false;
    getMapController().addRoadblock(group);
    quarlo::events().fire(AppearedProtesters{*this});
    return true;
}

std::shared_ptr<Protesters> ProtestersController::removeProtesters(const Protesters& group) {
    const auto gone = _protesters.remove(group);
    if (gone) getMapController().removeRoadblock(gone);
    return gone;
}

void ProtestersController::clear() {
    while (!_protesters.all().empty()) removeProtesters(*_protesters.all().back());
}

}  // namespace vandrel
