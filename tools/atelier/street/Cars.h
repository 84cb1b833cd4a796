#pragma once

#include "atelier/bake/Job.h"

namespace atelier {

/// The traffic: bodies and wheels apart, so that the game can combine and repaint them.
void bakeCars(BundleWriter& bundle, const Art& art);
void drawCarsSheet(Pen& pen, const Art& art);

}  // namespace atelier
