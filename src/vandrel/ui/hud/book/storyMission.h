#pragma once

#include "vandrel/config/BookMission.h"

#include <cstddef>
#include <optional>
#include <string>
#include <vector>

namespace vandrel {

struct Chapter;

/// What a story of the magazine plays. The first hour's have no parade of their own.
[[nodiscard]] std::optional<BookMission> missionOf(const Chapter* chapter);
/// Grey houses and plots on which it still waits.
[[nodiscard]] std::size_t countMissingHouses(const Chapter* chapter);

/// What a story asks for before it can be played.
struct Need {
    std::string floatId;  ///< empty for houses that have to be upgraded
    int missing = 0;
};
[[nodiscard]] std::vector<Need> needsOf(const Chapter& chapter);

}  // namespace vandrel
