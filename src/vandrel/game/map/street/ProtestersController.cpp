#include "vandrel/game/map/street/ProtestersController.h"

#include "pelk/Platform.h"
#include "quarlo/base/Random.h"
#include "quarlo/events/Events.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/structures/funAndCoins.h"
#include "vandrel/game/player/currentPlayer.h"

#include <cmath>

namespace vandrel {

ProtestersController::ProtestersController() {
    const ProtesterSettings& settings = tables().protesters;
    const int delay = quarlo::randomSource().whole(settings.spawnDelayMin, settings.spawnDelayMax);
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
    if (mapController().showsParade()) return;
    mapController().updateFunLocations();
    // The first group that a player meets stands where it is seen.
    const bool isFirst = _protesters.all().empty() && !hasCompletedFTUETask(Protesters::EVENTS::Appeared);
    for (const quarlo::Cell cell : mapController().getProtestersSpawnCells(
             amount, isFirst ? MapController::Fun::only : MapController::Fun::preferNone)) {
        if (static_cast<int>(_protesters.all().size()) >= getMaxProtesters()) return;
        createProtesters(cell);
    }
}

bool ProtestersController::canSpawn(quarlo::Cell cell) const {
    return mapController().getMap().isDrivable(cell, tables().protesters.usualSize());
}

std::shared_ptr<Protesters> ProtestersController::createProtesters(quarlo::Cell cell) {
    StructureMap& map = mapController().getMap();
    if (playerLevel() < tables().protesters.levelGate ||
        !map.areCellsFree(cell, tables().protesters.usualSize()))
        return nullptr;
    const auto group = std::make_shared<Protesters>(map.getObjectLayer());
    if (addProtesters(group, cell)) return group;
    group->destroy();
    return nullptr;
}

bool ProtestersController::addProtesters(const std::shared_ptr<Protesters>& group, quarlo::Cell cell) {
    if (!_protesters.place(group, cell)) return false;
    mapController().addRoadblock(group);
    quarlo::events().fire(Protesters::EVENTS::Appeared);
    return true;
}

std::shared_ptr<Protesters> ProtestersController::removeProtesters(const Protesters& group) {
    const auto gone = _protesters.remove(group);
    if (gone) mapController().removeRoadblock(gone);
    return gone;
}

void ProtestersController::clear() {
    while (!_protesters.all().empty()) removeProtesters(*_protesters.all().back());
}

}  // namespace vandrel
