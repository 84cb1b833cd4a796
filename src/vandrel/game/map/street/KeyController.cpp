#include "vandrel/game/map/street/KeyController.h"

#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/street/Key.h"
#include "vandrel/game/player/currentPlayer.h"

#include <cmath>
#include <utility>

namespace vandrel {
namespace {

constexpr quarlo::Footprint KEY_SIZE{1, 1};

bool areKeysAllowed() { return hasTrigger(PermanentTriggers::CAN_SPAWN_KEYS); }

}  // namespace

int KeyController::getTotalKeysForPlayerLevel() const {
    const MiscSettings& misc = tables().misc;
    const double level = playerLevel();
    return static_cast<int>(
        std::floor(misc.keysBase + level * misc.keysMultiplier - std::pow(level, misc.keysExponent)));
}

void KeyController::attemptSpawnRandomKeys() {
    const int amount = getTotalKeysForPlayerLevel();
    if (_desiredKeys) quarlo::events().removeEventHandler(*this);
    _desiredKeys.reset();
    if (areKeysAllowed()) return spawnRandomKey(amount);
    _desiredKeys = amount;
    quarlo::events().addEventHandler(*this, {UpdatedPermanentTrigger::name});
}

void KeyController::handleEvent(const quarlo::Event& /*event*/) {
    if (!_desiredKeys || !areKeysAllowed()) return;
    quarlo::events().removeEventHandler(*this);
    spawnRandomKey(*std::exchange(_desiredKeys, std::nullopt));
}

void KeyController::refillKeys() {
    if (areKeysAllowed()) spawnRandomKey(getTotalKeysForPlayerLevel() - static_cast<int>(_keys.all().size()));
}

void KeyController::spawnRandomKey(int amount) {
    if (amount <= 0 || tables().keys.size() == 0) return;
    for (const quarlo::Cell cell : getMapController().getRandomStreetLocations(KEY_SIZE, amount)) {
        if (!getMapController().getMap().areCellsFree(cell, KEY_SIZE)) continue;
        const auto key = createKey(_bag.draw(tables().keys));
        if (!addKey(key, cell)) key->destroy();
    }
}

std::shared_ptr<Key> KeyController::createKey(const KeyRecord& record) const {
    StructureMap& map = getMapController().getMap();
    return std::make_shared<Key>(map.getObjectLayer(), map.getColoringLayer(), record);
}

void KeyController::checkVisitedKeyLocation(quarlo::Cell cell, KeyCollector& flotilla) {
    for (const auto& object : getMapController().getMap().getCloseObjects(cell, KEY_SIZE)) {
        if (const auto key = std::dynamic_pointer_cast<Key>(object)) key->collect(flotilla);
    }
}

}  // namespace vandrel
