#include "vandrel/game/map/peeps/CarController.h"

#include "quarlo/base/Random.h"
#include "quarlo/log/Logger.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/streetPosition.h"
#include "vandrel/game/map/structures/City.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

constinit const quarlo::Logger logger(CarController::kClassName);

constexpr double secondsBetweenTargets = 2;

}  // namespace

void CarController::update(double seconds) {
    removeGone();
    if (_spawns) {
        for (int missing = _target - static_cast<int>(_cars.size()); missing > 0; --missing) spawnCar();
    }
    _sinceTarget += seconds;
    if (_sinceTarget < secondsBetweenTargets) return;
    _sinceTarget = 0;
    updateTarget();
}

void CarController::updateTarget() {
    const MiscSettings& misc = tables().misc;
    const int homes = city().getStat("residence") + city().getStat("friend");
    const auto streets = static_cast<double>(mapController().getFunLocations().size());
    const int target =
        static_cast<int>(std::min(misc.carsPerResidence * homes, streets * misc.carDensity / 100));
    if (std::exchange(_target, target) != target) logger.debug("updated car amount to", target);
}

void CarController::findSpawnLocations() {
    _entriesRevision = mapController().getFunRevision();
    const StructureMap& map = mapController().getMap();
    const MapController::Locations& fun = mapController().getFunLocations();
    const MapController::Locations& unfun = mapController().getUnfunLocations();
    if (fun.empty()) return;
    _entries.clear();
    for (const auto& [index, place] : fun) {
        const quarlo::Cell cell = map.getGeometry().cellAt(index);
        for (const int direction : {1, 3, 2, 4}) {
            const auto behind = map.getGeometry().indexOf(cell + dirVector(direction + 2));
            if (!behind || !unfun.contains(*behind)) continue;
            _entries.push_back({cell, direction});
            break;
        }
    }
}

void CarController::spawnCar() {
    if (_entriesRevision != mapController().getFunRevision()) findSpawnLocations();
    if (_entries.empty() || tables().cars.models.size() == 0) return;
    const Entry& entry = quarlo::randomSource().pick(_entries);
    if (_parked.empty()) _parked.push_back(std::make_shared<Car>(mapController().getMap()));
    auto& chosen = quarlo::randomSource().pick(_parked);
    if (!chosen->spawn(entry.cell, entry.direction)) return;
    std::swap(chosen, _parked.back());
    mapController().addUnit(_parked.back());
    _cars.push_back(std::move(_parked.back()));
    _parked.pop_back();
}

void CarController::removeGone() {
    std::erase_if(_cars, [this](const std::shared_ptr<Car>& car) {
        if (!car->isGone()) return false;
        mapController().removeUnit(*car);
        car->setVisible(false);
        _parked.push_back(car);
        return true;
    });
}

void CarController::removeAllCars() {
    for (const auto& car : std::exchange(_cars, {})) {
        mapController().removeUnit(*car);
        car->destroy();
    }
    for (const auto& car : std::exchange(_parked, {})) car->destroy();
}

bool CarController::isClaimed(const Way& way) const {
    return std::any_of(_cars.begin(), _cars.end(), [&](const auto& car) {
        const std::optional<Way> claim = car->getClaim();
        return claim && collide(way, *claim);
    });
}

}  // namespace vandrel
