#include "vandrel/game/map/CarController.h"

#include "quarlo/base/Random.h"
#include "quarlo/log/Logger.h"
#include "vandrel/game/Game.h"
#include "vandrel/game/GameController.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/parade/streetPosition.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

constinit const quarlo::Logger logger(CarController::kClassName);

constexpr double secondsBetweenTargets = 2;

}  // namespace

CarController::CarController() {
    const int cells = mapController().getMap().getGeometry().cellCount();
    for (Lane& lane : _lanes) lane.resize(static_cast<std::size_t>(cells));
}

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
    const int homes = gameController().getStat("residence") + gameController().getStat("friend");
    const auto streets = static_cast<double>(mapController().getFunLocations().size());
    const int target =
        static_cast<int>(std::min(misc.carsPerResidence * homes, streets * misc.carDensity / 100));
    if (std::exchange(_target, target) != target) logger.debug("updated car amount to", target);
}

void CarController::findSpawnLocations() {
    _dirty = false;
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
    if (_dirty) findSpawnLocations();
    if (_entries.empty() || tables().cars.models.size() == 0) return;
    const Entry& entry = quarlo::randomSource().pick(_entries);
    if (getCarOnLocation(entry.cell, entry.direction)) return;
    const auto car = std::make_shared<Car>(mapController().getMap(), *this);
    if (!car->spawn(entry.cell, entry.direction)) return car->destroy();
    _cars.push_back(car);
    gameController().addUnit(car);
}

void CarController::removeGone() {
    std::erase_if(_cars, [](const std::shared_ptr<Car>& car) {
        if (!car->isGone()) return false;
        gameController().removeUnit(*car);
        car->destroy();
        return true;
    });
}

void CarController::removeAllCars() {
    for (const auto& car : std::exchange(_cars, {})) {
        gameController().removeUnit(*car);
        car->destroy();
    }
}

const Car* CarController::getCarOnLocation(quarlo::Cell cell, int direction) const {
    const auto index = mapController().getMap().getGeometry().indexOf(cell);
    return index ? _lanes[laneOf(direction)][static_cast<std::size_t>(*index)] : nullptr;
}

void CarController::enter(const Car& car) {
    const auto index = mapController().getMap().getGeometry().indexOf(car.getPosition());
    if (index) _lanes[laneOf(car.getDirection())][static_cast<std::size_t>(*index)] = &car;
}

void CarController::leave(const Car& car) {
    if (getCarOnLocation(car.getPosition(), car.getDirection()) != &car) return;
    const auto index = mapController().getMap().getGeometry().indexOf(car.getPosition());
    _lanes[laneOf(car.getDirection())][static_cast<std::size_t>(*index)] = nullptr;
}

}  // namespace vandrel
