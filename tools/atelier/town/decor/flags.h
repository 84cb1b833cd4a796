#pragma once

#include "atelier/bake/Puppet.h"

namespace atelier {

/// A pole whose flag is chosen by the animation.
[[nodiscard]] Puppet flagPole();

}  // namespace atelier
