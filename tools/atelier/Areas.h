#pragma once

#include "atelier/bake/Job.h"

#include <vector>

namespace atelier {

/// Everything that the atelier makes, part by part.
[[nodiscard]] const std::vector<Area>& areas();

}  // namespace atelier
