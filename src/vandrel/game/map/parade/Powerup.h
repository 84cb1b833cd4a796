#pragma once

#include "vandrel/config/misc.h"
#include "vandrel/config/powerups.h"
#include "vandrel/game/map/street/GlowingStreetObject.h"

#include <memory>

namespace vandrel {

class Flotilla;
class PowerupController;
class Powerup;
/// Its effect has begun.
struct CollectedPowerup {
    static constexpr const char* name = "CollectedPowerup";
    std::shared_ptr<Powerup> powerup;  ///< still on the map
    std::shared_ptr<Flotilla> flotilla;
};

/// Share of a building's fun that a fun bomb gives: less far from the middle of the city, `distance` in cells
/// along both axes.
[[nodiscard]] double funBombShare(const MiscSettings& misc, double distance);

/// A boost that lies on the road during a parade.
class Powerup : public GlowingStreetObject, public std::enable_shared_from_this<Powerup> {
public:
    static constexpr const char* kClassName = "vandrel.game.map.parade.Powerup";

    Powerup(std::shared_ptr<pelk::Layer> layer, std::shared_ptr<pelk::Layer> coloringLayer,
            const PowerupRecord& record, PowerupController& controller);

    /// It does its work and is gone.
    void collect(Flotilla& flotilla);

    [[nodiscard]] const PowerupRecord& record() const { return _record; }
    [[nodiscard]] std::string_view className() const override { return kClassName; }

private:
    void apply(Flotilla& flotilla);
    void explode(double radius, Flotilla& flotilla);

    const PowerupRecord& _record;
    PowerupController& _controller;
};

}  // namespace vandrel
