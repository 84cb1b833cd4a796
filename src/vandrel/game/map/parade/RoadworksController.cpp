#include "vandrel/game/map/parade/RoadworksController.h"

#include "quarlo/events/Events.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/parade/Roadworks.h"
#include "vandrel/game/player/Player.h"

#include <algorithm>

namespace vandrel {

bool RoadworksController::canSpawnRoadworks() const {
    return player().getLevel() >= tables().roadworks.levelGate;
}

bool RoadworksController::addRoadworks(const std::shared_ptr<Roadworks>& roadworks, quarlo::Cell cell) {
    StructureMap& map = mapController().getMap();
    if (!canSpawnRoadworks() || !map.canPlaceObject(*roadworks, cell)) return false;
    const auto priority = map.getCellPriority(cell);
    roadworks->setPriority(priority ? *priority + 1 : 1000000);
    map.addMapObject(roadworks, cell);
    _roadworks.push_back(roadworks);
    quarlo::events().fire(Roadworks::EVENTS::Appeared);
    return true;
}

void RoadworksController::removeRoadworks(const std::shared_ptr<Roadworks>& roadworks) {
    const auto gone = roadworks;  // the caller may hand over our own list's element
    if (std::erase(_roadworks, gone) == 0) return;
    mapController().getMap().removeMapObject(gone);
    gone->destroy();
}

void RoadworksController::speedUp(const std::shared_ptr<Roadworks>& roadworks) {
    if (std::find(_roadworks.begin(), _roadworks.end(), roadworks) == _roadworks.end()) return;
    const double price = roadworks->getSpeedUpPrice();
    if (!player().hasCoins(price)) return;
    removeRoadworks(roadworks);
    if (price > 0) player().payCoins(price);
}

void RoadworksController::update(double seconds) {
    for (const auto& roadworks : std::vector(_roadworks)) {
        roadworks->update(seconds);
        if (roadworks->isDone()) removeRoadworks(roadworks);
    }
}

void RoadworksController::clear() {
    while (!_roadworks.empty()) removeRoadworks(_roadworks.back());
}

}  // namespace vandrel
