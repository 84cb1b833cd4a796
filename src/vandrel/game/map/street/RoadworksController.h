#pragma once

#include "vandrel/game/map/street/Roadworks.h"
#include "vandrel/game/map/street/StreetObjects.h"

#include <memory>
#include <vector>

namespace vandrel {

class RoadworksController;
struct AppearedRoadworks {
    static constexpr const char* name = "appearedRoadworks";
    RoadworksController& controller;
};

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
    void removeRoadworks(const Roadworks& roadworks) { _roadworks.remove(roadworks); }
    /// Every frame; takes away what is done.
    void update(double seconds);
    void clear() { _roadworks.clear(); }

    /// Where new ones are drawn, and how much ground they need.
    [[nodiscard]] const std::shared_ptr<pelk::Layer>& getLayer() const;
    [[nodiscard]] quarlo::Footprint getSize() const;
    [[nodiscard]] const std::vector<std::shared_ptr<Roadworks>>& getRoadworks() const {
        return _roadworks.all();
    }

private:
    StreetObjects<Roadworks> _roadworks;
};

[[nodiscard]] RoadworksController& getRoadworksController();

}  // namespace vandrel
