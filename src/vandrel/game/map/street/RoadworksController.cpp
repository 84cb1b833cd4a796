#include "vandrel/game/map/street/RoadworksController.h"

#include "quarlo/events/Events.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"

#include <vector>

namespace vandrel {
namespace {

constexpr StreetDepth belowWalkers{.inFront = 1, .unordered = 1000000};

}  // namespace

bool RoadworksController::canSpawnRoadworks() const { return playerLevel() >= tables().roadworks.levelGate; }

bool RoadworksController::addRoadworks(const std::shared_ptr<Roadworks>& roadworks, quarlo::Cell cell) {
    if (!canSpawnRoadworks() || !_roadworks.place(roadworks, cell, belowWalkers)) return false;
    quarlo::events().fire(AppearedRoadworks{*this});
    return true;
}

void RoadworksController::speedUp(const std::shared_ptr<Roadworks>& roadworks) {
    const double price = roadworks->getSpeedUpPrice();
    if (!wallet().hasCoins(price) || !_roadworks.remove(*roadworks)) return;
    if (price > 0) wallet().payCoins(price);
}

const std::shared_ptr<pelk::Layer>& RoadworksController::getLayer() const {
    return getMapController().getMap().getObjectLayer();
}

quarlo::Footprint RoadworksController::getSize() const { return tables().roadworks.rig.usualSize(); }

void RoadworksController::update(double seconds) {
    for (const auto& roadworks : std::vector(_roadworks.all())) {
        roadworks->update(seconds);
        if (roadworks->isDone()) removeRoadworks(*roadworks);
    }
}

}  // namespace vandrel
