#include "vandrel/game/map/street/RoadworksController.h"

#include "quarlo/events/Events.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"

#include <utility>
#include <vector>

namespace vandrel {
namespace {

constexpr StreetDepth belowWalkers{.inFront = 1, .unordered = 1000000};

}  // namespace

bool RoadworksController::canSpawnRoadworks() const { return playerLevel() >= tables().roadworks.levelGate; }

bool RoadworksController::addRoadworks(const std::shared_ptr<Roadworks>& roadworks, quarlo::Cell cell) {
    if (!canSpawnRoadworks() || !_roadworks.place(roadworks, cell, belowWalkers)) return false;
    quarlo::events().fire(Roadworks::EVENTS::Appeared);
    return true;
}

void RoadworksController::speedUp(const std::shared_ptr<Roadworks>& roadworks) {
    const double price = roadworks->getSpeedUpPrice();
    if (!wallet().hasCoins(price) || !_roadworks.remove(*roadworks)) return;
    if (price > 0) wallet().payCoins(price);
}

void RoadworksController::clear() {
    _roadworks.clear();
    _away.clear();
}

void RoadworksController::leaveStreets() {
    _away = save();
    _roadworks.clear();
}

void RoadworksController::comeBack() {
    for (const pelk::Json& record : std::exchange(_away, pelk::Json::array())) {
        const auto works = std::make_shared<Roadworks>(mapController().getMap().getObjectLayer());
        works->deserialize(quarlo::SavedRecord(record));
        if (works->isDone() || !_roadworks.place(works, works->getCellPos(), belowWalkers)) works->destroy();
    }
}

pelk::Json RoadworksController::save() const {
    pelk::Json records = quarlo::saved(getRoadworks());
    records.insert(records.end(), _away.begin(), _away.end());
    return records;
}

void RoadworksController::update(double seconds) {
    for (const auto& roadworks : std::vector(_roadworks.all())) {
        roadworks->update(seconds);
        if (roadworks->isDone()) _roadworks.remove(*roadworks);
    }
}

}  // namespace vandrel
