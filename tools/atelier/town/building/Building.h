#pragma once

#include "atelier/bake/Puppet.h"
#include "atelier/town/building/Masonry.h"

#include <string>
#include <vector>

namespace atelier {

inline constexpr int bestLevel = 3;
/// How rich the first level of a family looks.
[[nodiscard]] inline int firstLook(const BuildingRecipe& recipe) { return bestLevel - recipe.levels + 1; }

/// Draws a building around the middle of its footprint. What moves in the game is left out and reported.
std::vector<MovingPart> drawBuilding(Pen& pen, const BuildingRecipe& recipe, int level);

/// The same as one still picture, for sheets.
void drawWholeBuilding(Pen& pen, const BuildingRecipe& recipe, int level);

/// The room that a building of that size may fill.
[[nodiscard]] Rect roomOf(int cells);

/// A family of buildings: the animations level_1_idle, level_2_idle and so on show its levels alive.
[[nodiscard]] Puppet buildingPuppet(const std::string& name, const BuildingRecipe& recipe);

}  // namespace atelier
