#pragma once

#include "vandrel/config/CarTables.h"
#include "vandrel/config/DesignerTables.h"
#include "vandrel/config/ResidentTables.h"
#include "vandrel/config/SocialTables.h"

namespace vandrel {

class TableFolder;

// How people look, what they drive and what they say.
[[nodiscard]] ResidentTables loadResidents(TableFolder& tables);
[[nodiscard]] CarTables loadCars(TableFolder& tables);
[[nodiscard]] DesignerTables loadDesigner(TableFolder& tables);
[[nodiscard]] SocialTables loadSocialTables(TableFolder& tables);

}  // namespace vandrel
