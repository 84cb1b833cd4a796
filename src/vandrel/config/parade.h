#pragma once

namespace vandrel {

class TableFolder;

/// Numbers of the parade that do not belong to a single float.
struct ParadeSettings {
    double funCoinMultiplier = 0;     ///< coins for each point of fun that a building gains
    double refreshTime = 0;           ///< seconds until a point of stamina is back
    double roadLength = 0;            ///< metres in a cell
    double ftueConstructionTime = 0;  ///< seconds that a float takes during the tutorial
    double damageMultiplier = 0;      ///< harm that each walker of a people float does to protesters

    // How long a planned route may be, in cells.
    double minimumRoads = 0;
    double roadMultiplier = 0;  ///< more for each player level
    double roadMinimumLimit = 0;
};

[[nodiscard]] ParadeSettings loadParade(TableFolder& tables);

}  // namespace vandrel
