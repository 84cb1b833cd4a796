#pragma once

#include "atelier/bake/Job.h"
#include "atelier/bake/Puppet.h"

namespace atelier {

/// A building site that closes a street, in three looks; by art/parade/roadworks.json.
[[nodiscard]] Puppet roadworksPuppet(const Art& art);
void drawRoadworksSheet(Pen& pen, const Art& art);

}  // namespace atelier
