#pragma once

#include "atelier/bake/Job.h"

namespace atelier {

/// The city that a new mayor finds, with everything that stands in it, before the game greys what has no fun.
[[nodiscard]] Sheet startCitySheet(const Art& art);

}  // namespace atelier
