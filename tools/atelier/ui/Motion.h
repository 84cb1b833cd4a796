#pragma once

#include "atelier/bake/Skeleton.h"

#include <string>
#include <vector>

namespace atelier {

/// How something moves by itself: shifts and turns from its place, factors of its size and opacity.
struct Motion {
    struct Opacity {
        double time, share;
    };
    std::vector<PairKey> move{}, scale{};
    std::vector<AngleKey> turn{};
    std::vector<Opacity> fade{};
};

/// A motion by its name, some with a distance or a duration: "pop", "slide-down:400", "spin:2". Throws on any
/// other name.
[[nodiscard]] Motion motionNamed(const std::string& preset);

}  // namespace atelier
