#pragma once

#include "vandrel/config/Catalogue.h"
#include "vandrel/config/MissionObjects.h"
#include "vandrel/config/PickupRecords.h"
#include "vandrel/config/StreetObstacles.h"

namespace vandrel {

class TableFolder;

// What lies and stands on the streets.
[[nodiscard]] Catalogue<PowerupRecord> loadPowerups(TableFolder& tables);
[[nodiscard]] Catalogue<KeyRecord> loadKeys(TableFolder& tables);
[[nodiscard]] RoadworksSettings loadRoadworks(TableFolder& tables);
[[nodiscard]] ProtesterSettings loadProtesters(TableFolder& tables);
[[nodiscard]] MovingProtesterSettings loadMovingProtesters(TableFolder& tables);
[[nodiscard]] MissionObjects loadMissionObjects(TableFolder& tables);

}  // namespace vandrel
