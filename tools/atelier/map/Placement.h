#pragma once

#include "atelier/bake/Image.h"

#include <vector>

namespace atelier {

/// What the game lays on the ground while a building is being placed: a grid in the colours of what may stand
/// where, and arrows around the building.
[[nodiscard]] std::vector<Picture> placementPictures();

}  // namespace atelier
