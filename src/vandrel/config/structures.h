#pragma once

#include "pelk/base/geometry.h"
#include "quarlo/map/MapObjectDescription.h"
#include "vandrel/config/reading/Catalogue.h"
#include "vandrel/config/reading/GameText.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace vandrel {

class TableFolder;

/// Where residents walk into and out of a building.
struct Entrance {
    quarlo::Cell cell;  ///< the door's cell, from the building's anchor
    quarlo::Cell dir;   ///< from the door's cell to the cell outside
    pelk::Vec2 offset;  ///< shift of the door in cell diagonals
};

/// Palette numbers that a structure can be painted with.
struct ColorVariants {
    std::vector<int> saturation;
    std::vector<int> lightness;
};

/// A fact in the building's popup, with a button that opens a page.
struct InfoText {
    std::string link;
    std::vector<GameText> texts;
};

enum class StructureType { building, venue, improvement, banner, foundation, billboard, structure, plot };
/// As the tables and the server write it.
[[nodiscard]] const char* nameOf(StructureType type);
[[nodiscard]] const std::vector<StructureType>& structureTypes();
[[nodiscard]] std::optional<StructureType> structureTypeOf(std::string_view name);

/// Everything the game knows about one kind of structure. The server's configuration changes records in
/// place.
struct StructureRecord : quarlo::MapObjectDescription {
    std::string id;
    StructureType type = StructureType::structure;
    GameText name;
    GameText description;

    int price = 0;
    int minLevel = 0;          ///< player level that unlocks it; 9999 never comes
    std::optional<int> level;  ///< 0 for grey shells and foundations. Absent: 1
    double buildTime = 0;      ///< seconds; only the server tells it
    double roadworksTime = 0;  ///< seconds added to roadworks after its upgrade
    std::vector<std::string> upgrades;
    /// The same level of the building's other looks: they are unlocked together.
    std::vector<std::string> tech;

    double funStart = 1;
    double funCapacity = 1;
    double funCircleScale = 0;  ///< radius in cells of the fun area around it
    double funRadius = 0;       ///< reach of an improvement, in cells
    double funImprovement = 0;  ///< raises the least fun of the buildings it reaches
    /// Factor on the parade fun of the buildings it reaches. Absent: 1
    std::optional<double> flotillaImprovementBonus;

    double coinsPerMinute = 0;
    double maxCoins = 0;
    double influenceRadius = 0;
    double influencePower = 0;  ///< factor on the coins of the venues it reaches

    std::optional<ColorVariants> colors;
    std::vector<Entrance> entrances;
    std::optional<InfoText> infotext;

    bool canCollect = true;
    bool ignoreVisualDecay = false;
    bool autoRotate = false;
    bool stand = false;
    bool notSelectable = false;
    bool notForSale = false;
};

/// All structures of `structures/`. A row that describes a family gives its three levels.
[[nodiscard]] Catalogue<StructureRecord> loadStructures(TableFolder& tables);

}  // namespace vandrel
