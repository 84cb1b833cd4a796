#include "vandrel/game/map/peeps/CarController.h"

#include "quarlo/base/Random.h"
#include "quarlo/log/Logger.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/MapUnits.h"
#include "vandrel/game/map/streetPosition.h"
#include "vandrel/game/map/structures/City.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

constinit const quarlo::Logger carControllerLog(CarController::kClassName);

constexpr double CAR_AMOUNT_UPDATE_INTERVAL = 2;

/// Which other direction uses the same side of the road.
constexpr int CORRELATING_DIR[] = {2, 1, 4, 3};

std::optional<int> indexOf(quarlo::Cell cell) {
    return getMapController().getMap().getGeometry().getObjectMapIndexFromCell(cell);
}

}  // namespace

CarController::CarController() {
    getMapController().getFunMap().onChange = [this] { setDirty(); };
}

CarController::~CarController() {
    getMapController().getFunMap().onChange = [] {};
}

void CarController::update(double seconds) {
    spawnCars();
    _sinceTarget += seconds;
    if (_sinceTarget < CAR_AMOUNT_UPDATE_INTERVAL) return;
    _sinceTarget = 0;
    updateTarget();
}

void CarController::updateTarget() {
    const MiscSettings& misc = tables().misc;
    const int homes = city().getStat("residence") + city().getStat("friend");
    const auto streets = static_cast<double>(getMapController().getFunLocations().size());
    const int target =
        static_cast<int>(std::min(misc.carsPerResidence * homes, streets * misc.carDensity / 100));
    if (std::exchange(_target, target) != target) carControllerLog.debug("updated car amount to", target);
}

void CarController::calculateSpawnLocations() {
    const StructureMap& map = getMapController().getMap();
    const MapController::Locations& fun = getMapController().getFunLocations();
    const MapController::Locations& unfun = getMapController().getUnfunLocations();
    if (fun.empty()) return;
    _entries.clear();
    for (const auto& [index, place] : fun) {
        const quarlo::Cell cell = map.getGeometry().getCellFromObjectMapIndex(index);
        for (const int direction : {1, 3, 2, 4}) {
            const auto behind =
                map.getGeometry().getObjectMapIndexFromCell(cell + getDirVector(direction + 2));
            if (!behind || !unfun.contains(*behind)) continue;
            _entries.push_back({cell, direction});
            break;
        }
    }
}

void CarController::spawnCars() {
    if (!_spawns) return;
    for (int missing = _target - static_cast<int>(_cars.size()); missing > 0; --missing) spawnCar();
}

std::shared_ptr<Car> CarController::spawnCar() {
    if (std::exchange(_dirty, false)) calculateSpawnLocations();
    if (_entries.empty() || tables().cars.models.size() == 0) return nullptr;
    const Entry& entry = quarlo::randomSource().pickRandom(_entries);
    if (getCarOnLocation(entry.cell, entry.direction)) return nullptr;
    const auto car = std::make_shared<Car>(getMapController().getMap());
    if (!car->spawn(entry.cell, entry.direction)) {
        car->destroy();
        return nullptr;
    }
    _cars.push_back(car);
    mapUnits().addUnit(car);
    return car;
}

void CarController::destroyCar(const Car& car) {
    const auto found = std::ranges::find(_cars, &car, &std::shared_ptr<Car>::get);
    if (found == _cars.end()) return;
    mapUnits().removeUnit(car);
    const auto gone = std::move(*found);
    _cars.erase(found);
    gone->destroy();
}

void CarController::removeAllCars() {
    for (const auto& car : std::exchange(_cars, {})) {
        mapUnits().removeUnit(*car);
        car->destroy();
    }
}

// The lanes

const Car* CarController::getCarOnLocation(quarlo::Cell cell, int direction) const {
    const auto index = indexOf(cell);
    if (!index) return nullptr;
    for (const int way : {direction, CORRELATING_DIR[direction - 1]}) {
        const auto& lane = _carLocations[static_cast<std::size_t>(way) - 1];
        if (const auto found = lane.find(*index); found != lane.end()) return found->second;
    }
    return nullptr;
}

void CarController::enter(const Car& car) {
    if (const auto index = indexOf(car.getPosition()))
        _carLocations[static_cast<std::size_t>(car.getDirection()) - 1][*index] = &car;
}

bool CarController::leave(const Car& car) {
    const auto index = indexOf(car.getPosition());
    auto& lane = _carLocations[static_cast<std::size_t>(car.getDirection()) - 1];
    const auto found = index ? lane.find(*index) : lane.end();
    if (found == lane.end() || found->second != &car) return false;
    lane.erase(found);
    return true;
}

}  // namespace vandrel
