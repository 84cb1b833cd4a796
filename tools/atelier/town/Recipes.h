#pragma once

#include "atelier/bake/Job.h"
#include "atelier/bake/Puppet.h"

#include <nlohmann/json_fwd.hpp>

#include <filesystem>
#include <map>
#include <vector>

namespace atelier {

/// One file of recipes for each atlas: what stands in it, by the name of its skeleton file.
[[nodiscard]] std::vector<std::filesystem::path> townRecipes(const Art& art);
/// Names the culprit when it throws.
[[nodiscard]] std::map<std::string, Puppet> townPuppets(const nlohmann::json& recipes);

}  // namespace atelier
