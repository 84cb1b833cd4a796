#pragma once

#include "atelier/bake/Puppet.h"

#include <string>
#include <vector>

namespace atelier {

/// What a rich town puts on a pedestal: one of the giant things that stand on roofs, in other colours.
struct MonumentRecipe {
    std::string landmark;
    Colour first, second;
};
/// One skin for each, from `monument_1` on.
[[nodiscard]] Puppet monuments(const std::vector<MonumentRecipe>& recipes);

}  // namespace atelier
