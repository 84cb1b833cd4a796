#pragma once

#include "vandrel/config/Catalogue.h"
#include "vandrel/config/FloatRecord.h"
#include "vandrel/config/ShopTables.h"

namespace vandrel {

class TableFolder;

/// What the market and the float shop sell, and the calendar of gifts.
[[nodiscard]] ShopTables loadShops(TableFolder& tables, const Catalogue<FloatRecord>& floats);

}  // namespace vandrel
