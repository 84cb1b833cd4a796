#pragma once

#include "vandrel/config/MiscSettings.h"
#include "vandrel/config/ParadeSettings.h"
#include "vandrel/config/PlayerSettings.h"
#include "vandrel/config/ReportTables.h"
#include "vandrel/config/ServiceSettings.h"

namespace vandrel {

class TableFolder;

// The numbers that the game is tuned with, and what it tells the services around it.
[[nodiscard]] MiscSettings loadMisc(TableFolder& tables);
[[nodiscard]] PlayerSettings loadPlayer(TableFolder& tables);
[[nodiscard]] ParadeSettings loadParade(TableFolder& tables);
[[nodiscard]] ReportTables loadReports(TableFolder& tables);
[[nodiscard]] ServiceSettings loadServices(TableFolder& tables);

}  // namespace vandrel
