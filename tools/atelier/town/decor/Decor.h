#pragma once

#include "atelier/bake/Puppet.h"

#include <nlohmann/json_fwd.hpp>

#include <string>

namespace atelier {

/// The small things between the houses. The recipe's "kind" says which one; stands also take colours and
/// goods. Throws when there is no such kind.
[[nodiscard]] Puppet decorPuppet(const std::string& name, const nlohmann::json& recipe);

}  // namespace atelier
