#pragma once

#include "vandrel/game/map/peeps/Peep.h"

#include <memory>
#include <vector>

namespace vandrel {

/// Fills the streets with residents, the more homes the more, and sends them from door to door.
class PeepController {
public:
    /// Several times a second, while the city moves.
    void update();
    std::shared_ptr<Peep> spawnPeep(pelk::Vec2 place, Peep::Kind kind, PeepLook look);
    /// Buildings have come, gone or opened.
    void updateVisitableBuildingsList();
    /// For a new city: its predecessor's units are gone already.
    void clear();

private:
    void spawnPeeps();
    void sendOnItsWay(Peep& peep);

    std::vector<std::weak_ptr<Peep>> _peeps;
    std::vector<std::weak_ptr<Structure>> _visitable;
    /// A building's door that leads out to where fun is.
    struct Door {
        VisitedBuilding building;
        quarlo::Cell outside;
    };
    std::vector<Door> _doors;
};

[[nodiscard]] PeepController& peepController();

}  // namespace vandrel
