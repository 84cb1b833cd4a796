#pragma once

#include <nlohmann/json_fwd.hpp>

#include <filesystem>
#include <functional>
#include <string>
#include <vector>

namespace atelier {

/// Runs through the names of one of the contract's sections. An entry with "each" stands for a family: a list
/// fills the {} of its name, an object holds the members' own names with what differs from the family.
void forEachEntry(const nlohmann::json& section,
                  const std::function<void(const std::string& name, const nlohmann::json& entry)>& visit);

/// What the game asks of the bundle by name, and the bundle lacks: one line for each file, animation, skin,
/// slot, attachment or picture. The lists of names are the JSON files of the contract folder.
[[nodiscard]] std::vector<std::string> findMissing(const std::filesystem::path& contract,
                                                   const std::filesystem::path& bundle);

}  // namespace atelier
