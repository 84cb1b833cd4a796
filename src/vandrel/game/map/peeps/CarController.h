#pragma once

#include "vandrel/game/map/peeps/Car.h"

#include <memory>
#include <optional>
#include <vector>

namespace vandrel {

/// The city's traffic: as many cars as it has homes and streets with fun.
class CarController {
public:
    static constexpr const char* kClassName = "vandrel.game.map.peeps.CarController";

    /// Twice a second, while the city moves.
    void update(double seconds);
    /// Parades want the streets for themselves. Those that drive stay.
    void setSpawningEnabled(bool enabled) { _spawns = enabled; }
    void removeAllCars();

    [[nodiscard]] const std::vector<std::shared_ptr<Car>>& getCars() const { return _cars; }
    [[nodiscard]] int getCarTarget() const { return _target; }
    /// Whether somebody would step in front of a car that has waited for long.
    [[nodiscard]] bool isClaimed(const Way& way) const;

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
    /// Those that have left: they come back instead of new ones, which costs no memory.
    std::vector<std::shared_ptr<Car>> _parked;
    std::vector<Entry> _entries;          // where cars come into the part of the city that has fun
    std::optional<int> _entriesRevision;  // of the fun on the streets
    int _target = 0;
    double _sinceTarget = 0;
    bool _spawns = true;
};

[[nodiscard]] CarController& carController();

}  // namespace vandrel
