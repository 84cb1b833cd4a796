#pragma once

#include "vandrel/game/map/street/Roadworks.h"
#include "vandrel/game/map/street/StreetObjects.h"

#include <memory>
#include <vector>

namespace vandrel {

/// The works on the city's streets, from their first day to their last.
class RoadworksController {
public:
    /// Whether the player's level meets them.
    [[nodiscard]] bool canSpawnRoadworks() const;
    /// false where they can't stand, and below that level.
    bool addRoadworks(const std::shared_ptr<Roadworks>& roadworks, quarlo::Cell cell);
    /// Ends them now for their price, which the player must have. Those that have ended meanwhile cost
    /// nothing.
    void speedUp(const std::shared_ptr<Roadworks>& roadworks);
    /// Every frame; takes away what is done.
    void update(double seconds);
    void clear();

    /// While a story is played the streets are free of them.
    void leaveStreets();
    void comeBack();

    /// For the save: also those that have left.
    [[nodiscard]] pelk::Json save() const;

    [[nodiscard]] const std::vector<std::shared_ptr<Roadworks>>& getRoadworks() const {
        return _roadworks.all();
    }

private:
    StreetObjects<Roadworks> _roadworks;
    pelk::Json _away = pelk::Json::array();  ///< records of those that have left for a story
};

[[nodiscard]] RoadworksController& roadworksController();

}  // namespace vandrel
