#pragma once

#include "quarlo/map/MapObjectDescription.h"
#include "vandrel/config/reading/Catalogue.h"
#include "vandrel/config/reading/GameText.h"

#include <optional>
#include <string>
#include <variant>

namespace vandrel {

class TableFolder;

struct SpeedBoost {
    double amount = 1;    ///< factor on the parade's speed
    double duration = 0;  ///< seconds
};
struct FunBoost {
    double amount = 1;    ///< factor on the floats' fun, 0 silences them
    double duration = 0;  ///< seconds
};
struct AntiSlow {
    double duration = 0;  ///< seconds without harm from protesters
};
struct ExtraTime {
    double seconds = 0;
};
struct FunBomb {
    double radius = 0;  ///< cells
};
/// A pickup pays one of these; the other two are 0.
struct FreeResources {
    int coins = 0;
    int stamina = 0;
    int premium = 0;
};

/// A pickup that lies on the street during a parade.
struct PowerupRecord : quarlo::MapObjectDescription {
    std::string id;
    std::string color;  ///< skin of the row that tells of it
    std::string icon;
    GameText text;
    std::variant<SpeedBoost, FunBoost, AntiSlow, ExtraTime, FunBomb, FreeResources> effect;
    std::optional<double> displayDuration;  ///< seconds its row stays. Absent: as long as the effect
    std::optional<std::string> particles;   ///< effect played in place of the flying icon
};

[[nodiscard]] Catalogue<PowerupRecord> loadPowerups(TableFolder& tables);

}  // namespace vandrel
