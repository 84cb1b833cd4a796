#pragma once

#include "vandrel/config/powerups.h"
#include "vandrel/game/map/street/GlowingStreetObject.h"

namespace vandrel {

class Flotilla;
class Powerup;
/// Its effect has begun.
struct CollectedPowerup {
    static constexpr const char* name = "CollectedPowerup";
    std::shared_ptr<Powerup> powerup;  ///< still on the map
    std::shared_ptr<Flotilla> flotilla;
};

/// A boost that lies on the road during a parade.
class Powerup : public GlowingStreetObject {
public:
    static constexpr const char* kClassName = "vandrel.game.map.parade.Powerup";

    Powerup(std::shared_ptr<pelk::Layer> layer, std::shared_ptr<pelk::Layer> coloringLayer,
            const PowerupRecord& record);

    [[nodiscard]] const PowerupRecord& record() const { return _record; }
    [[nodiscard]] std::string_view className() const override { return kClassName; }

private:
    const PowerupRecord& _record;
};

}  // namespace vandrel
