#pragma once

#include "atelier/draw/Pen.h"

#include <string>

namespace atelier {

/// Draws one piece of the player's figure as it lies on the figure: a part of the wardrobe ("top_03") on one
/// of its places ("sleeve_left"). The middle of the head is the origin, the feet stand at `figureFeet`. A
/// part without anything on that place draws nothing.
///
/// Everything has the first colour of its list in data/avatar.json; the game turns it into the others.
void drawWardrobePart(Pen& pen, const std::string& part, const std::string& place, double girth);

/// How wide somebody of a physique is.
[[nodiscard]] double girthOf(const std::string& physique);

inline constexpr double figureFeet = 108;

}  // namespace atelier
