#include "vandrel/config/movingProtesters.h"

#include "vandrel/config/reading/TableFolder.h"
#include "vandrel/config/reading/drawableTables.h"

namespace vandrel {

static void readFields(TableRow& row, MovingProtesterSettings& protesters) {
    row.require("speed", protesters.speed);
    readFields(row, protesters.look);
}

MovingProtesterSettings loadMovingProtesters(TableFolder& tables) {
    return tables.readSettings<MovingProtesterSettings>("moving_protesters.json");
}

}  // namespace vandrel
