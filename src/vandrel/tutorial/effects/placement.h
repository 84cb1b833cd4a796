#pragma once

#include "vandrel/tutorial/effects/StepEffect.h"

#include <optional>
#include <string>

namespace vandrel {

class TableRow;

struct GhostStructure {
    std::string structure;
    quarlo::Cell cell;
};

/// What the player is to place, and where.
struct PlacementSettings {
    std::optional<GhostStructure> ghost;  ///< the only place that is allowed
    std::optional<quarlo::Cell> start;    ///< where the placement begins
};
void readFields(TableRow& row, PlacementSettings& settings);

[[nodiscard]] StepEffectPointer placeGhost(const PlacementSettings& settings);

}  // namespace vandrel
