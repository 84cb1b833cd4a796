#pragma once

#include "vandrel/game/map/peeps/Peep.h"

#include <memory>
#include <vector>

namespace vandrel {

/// Fills the streets with residents, the more homes the more, and sends them from door to door.
class PeepController {
public:
    static constexpr const char* kClassName = "vandrel.game.map.PeepController";

    /// Several times a second, while the city moves.
    void update();
    /// Until there are as many.
    void spawnPeeps(int target);
    std::shared_ptr<Peep> spawnPeep(pelk::Vec2 place, Peep::Kind kind, PeepLook look);
    /// Buildings have come, gone or opened.
    void updateVisitableBuildingsList();
    /// For a new city: its predecessor's units are gone already.
    void clear();

private:
    /// false when nobody else need try now.
    bool sendOnItsWay(Peep& peep);
    /// Any of those around, those that the map finds first more often.
    [[nodiscard]] static std::shared_ptr<Structure> findBuildingNear(quarlo::Cell cell);

    std::vector<std::weak_ptr<Peep>> _peeps;
    bool _canVisit = false;                     // whether the city has any building for them
    std::vector<quarlo::Cell> _spawnEntrances;  // outside of doors that lead to where fun is
};

[[nodiscard]] PeepController& getPeepController();

}  // namespace vandrel
