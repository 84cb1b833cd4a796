#pragma once

#include "atelier/bake/Puppet.h"

#include <map>
#include <string>

namespace atelier {

/// Building work, by its files: scaffolding with a printed cloth and builders for plots of one to four cells,
/// and the crane, which stands on the roof of whatever is being rebuilt.
[[nodiscard]] std::map<std::string, Puppet> sitePuppets();

}  // namespace atelier
