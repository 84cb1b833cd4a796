#include "vandrel/config/player.h"

#include "vandrel/config/reading/TableFolder.h"

namespace vandrel {

static void readFields(TableRow& row, PlayerSettings& player) {
    row.require({{"startcoins", player.startCoins},
                 {"startpremium", player.startPremium},
                 {"maxbuilders", player.maxBuilders},
                 {"buildersPrice", player.buildersPrice},
                 {"buildersByLevel", player.buildersByLevel},
                 {"extraFloatsByLevel", player.extraFloatsByLevel},
                 {"default_peep_config", player.defaultPeepConfig}});
}

PlayerSettings loadPlayer(TableFolder& tables) { return tables.readSettings<PlayerSettings>("player.json"); }

}  // namespace vandrel
