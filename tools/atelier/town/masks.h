#pragma once

#include "atelier/bake/Image.h"

#include <vector>

namespace atelier {

/// Pictures that shaders read rather than show: the glow of fun, dirt on neglected houses, clouds over the
/// grey city. Their units are pixels.
[[nodiscard]] std::vector<Picture> cityMasks();

}  // namespace atelier
