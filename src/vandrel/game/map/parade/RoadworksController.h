#pragma once

#include "quarlo/map/Cell.h"

#include <memory>
#include <vector>

namespace vandrel {

class Roadworks;

/// The works on the city's streets, from their first day to their last.
class RoadworksController {
public:
    /// Whether the player's level meets them.
    [[nodiscard]] bool canSpawnRoadworks() const;
    /// false where they can't stand, and below that level.
    bool addRoadworks(const std::shared_ptr<Roadworks>& roadworks, quarlo::Cell cell);
    void removeRoadworks(const std::shared_ptr<Roadworks>& roadworks);
    /// Ends them now for their price, which the player must have. Those that have ended meanwhile cost
    /// nothing.
    void speedUp(const std::shared_ptr<Roadworks>& roadworks);
    /// Every frame; takes away what is done.
    void update(double seconds);
    void clear();

    [[nodiscard]] const std::vector<std::shared_ptr<Roadworks>>& getRoadworks() const { return _roadworks; }

private:
    std::vector<std::shared_ptr<Roadworks>> _roadworks;
};

[[nodiscard]] RoadworksController& roadworksController();

}  // namespace vandrel
