#pragma once

#include "vandrel/game/map/peeps/Car.h"

#include <array>
#include <memory>
#include <vector>

namespace vandrel {

/// The city's traffic: as many cars as it has homes and streets with fun, and who is where on the road.
class CarController {
public:
    static constexpr const char* kClassName = "vandrel.game.map.CarController";

    CarController();

    /// Twice a second, while the city moves.
    void update(double seconds);
    /// Parades want the streets for themselves. Those that drive stay.
    void setSpawningEnabled(bool enabled) { _spawns = enabled; }
    void removeAllCars();
    /// The fun of some street has changed.
    void setDirty() { _dirty = true; }

    [[nodiscard]] const std::vector<std::shared_ptr<Car>>& getCars() const { return _cars; }
    [[nodiscard]] int getCarTarget() const { return _target; }

    // For the cars. The two directions on the same side of the road share a lane.

    [[nodiscard]] const Car* getCarOnLocation(quarlo::Cell cell, int direction) const;
    void enter(const Car& car);
    /// Only what is its own.
    void leave(const Car& car);

private:
    struct Entry {
        quarlo::Cell cell;
        int direction;
    };

    void updateTarget();
    void findSpawnLocations();
    void spawnCar();
    void removeGone();

    std::vector<std::shared_ptr<Car>> _cars;
    using Lane = std::vector<const Car*>;  // for each cell of the map
    [[nodiscard]] static std::size_t laneOf(int direction) { return direction <= 2 ? 0 : 1; }
    std::array<Lane, 2> _lanes;
    std::vector<Entry> _entries;  // where cars come into the part of the city that has fun
    int _target = 0;
    double _sinceTarget = 0;
    bool _spawns = true;
    bool _dirty = true;
};

[[nodiscard]] CarController& carController();

}  // namespace vandrel
