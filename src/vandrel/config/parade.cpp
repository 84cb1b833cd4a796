#include "vandrel/config/parade.h"

#include "vandrel/config/reading/TableFolder.h"

namespace vandrel {

static void readFields(TableRow& row, ParadeSettings& parade) {
    row.require({{"fun_coin_multiplier", parade.funCoinMultiplier},
                 {"refresh_time", parade.refreshTime},
                 {"road_length", parade.roadLength},
                 {"ftue_construction_time", parade.ftueConstructionTime},
                 {"damage_multiplier", parade.damageMultiplier},
                 {"minimum_roads", parade.minimumRoads},
                 {"road_multiplier", parade.roadMultiplier},
                 {"road_minimum_limit", parade.roadMinimumLimit}});
}

ParadeSettings loadParade(TableFolder& tables) { return tables.readSettings<ParadeSettings>("parade.json"); }

}  // namespace vandrel
