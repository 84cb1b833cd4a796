#pragma once

#include "atelier/bake/Image.h"

#include <vector>

namespace atelier {

/// A finished house before the player has opened it: a cloth with dots, held by a ribbon. There is one for
/// each plot and height of houses, named "buildings/presents/present_CELLS_HEIGHT.png".
[[nodiscard]] std::vector<Picture> presentPictures();

/// How high a present is that hides houses of this vertical size, in cells.
[[nodiscard]] double presentHeight(int verticalSize);
void drawPresent(Pen& pen, int cells, double height);

}  // namespace atelier
