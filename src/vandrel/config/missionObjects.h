#pragma once

#include "quarlo/map/MapObjectDescription.h"
#include "vandrel/config/reading/HsvShift.h"

#include <vector>

namespace vandrel {

class TableFolder;

/// What lies on one place of the street.
struct MissionObjectDescription : quarlo::DrawableDescription {
    quarlo::Footprint size{1, 1};
};

/// What closes a street; the rotation follows the road: along x, along y, junction.
struct RoadblockDescription : quarlo::MapObjectDescription {
    quarlo::Footprint genericSize;  ///< what must be free where one is placed
    bool noOffset = false;          ///< true: it is drawn without the shift of half a cell
    bool shader = false;            ///< true: each is tinted with its colour
};

/// What the book's missions lay on the streets.
struct MissionObjects {
    MissionObjectDescription star;
    MissionObjectDescription colorKey;
    MissionObjectDescription structureMarker;
    RoadblockDescription roadblock;
    RoadblockDescription colorBlock;
    /// What colour keys and colour blocks are tinted with.
    std::vector<HsvShift> colors;
};

[[nodiscard]] MissionObjects loadMissionObjects(TableFolder& tables);

}  // namespace vandrel
