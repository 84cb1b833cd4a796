#pragma once

#include "atelier/bake/Job.h"

namespace atelier {

/// The people on the pavements: bodies, clothes, hair and hats as layers that the game combines and dyes.
void bakeResidents(BundleWriter& bundle, const Art& art);
void drawResidentsSheet(Pen& pen);

}  // namespace atelier
