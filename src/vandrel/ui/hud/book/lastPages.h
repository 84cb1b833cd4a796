#pragma once

#include "quarlo/ui/elements/Rig.h"

#include <cstddef>
#include <memory>
#include <vector>

namespace vandrel {

// When all stories are told, the magazine has two more pages: they tell what the town still has in store.

/// Whether this is the number behind the last story.
[[nodiscard]] bool isBehindTheStories(int chapter);
[[nodiscard]] std::shared_ptr<quarlo::Rig> makeLastLeftPage();
[[nodiscard]] std::shared_ptr<quarlo::Rig> makeLastRightPage();

/// Missions in the streets of the town that the player has not finished yet.
[[nodiscard]] std::ptrdiff_t countRoundsLeft();
struct MissingStars {
    std::ptrdiff_t count = 0;
    std::vector<int> stories;  ///< that have them
};
[[nodiscard]] MissingStars findMissingStars();

}  // namespace vandrel
