#include "vandrel/config/roadworks.h"

#include "vandrel/config/reading/TableFolder.h"
#include "vandrel/config/reading/drawableTables.h"

namespace vandrel {

static void readFields(TableRow& row, quarlo::MapObjectDescription& object) {
    row.read("vertical_size", object.verticalSize);
    readRotations(row, object);
}

static void readFields(TableRow& row, RoadworksSettings& roadworks) {
    row.require({{"level_gate", roadworks.levelGate},
                 {"max_roadworks", roadworks.maxRoadworks},
                 {"roadwork_chance", roadworks.roadworkChance},
                 {"min_appear_time", roadworks.minAppearTime},
                 {"player_level_multiplier", roadworks.playerLevelMultiplier},
                 {"building_level_multiplier", roadworks.buildingLevelMultiplier},
                 {"removal_cost", roadworks.removalCost},
                 {"removal_cost_player_level_multiplier", roadworks.removalCostPlayerLevelMultiplier},
                 {"animations", roadworks.animations},
                 {"rig", roadworks.rig}});
}

RoadworksSettings loadRoadworks(TableFolder& tables) {
    return tables.readSettings<RoadworksSettings>("roadworks.json");
}

}  // namespace vandrel
