#pragma once

#include "pelk/time/Timer.h"
#include "vandrel/game/map/street/Protesters.h"
#include "vandrel/game/map/street/StreetObjects.h"

#include <memory>
#include <optional>
#include <vector>

namespace vandrel {

class ProtestersController;
struct AppearedProtesters {
    static constexpr const char* name = "appearedProtesters";
    ProtestersController& controller;
};

/// Lets groups of protesters gather on the streets now and then, more of them the higher the player's level.
class ProtestersController {
public:
    ProtestersController() { spawnProtestersAfterDelay(); }

    /// From now on a group may come each time that so many seconds have passed, drawn once between the two.
    void spawnProtestersAfterDelay(std::optional<int> least = {}, std::optional<int> most = {});
    void spawnRandomProtesters(int amount);
    /// -1 below the level that meets them.
    [[nodiscard]] int getMaxProtesters() const;
    /// Whether the ground is street; somebody may stand there.
    [[nodiscard]] bool canSpawn(quarlo::Cell cell) const;
    /// nullptr where something stands, and below the level that meets them.
    std::shared_ptr<Protesters> createProtesters(quarlo::Cell cell);
    bool addProtesters(const std::shared_ptr<Protesters>& group, quarlo::Cell cell);
    /// The group, which has left the map; nullptr when it was not there.
    std::shared_ptr<Protesters> removeProtesters(const Protesters& group);
    void clear();

    /// How much ground a group needs.
    [[nodiscard]] quarlo::Footprint getSize() const;
    [[nodiscard]] const std::vector<std::shared_ptr<Protesters>>& getProtesters() const {
        return _protesters.all();
    }

private:
    StreetObjects<Protesters> _protesters;
    pelk::Timer _spawning;
};

[[nodiscard]] ProtestersController& getProtestersController();

}  // namespace vandrel
