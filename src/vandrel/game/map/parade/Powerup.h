#pragma once

#include "vandrel/config/powerups.h"
#include "vandrel/game/map/parade/GlowingStreetObject.h"

namespace vandrel {

/// A boost that lies on the road during a parade.
class Powerup : public GlowingStreetObject {
public:
    static constexpr const char* kClassName = "vandrel.game.map.parade.Powerup";
    struct EVENTS {
        /// The powerup, which is still on the map, and the run. Its effect has begun.
        static constexpr const char* CollectedPowerup = "CollectedPowerup";
        /// The last boost of a kind ran out: "speed", "fun" or "anti_slow".
        static constexpr const char* PowerupEnded = "PowerupEnded";
    };

    Powerup(std::shared_ptr<pelk::Layer> layer, std::shared_ptr<pelk::Layer> coloringLayer,
            const PowerupRecord& record);

    [[nodiscard]] const PowerupRecord& record() const { return _record; }
    [[nodiscard]] std::string_view className() const override { return kClassName; }

private:
    const PowerupRecord& _record;
};

}  // namespace vandrel
