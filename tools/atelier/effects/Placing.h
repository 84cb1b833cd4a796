#pragma once

#include "atelier/bake/Image.h"

#include <vector>

namespace atelier {

/// The stage for something that is being placed, named "particles/placing/NAME.png".
[[nodiscard]] std::vector<Picture> placingPictures();

}  // namespace atelier
