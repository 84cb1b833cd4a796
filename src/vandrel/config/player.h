#pragma once

#include <map>
#include <string>
#include <vector>

namespace vandrel {

class TableFolder;

/// What a new player has, and what each level brings. The lists begin with level or builder 1.
struct PlayerSettings {
    double startCoins = 0;
    double startPremium = 0;
    double maxBuilders = 0;
    std::vector<double> buildersPrice;       ///< gems for the builder of that number
    std::vector<double> buildersByLevel;     ///< builders that a level allows
    std::vector<double> extraFloatsByLevel;  ///< float slots that a level gives
    /// What a resident wears whose avatar lacks a part.
    std::map<std::string, std::string> defaultPeepConfig;
};

[[nodiscard]] PlayerSettings loadPlayer(TableFolder& tables);

}  // namespace vandrel
