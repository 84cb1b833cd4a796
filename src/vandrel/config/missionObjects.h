#pragma once

#include "quarlo/map/MapObjectDescription.h"
#include "vandrel/config/reading/HsvShift.h"

#include <vector>

namespace vandrel {

class TableFolder;

/// What closes a street; the rotation follows the road: along x, along y, junction.
struct RoadblockDescription : quarlo::MapObjectDescription {
    quarlo::Footprint genericSize;  ///< what must be free where one is placed
    bool noOffset = false;          ///< true: it is drawn without the shift of half a cell
};

/// What the book's missions lay on the streets.
struct MissionObjects {
    quarlo::DrawableDescription star;
    quarlo::DrawableDescription colorKey;
    quarlo::DrawableDescription structureMarker;
    RoadblockDescription roadblock;
    RoadblockDescription colorBlock;
    /// What colour keys and colour blocks are tinted with.
    std::vector<HsvShift> colors;
};

[[nodiscard]] MissionObjects loadMissionObjects(TableFolder& tables);

}  // namespace vandrel
