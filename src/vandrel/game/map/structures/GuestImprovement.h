#pragma once

#include "vandrel/game/map/structures/Improvement.h"

namespace vandrel {

/// A decoration in a friend's city.
class GuestImprovement : public Improvement {
public:
    static constexpr const char* kClassName = "vandrel.game.map.structures.GuestImprovement";

    using Improvement::Improvement;

    [[nodiscard]] std::string_view className() const override { return kClassName; }
};

}  // namespace vandrel
