#pragma once

#include "atelier/people/cast.h"

#include <optional>
#include <string>

namespace atelier::people {

/// Head and shoulders in a disc, before rays in the colour that suits them.
void drawPortrait(Pen& pen, Point middle, double radius, const Actor& actor);

/// Somebody whom recipes call by first name: "mayor", "nell", "flora", "juniper", "kofi", "mabel", "otto".
[[nodiscard]] std::optional<Actor> castMember(const std::string& name);

}  // namespace atelier::people
