#pragma once

#include "atelier/bake/Puppet.h"

#include <string>

namespace atelier {

/// A street stall: a small counter under a round canopy, its goods twice life size on top.
struct StandRecipe {
    Colour counter, canopy;
    std::string goods;
};
/// Throws when nobody sells such goods.
[[nodiscard]] Puppet stand(const std::string& name, const StandRecipe& recipe);

[[nodiscard]] Puppet photoBooth();

}  // namespace atelier
