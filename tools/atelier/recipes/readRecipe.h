#pragma once

#include <nlohmann/json.hpp>

#include <filesystem>

namespace atelier {

/// A recipe, or one of the game's tables. Throws with the file and what is wrong there: a missing comma, or a
/// name that stands twice, where the first would be lost.
[[nodiscard]] nlohmann::json readRecipe(const std::filesystem::path& file);

}  // namespace atelier
