#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace atelier {

/// What the game asks of the bundle by name, and the bundle lacks: one line for each file, animation, skin,
/// slot, attachment or picture. The lists of names are the JSON files of the contract folder.
[[nodiscard]] std::vector<std::string> findMissing(const std::filesystem::path& contract,
                                                   const std::filesystem::path& bundle);

}  // namespace atelier
