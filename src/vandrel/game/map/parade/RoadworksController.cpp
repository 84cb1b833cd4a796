#include "vandrel/game/map/parade/RoadworksController.h"

#include "quarlo/events/Events.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/Player.h"

#include <vector>

namespace vandrel {

bool RoadworksController::canSpawnRoadworks() const {
    return player().getLevel() >= tables().roadworks.levelGate;
}

bool RoadworksController::addRoadworks(const std::shared_ptr<Roadworks>& roadworks, quarlo::Cell cell) {
    constexpr StreetDepth belowWalkers{.inFront = 1, .unordered = 1000000};
    if (!canSpawnRoadworks() || !_roadworks.place(roadworks, cell, belowWalkers)) return false;
    quarlo::events().fire(Roadworks::EVENTS::Appeared);
    return true;
}

void RoadworksController::speedUp(const std::shared_ptr<Roadworks>& roadworks) {
    const double price = roadworks->getSpeedUpPrice();
    if (!player().hasCoins(price) || !_roadworks.remove(*roadworks)) return;
    if (price > 0) player().payCoins(price);
}

void RoadworksController::update(double seconds) {
    for (const auto& roadworks : std::vector(_roadworks.all())) {
        roadworks->update(seconds);
        if (roadworks->isDone()) _roadworks.remove(*roadworks);
    }
}

}  // namespace vandrel
