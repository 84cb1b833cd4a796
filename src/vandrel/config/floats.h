#pragma once

#include "quarlo/map/DrawableDescription.h"
#include "vandrel/config/reading/Catalogue.h"
#include "vandrel/config/reading/GameText.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace vandrel {

class TableFolder;

enum class SpecialFloat { mayor };  ///< the mayor's own

/// Everything the game knows about one kind of parade float. The server's configuration changes records in
/// place.
struct FloatRecord {
    std::string id;
    GameText name;
    GameText description;

    int level = 1;                 ///< step within its family, 1 to 3
    int minLevel = 0;              ///< player level that unlocks it
    int price = 0;                 ///< of this step alone, see getFullPrice
    std::optional<int> itemCount;  ///< parades that one bought float joins. Absent: it lasts for ever
    std::vector<std::string> upgrades;
    std::vector<std::string> keys;          ///< kinds of keys that the shop takes, one for each entry
    double buildTime = 0;                   ///< seconds; only the server tells it
    std::vector<std::string> requiredTech;  ///< structures to unlock first; only the server tells them
    std::string category;                   ///< tab of the float shop that sells its family

    double funAmount = 0;
    double funRadius = 0;
    double funCircleScale = 0;
    std::optional<int> length;  ///< in cells. Absent: 2

    std::optional<SpecialFloat> special;
    bool notReward = false;

    quarlo::DrawableDescription look;
};

/// The mayor's float and the families of `floats.json`, three steps each.
[[nodiscard]] Catalogue<FloatRecord> loadFloats(TableFolder& tables);

/// What the shop asks for a float: a later step includes the steps before it.
[[nodiscard]] int getFullPrice(const Catalogue<FloatRecord>& floats, std::string_view id);

/// The float and all that it can be upgraded to: each of them meets a demand for this float.
[[nodiscard]] std::vector<std::string> floatFamily(const Catalogue<FloatRecord>& floats,
                                                   const std::string& id);

}  // namespace vandrel
