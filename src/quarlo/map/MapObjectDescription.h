#pragma once

#include "quarlo/map/Cell.h"
#include "quarlo/map/DrawableDescription.h"

#include <optional>
#include <vector>

namespace quarlo {

/// One way an object can stand on the map.
struct MapObjectRotation {
    Footprint size;
    /// What the object writes into the placement grid: a tile code for each cell, x downwards first, then y
    /// upwards. Empty: it asks for free cells only.
    std::vector<int> cells;
    DrawableDescription look;
};

/// What stands on the map and covers cells.
struct MapObjectDescription {
    /// Each look has its own rotations; most objects have one look.
    std::vector<std::vector<MapObjectRotation>> variations;
    /// Height in cells. Absent: 5.
    std::optional<int> verticalSize;

    /// The ground it covers unless it is turned or looks different.
    [[nodiscard]] Footprint usualSize() const {
        return variations.empty() || variations.front().empty() ? Footprint{}
                                                                : variations.front().front().size;
    }
};

}  // namespace quarlo
