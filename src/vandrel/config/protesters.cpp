#include "vandrel/config/protesters.h"

#include "vandrel/config/reading/TableFolder.h"
#include "vandrel/config/reading/drawableTables.h"

namespace vandrel {

static void readFields(TableRow& row, ProtesterSettings& protesters) {
    row.require({{"level_gate", protesters.levelGate},
                 {"base_protester_amount", protesters.baseProtesterAmount},
                 {"protesters_per_level", protesters.protestersPerLevel},
                 {"spawnDelayMin", protesters.spawnDelayMin},
                 {"spawnDelayMax", protesters.spawnDelayMax},
                 {"minHealth", protesters.minHealth},
                 {"maxHealth", protesters.maxHealth},
                 {"generic_size", protesters.genericSize},
                 {"vertical_size", protesters.verticalSize}});
    readRotations(row, protesters);
}

ProtesterSettings loadProtesters(TableFolder& tables) {
    return tables.readSettings<ProtesterSettings>("protesters.json");
}

}  // namespace vandrel
