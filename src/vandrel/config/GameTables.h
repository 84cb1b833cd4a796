#pragma once

#include "quarlo/config/AudioTable.h"
#include "vandrel/config/AssetTables.h"
#include "vandrel/config/BookMission.h"
#include "vandrel/config/BookTables.h"
#include "vandrel/config/CarTables.h"
#include "vandrel/config/Catalogue.h"
#include "vandrel/config/DesignerTables.h"
#include "vandrel/config/FloatRecord.h"
#include "vandrel/config/MapOverlays.h"
#include "vandrel/config/MapSettings.h"
#include "vandrel/config/MiscSettings.h"
#include "vandrel/config/MissionObjects.h"
#include "vandrel/config/ParadeMissionRecord.h"
#include "vandrel/config/ParadeSettings.h"
#include "vandrel/config/PickupRecords.h"
#include "vandrel/config/PlayerSettings.h"
#include "vandrel/config/QuestTables.h"
#include "vandrel/config/ReportTables.h"
#include "vandrel/config/ResidentTables.h"
#include "vandrel/config/ServiceSettings.h"
#include "vandrel/config/ShopTables.h"
#include "vandrel/config/SocialTables.h"
#include "vandrel/config/StreetObstacles.h"
#include "vandrel/config/StructureRecord.h"
#include "vandrel/config/TableReport.h"

#include <filesystem>
#include <map>
#include <string>
#include <vector>

namespace vandrel {

/// The game's data: what `data/` says, changed in place by the server's configuration.
struct GameTables {
    MiscSettings misc;
    PlayerSettings player;
    ParadeSettings parade;
    ServiceSettings services;
    ReportTables reports;

    Catalogue<StructureRecord> structures;
    Catalogue<FloatRecord> floats;
    ShopTables shops;

    Catalogue<KeyRecord> keys;
    Catalogue<PowerupRecord> powerups;
    RoadworksSettings roadworks;
    ProtesterSettings protesters;
    MovingProtesterSettings movingProtesters;
    MissionObjects missionObjects;

    BookTables book;
    std::vector<BookMissionRecord> bookMissions;
    std::vector<ParadeMissionRecord> paradeMissions;
    std::map<std::string, std::string> paradeMissionIcons;  ///< by mission number; only the server tells them
    QuestTables quests;

    MapSettings map;
    MapOverlays overlays;
    ResidentTables residents;
    CarTables cars;
    DesignerTables designer;
    SocialTables social;

    AssetTables assets;
    quarlo::AudioTable audio;
};

/// Reads every table of the folder. A bad row is reported and left out, and so is an id that leads nowhere.
[[nodiscard]] GameTables loadGameTables(const std::filesystem::path& folder, TableReport& report);

}  // namespace vandrel
