#pragma once

#include "vandrel/game/map/parade/Roadworks.h"
#include "vandrel/game/map/parade/StreetObjects.h"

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
    void clear() { _roadworks.clear(); }

    [[nodiscard]] const std::vector<std::shared_ptr<Roadworks>>& getRoadworks() const {
        return _roadworks.all();
    }

private:
    StreetObjects<Roadworks> _roadworks;
};

[[nodiscard]] RoadworksController& roadworksController();

}  // namespace vandrel
