#pragma once

#include "quarlo/map/MapObjectDescription.h"

#include <string>
#include <vector>

namespace vandrel {

class TableFolder;

/// Works that close a street after an upgrade. The server may change the numbers.
struct RoadworksSettings {
    double levelGate = 0;  ///< lowest player level that meets them
    double maxRoadworks = 0;
    double roadworkChance = 0;
    double minAppearTime = 0;            ///< seconds
    double playerLevelMultiplier = 0;    ///< seconds for each level of the player
    double buildingLevelMultiplier = 0;  ///< seconds for each level of the upgraded building
    double removalCost = 0;              ///< coins
    double removalCostPlayerLevelMultiplier = 0;
    std::vector<std::string> animations;  ///< one is drawn for each site
    quarlo::MapObjectDescription rig;
};

[[nodiscard]] RoadworksSettings loadRoadworks(TableFolder& tables);

}  // namespace vandrel
