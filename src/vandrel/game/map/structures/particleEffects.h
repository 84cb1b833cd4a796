#pragma once

#include "pelk/base/geometry.h"

#include <optional>
#include <string>

namespace quarlo {
struct DrawableDescription;
}

namespace vandrel {

class Structure;

struct EffectPlace {
    double above = 10000;  ///< the structure's priority
    pelk::Vec2 offset{};
    std::optional<double> angle{};  ///< in which the particles fly, in degrees
};
/// Plays one of the tables' particle effects on a structure, until it has burnt out.
void playEffect(const char* name, Structure& structure, const EffectPlace& place = {});

/// Plays one on a place of the map, for effects whose cause may be gone already.
void playEffect(const std::string& name, pelk::Vec2 place, double priority);

/// Dust flies away from the structure's ground on every side.
void playDustRing(Structure& structure);

/// For effects that go on; nullptr when the tables don't have it, which the log tells.
[[nodiscard]] const quarlo::DrawableDescription* findEffect(const std::string& name);

}  // namespace vandrel
