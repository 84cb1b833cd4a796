#include "vandrel/config/keys.h"

#include "vandrel/config/reading/TableFolder.h"
#include "vandrel/config/reading/drawableTables.h"

namespace vandrel {

static void readFields(TableRow& row, KeyRecord& record) {
    row.require("texture", record.texture);
    record.variations = pictureOnStreet(record.texture, {149, 131});
}

Catalogue<KeyRecord> loadKeys(TableFolder& tables) { return tables.readCatalogue<KeyRecord>("keys.json"); }

}  // namespace vandrel
