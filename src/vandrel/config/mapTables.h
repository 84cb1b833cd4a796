#pragma once

#include "vandrel/config/AssetTables.h"
#include "vandrel/config/MapOverlays.h"
#include "vandrel/config/MapSettings.h"

namespace vandrel {

class TableFolder;

// The city's ground, what hovers over it, and the files that hold their pictures.
[[nodiscard]] MapSettings loadMapSettings(TableFolder& tables);
[[nodiscard]] MapOverlays loadOverlays(TableFolder& tables);
[[nodiscard]] AssetTables loadAssets(TableFolder& tables);

}  // namespace vandrel
