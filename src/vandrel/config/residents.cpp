#include "vandrel/config/residents.h"

#include "vandrel/config/reading/TableFolder.h"
#include "vandrel/config/reading/drawableTables.h"

namespace vandrel {

static void readFields(TableRow& row, ResidentTables& residents) {
    readFields(row, residents.look);
    row.require({{"speed", residents.speed},
                 {"part_order", residents.partOrder},
                 {"shaders", residents.shaders},
                 {"parts", residents.parts},
                 {"colors", residents.colors},
                 {"part_map", residents.partMap}});
    row.read({{"legacy_part_name_map", residents.legacyPartNameMap},
              {"part_color_offset", residents.partColorOffset}});
}

ResidentTables loadResidents(TableFolder& tables) {
    return tables.readSettings<ResidentTables>("residents.json");
}

}  // namespace vandrel
