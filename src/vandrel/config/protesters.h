#pragma once

#include "quarlo/map/MapObjectDescription.h"

namespace vandrel {

class TableFolder;

/// Groups that stand on a street and slow the parade down.
struct ProtesterSettings : quarlo::MapObjectDescription {
    quarlo::Footprint genericSize;  ///< what must be street where a group appears
    int minHealth = 0, maxHealth = 0;
    int levelGate = 0;  ///< lowest player level that meets them
    int baseProtesterAmount = 0;
    double protestersPerLevel = 0;
    int spawnDelayMin = 0, spawnDelayMax = 0;  ///< seconds
};

[[nodiscard]] ProtesterSettings loadProtesters(TableFolder& tables);

}  // namespace vandrel
