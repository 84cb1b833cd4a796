#pragma once

#include "atelier/bake/Job.h"
#include "atelier/bake/Puppet.h"

#include <map>
#include <string>

namespace atelier {

/// What stands in a parade's way: barriers, coloured gates and people who don't like parades, by their files.
[[nodiscard]] std::map<std::string, Puppet> streetObjects(const Art& art);
void drawStreetObjectsSheet(Pen& pen, const Art& art);

}  // namespace atelier
