#include "vandrel/game/map/parade/PowerupController.h"

#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/parade/Modifiers.h"
#include "vandrel/game/map/parade/Powerup.h"
#include "vandrel/game/map/street/ParadeVisibilityHandler.h"
#include "vandrel/game/map/street/Protesters.h"
#include "vandrel/game/map/street/ProtestersController.h"
#include "vandrel/game/player/currentPlayer.h"

namespace vandrel {
namespace {

constexpr quarlo::Footprint POWERUP_SIZE{1, 1};

void setProtestersMood(Protesters::Mood mood) {
    for (const auto& group : getProtestersController().getProtesters()) group->setMood(mood);
}

}  // namespace

PowerupController::PowerupController() {
    quarlo::events().addEventHandler(*this, {CollectedPowerup::name, PowerupEnded::name});
}

void PowerupController::handleEvent(const quarlo::Event& event) {
    if (const auto* collected = event.as<CollectedPowerup>()) {
        if (std::holds_alternative<AntiSlow>(collected->powerup->record().effect))
            setProtestersMood(Protesters::Mood::peace);
    } else if (const auto* ended = event.as<PowerupEnded>()) {
        if (ended->kind == Modifier::anti_slow) setProtestersMood(Protesters::Mood::protest);
    }
}

void PowerupController::start() { spawnRandomPowerup(static_cast<int>(tables().misc.snakePowerupsCount)); }

void PowerupController::spawnRandomPowerup(int amount) {
    if (tables().powerups.size() == 0) return;
    for (const quarlo::Cell cell : getMapController().getRandomStreetLocations(POWERUP_SIZE, amount)) {
        if (!getMapController().getMap().areCellsFree(cell, POWERUP_SIZE)) continue;
        const auto powerup = createPowerup(_bag.draw(tables().powerups));
        if (!addPowerup(powerup, cell)) powerup->destroy();
    }
}

std::shared_ptr<Powerup> PowerupController::createPowerup(const PowerupRecord& kind) {
    const StructureMap& map = getMapController().getMap();
    return std::make_shared<Powerup>(map.getObjectLayer(), map.getColoringLayer(), kind, *this);
}

bool PowerupController::addPowerup(const std::shared_ptr<Powerup>& powerup, quarlo::Cell cell) {
    if (!_powerups.place(powerup, cell)) return false;
    getVisibilityHandler().revealObjectAt(cell, powerup);
    return true;
}

void PowerupController::checkForPowerup(quarlo::Cell cell, Flotilla& flotilla) {
    for (const auto& object : getMapController().getMap().getCloseObjects(cell, POWERUP_SIZE)) {
        if (const auto powerup = std::dynamic_pointer_cast<Powerup>(object)) powerup->collect(flotilla);
    }
}

}  // namespace vandrel
