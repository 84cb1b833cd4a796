#pragma once

#include "atelier/draw/Geometry.h"

namespace atelier {

// The city is seen at a slant from above. Places are given in cells: x runs to the lower right, y to the
// upper right, z up. The drawing's own units are those of the game's world, with y pointing down.
inline constexpr double cellWidth = 184, cellHeight = 124;  // the diamond of one cell
inline constexpr double heightOfOne = 90;                   // one cell straight up

constexpr Point project(double x, double y, double z = 0) {
    return {(x + y) * cellWidth / 2, (x - y) * cellHeight / 2 - z * heightOfOne};
}

/// The two walls one sees: left ones face the lower left and run along x, right ones the lower right, along
/// y.
enum class Side { left, right };
inline constexpr Side bothSides[] = {Side::left, Side::right};

}  // namespace atelier
