#pragma once

#include "quarlo/map/MapObjectDescription.h"

#include <string>
#include <vector>

namespace vandrel {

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

/// Groups that stand on a street and slow the parade down.
struct ProtesterSettings : quarlo::MapObjectDescription {
    quarlo::Footprint genericSize;  ///< what must be street where a group appears
    int minHealth = 0, maxHealth = 0;
    int levelGate = 0;  ///< lowest player level that meets them
    int baseProtesterAmount = 0;
    double protestersPerLevel = 0;
    int spawnDelayMin = 0, spawnDelayMax = 0;  ///< seconds
};

/// Groups of the book's missions that walk about and take floats away.
struct MovingProtesterSettings {
    double speed = 0;  ///< cells in a second
    quarlo::DrawableDescription look;
};

}  // namespace vandrel
