#pragma once

#include "atelier/bake/Image.h"

#include <vector>

namespace atelier {

/// What the game lays over its map: the placement grid, arrows around a building, glows, clouds and dirt.
/// Each is a file of its own, because it is repeated or combined with other pictures.
[[nodiscard]] std::vector<Picture> mapOverlays();

}  // namespace atelier
