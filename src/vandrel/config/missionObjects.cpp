#include "vandrel/config/missionObjects.h"

#include "vandrel/config/reading/TableFolder.h"
#include "vandrel/config/reading/drawableTables.h"

namespace vandrel {

static void readFields(TableRow& row, MissionObjectDescription& object) {
    readFields(row, static_cast<quarlo::DrawableDescription&>(object));
    // Without layers the row is its only layer, whose size is that of a picture.
    if (row.has("layers")) row.read("size", object.size);
}

static void readFields(TableRow& row, RoadblockDescription& block) {
    row.read({{"generic_size", block.genericSize}, {"no_offset", block.noOffset}, {"shader", block.shader}});
    readRotations(row, block);
}

static void readFields(TableRow& row, MissionObjects& objects) {
    row.require({{"star", objects.star},
                 {"color_key", objects.colorKey},
                 {"parade_structure_marker", objects.structureMarker},
                 {"roadblock", objects.roadblock},
                 {"color_block", objects.colorBlock},
                 {"color_block_colors", objects.colors}});
}

MissionObjects loadMissionObjects(TableFolder& tables) {
    return tables.readSettings<MissionObjects>("mission_objects.json");
}

}  // namespace vandrel
