#pragma once

#include "atelier/bake/Image.h"

#include <vector>

namespace atelier {

/// What flies when a present is opened: scraps of its cloth and ribbon, rays, the rim of the colour that runs
/// over the street, and the neighbours who cheer. They are named "particles/opening/NAME.png".
[[nodiscard]] std::vector<Picture> celebrationPictures();

}  // namespace atelier
