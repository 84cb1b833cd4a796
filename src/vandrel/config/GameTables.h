#pragma once

#include "vandrel/config/Catalogue.h"
#include "vandrel/config/FloatRecord.h"
#include "vandrel/config/MissionObjects.h"
#include "vandrel/config/PickupRecords.h"
#include "vandrel/config/StreetObstacles.h"
#include "vandrel/config/StructureRecord.h"
#include "vandrel/config/TableReport.h"

#include <filesystem>

namespace vandrel {

/// The game's data: what `data/` says, changed in place by the server's configuration.
struct GameTables {
    Catalogue<StructureRecord> structures;
    Catalogue<FloatRecord> floats;

    Catalogue<PowerupRecord> powerups;
    Catalogue<KeyRecord> keys;
    RoadworksSettings roadworks;
    ProtesterSettings protesters;
    MovingProtesterSettings movingProtesters;
    MissionObjects missionObjects;
};

/// Reads every table of the folder. A bad row is reported and left out, and so is an id that leads nowhere.
[[nodiscard]] GameTables loadGameTables(const std::filesystem::path& folder, TableReport& report);

}  // namespace vandrel
