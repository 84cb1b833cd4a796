#pragma once

#include "pelk/base/geometry.h"
#include "pelk/scene/Prop.h"

#include <array>
#include <optional>
#include <string>

namespace pelk {

/// Each particle gets a value of its own, at most `variance` away from the middle.
struct Spread {
    double middle = 0, variance = 0;
};

/// What an effect is made of. Lengths are units of the layer, angles degrees counter-clockwise, times
/// seconds.
struct ParticleRecipe {
    int mostParticles = 0;  // at a time; so many are sent out in one lifespan
    Spread lifespan;
    double duration = 0;  // of the sending; 0 or less: until it is stopped
    std::string texture;
    Blend blend = Blend::normal;

    Vec2 area;  // particles start up to so far from the emitter
    Spread angle, speed;
    Vec2 gravity;
    Spread startSize, finishSize;
    Spread startRotation, finishRotation;
    std::array<Spread, 4> startColor, finishColor;  // red, green, blue, alpha from 0 to 1, not premultiplied
};

/// From a particle designer's XML property list. Nothing when it sends out no particles.
[[nodiscard]] std::optional<ParticleRecipe> readParticleRecipe(const std::string& propertyList);

}  // namespace pelk
