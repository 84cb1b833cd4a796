#pragma once

#include "atelier/people/Brush.h"

namespace atelier::people {

/// The edge of the hair over the face, from the right temple to the left one.
using Fringe = std::vector<Spot>;
extern const Fringe sideFringe, straightFringe, highFringe, partedFringe, spikyFringe, curlyFringe,
    blockFringe, roundFringe;

/// Hair from the left temple over the head to the right one, then back along the fringe.
[[nodiscard]] Shape hairCap(const Fringe& fringe, const std::vector<Spot>& over);
/// Close to the head all around.
[[nodiscard]] Shape skullCap(const Fringe& fringe, double grow = 0);
/// Draws only what a hat leaves to see.
void belowHat(Brush& brush, const Brush::Drawing& draw);

}  // namespace atelier::people
