#pragma once

#include "atelier/people/Character.h"

namespace atelier::people {

/// Eyes, cheeks, brows and mouth on a head, around its middle.
void drawFace(Brush& brush, const Character& who, const Face& face);

}  // namespace atelier::people
