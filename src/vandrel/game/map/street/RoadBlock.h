#pragma once

#include "vandrel/game/map/street/GlowingStreetObject.h"

namespace vandrel {

/// Closes a street during a run.
class RoadBlock : public GlowingStreetObject {
public:
    static constexpr const char* kClassName = "vandrel.game.map.RoadBlock";
    /// By the way that the street runs.
    enum class Rotation { alongX = 1, alongY = 2, junction = 3 };

    RoadBlock(std::shared_ptr<pelk::Layer> layer, std::shared_ptr<pelk::Layer> coloringLayer,
              Rotation rotation);

    [[nodiscard]] std::string_view className() const override { return kClassName; }
};

}  // namespace vandrel
