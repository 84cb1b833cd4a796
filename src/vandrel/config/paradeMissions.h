#pragma once

#include "quarlo/map/Cell.h"

#include <optional>
#include <string>
#include <vector>

namespace vandrel {

class TableFolder;

/// A round through the city that reaches some houses; a city's missions come one after the other.
struct ParadeMissionRecord {
    std::string missionFile;  ///< in the folder `parade_missions/`
    std::optional<int> coins;
    std::optional<int> gems;
    std::optional<int> minLevel;

    std::vector<quarlo::Cell> buildings;   ///< any cell of each house
    std::vector<quarlo::Cell> protesters;  ///< groups that stand in the way
};

[[nodiscard]] std::vector<ParadeMissionRecord> loadParadeMissions(TableFolder& tables);

}  // namespace vandrel
