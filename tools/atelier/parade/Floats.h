#pragma once

#include "atelier/bake/Job.h"
#include "atelier/bake/Puppet.h"

#include <map>
#include <string>

namespace atelier {

/// The floats of art/parade/floats.json as puppets, by their files. Each has one big joke on its wagon, which
/// grows with the float's level, and guests who join it.
[[nodiscard]] std::map<std::string, Puppet> floatPuppets(const Art& art);
/// Every family in its levels; the second sheet shows them driving away.
[[nodiscard]] std::vector<Sheet> floatSheets(const Art& art);

}  // namespace atelier
