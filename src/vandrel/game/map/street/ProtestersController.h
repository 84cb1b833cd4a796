#pragma once

#include "pelk/time/Timer.h"
#include "vandrel/game/map/street/Protesters.h"
#include "vandrel/game/map/street/StreetObjects.h"

#include <memory>
#include <vector>

namespace vandrel {

/// Lets groups of protesters gather on the streets now and then, more of them the higher the player's level.
class ProtestersController {
public:
    ProtestersController();

    ~ProtestersController() { _spawning.stop(); }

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

    [[nodiscard]] const std::vector<std::shared_ptr<Protesters>>& getProtesters() const {
        return _protesters.all();
    }

private:
    StreetObjects<Protesters> _protesters;
    pelk::TimerHandle _spawning;
};

[[nodiscard]] ProtestersController& protestersController();

}  // namespace vandrel
