#pragma once

#include "vandrel/game/map/peeps/Car.h"

#include <array>
#include <memory>
#include <unordered_map>
#include <vector>

namespace vandrel {

/// The city's traffic: as many cars as it has homes and streets with fun, and who drives where.
class CarController {
public:
    static constexpr const char* kClassName = "vandrel.game.map.CarController";

    CarController();
    ~CarController();
    CarController(const CarController&) = delete;
    CarController& operator=(const CarController&) = delete;

    /// Twice a second, while the city moves.
    void update(double seconds);
    /// Parades want the streets for themselves. Those that drive stay.
    void setSpawningEnabled(bool enabled) { _spawns = enabled; }
    /// As many as the city lacks.
    void spawnCars();
    /// nullptr where another car is in its way, and when no street leads into the fun.
    std::shared_ptr<Car> spawnCar();
    void removeAllCars();
    /// Takes one off the streets.
    void destroyCar(const Car& car);
    /// The fun in the city has changed.
    void setDirty() { _dirty = true; }

    [[nodiscard]] const std::vector<std::shared_ptr<Car>>& getCars() const { return _cars; }
    [[nodiscard]] int getCarTarget() const { return _target; }

    // The lanes, on which cars keep out of each other's way.

    /// Who drives on a cell, by its number on the map, for each of the four directions.
    using CarLocations = std::array<std::unordered_map<int, const Car*>, 4>;
    [[nodiscard]] const CarLocations& getCarLocations() const { return _carLocations; }
    /// Also one of the other direction that uses the same side of the road.
    [[nodiscard]] const Car* getCarOnLocation(quarlo::Cell cell, int direction) const;
    void enter(const Car& car);
    /// false when the place had become another car's, which keeps it.
    bool leave(const Car& car);

private:
    struct Entry {
        quarlo::Cell cell;
        int direction;
    };

    void updateTarget();
    void calculateSpawnLocations();

    std::vector<std::shared_ptr<Car>> _cars;
    CarLocations _carLocations;
    std::vector<Entry> _entries;  // where cars come into the part of the city that has fun
    int _target = 0;
    double _sinceTarget = 0;
    bool _spawns = true, _dirty = true;
};

[[nodiscard]] CarController& getCarController();

}  // namespace vandrel
