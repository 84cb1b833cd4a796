#pragma once

#include "atelier/bake/Job.h"

namespace atelier::people {

/// Twenty figures in different clothes, large and as small as in a street.
[[nodiscard]] Sheet figureSheet();
/// A hundred figures dressed by chance, at the size of the player's portrait and at 60 pixels.
[[nodiscard]] Sheet crowdSheet();
/// Everybody who has a name, in every mood and at every size.
[[nodiscard]] Sheet castSheet();

}  // namespace atelier::people
