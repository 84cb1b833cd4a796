#pragma once

#include "quarlo/map/Cell.h"
#include "quarlo/map/DrawableDescription.h"

#include <map>
#include <string>
#include <utility>
#include <vector>

namespace vandrel {

class TableFolder;

struct ChatSquareBench {
    quarlo::Cell pos;
    /// The bench plays the first while the square is closed, one of the others when it is open.
    std::vector<std::string> animations;
};

/// What marks a parade's way on the road.
struct DesignIndicators {
    quarlo::DrawableDescription start;  ///< the pin
    /// By the directions to where the way comes from and where it leaves.
    std::map<std::pair<int, int>, quarlo::DrawableDescription> arrows;
};

/// The city's ground and what always stands on it.
struct MapSettings {
    std::string gridTexture;
    std::string roads;           ///< the tile map
    std::vector<int> streets;    ///< tile codes that parades and cars use
    std::vector<int> sidewalks;  ///< tile codes that residents use

    DesignIndicators designIndicators;

    int biggestStructureSize = 0;            ///< cells along a side
    std::vector<std::string> greyBuildings;  ///< structures without fun
    std::vector<std::string> mayorsHouse;

    std::vector<quarlo::Cell> friendWalkSpace;
    quarlo::Cell chatSquareButtonPosition;
    std::vector<ChatSquareBench> chatSquareObjects;
};

[[nodiscard]] MapSettings loadMapSettings(TableFolder& tables);

}  // namespace vandrel
