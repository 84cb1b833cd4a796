#pragma once

#include "vandrel/game/base/ObjectList.h"
#include "vandrel/game/map/MapUnit.h"

#include <memory>
#include <vector>

namespace vandrel {

/// Whatever moves over the map: people, cars, floats. They are updated every frame.
class MapUnits {
public:
    void addUnit(const std::shared_ptr<MapUnit>& unit) { _units.add(unit); }
    void removeUnit(const MapUnit& unit) { _units.remove(unit); }
    [[nodiscard]] const std::vector<std::shared_ptr<MapUnit>>& getUnits() const { return _units.list(); }
    void updateUnits(double seconds) const { _units.update(seconds); }
    /// Units stand still while a full-screen picture covers the city.
    void stopUnits() const {
        _units.forEach([](const auto& unit) { unit->stopMovement(); });
    }
    void resumeUnits() const {
        _units.forEach([](const auto& unit) { unit->resumeMovement(); });
    }
    /// Takes them all off the map for good, before another city comes.
    void clearUnits() { _units.destroyAll(); }

private:
    ObjectList<MapUnit> _units;
};

[[nodiscard]] MapUnits& mapUnits();

}  // namespace vandrel
