#pragma once

#include "vandrel/config/Catalogue.h"
#include "vandrel/config/StructureRecord.h"

namespace vandrel {

class TableFolder;

/// All structures of `structures/`. A row that describes a family gives its three levels.
[[nodiscard]] Catalogue<StructureRecord> loadStructures(TableFolder& tables);

}  // namespace vandrel
