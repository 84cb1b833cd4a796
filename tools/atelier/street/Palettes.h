#pragma once

#include "atelier/bake/Job.h"

namespace atelier {

/// The colour maps with which the game repaints buildings and cars, by the rows of art/palettes.json.
void bakePalettes(BundleWriter& bundle, const Art& art);
void drawPalettesSheet(Pen& pen, const Art& art);

}  // namespace atelier
