#pragma once

#include "atelier/bake/Puppet.h"

namespace atelier {

// Each skin is one kind; the numbers say how small the game draws it, so the pictures are as much larger.
[[nodiscard]] Puppet bushes();
[[nodiscard]] Puppet trees();
[[nodiscard]] Puppet lampPosts();

}  // namespace atelier
