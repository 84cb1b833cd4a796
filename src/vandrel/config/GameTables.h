#pragma once

#include "quarlo/config/AudioTable.h"
#include "vandrel/config/BookMission.h"
#include "vandrel/config/assets.h"
#include "vandrel/config/avatar.h"
#include "vandrel/config/book.h"
#include "vandrel/config/cars.h"
#include "vandrel/config/floats.h"
#include "vandrel/config/keys.h"
#include "vandrel/config/map.h"
#include "vandrel/config/misc.h"
#include "vandrel/config/missionObjects.h"
#include "vandrel/config/movingProtesters.h"
#include "vandrel/config/overlays.h"
#include "vandrel/config/parade.h"
#include "vandrel/config/paradeMissions.h"
#include "vandrel/config/player.h"
#include "vandrel/config/powerups.h"
#include "vandrel/config/protesters.h"
#include "vandrel/config/quests.h"
#include "vandrel/config/reading/Catalogue.h"
#include "vandrel/config/reading/TableReport.h"
#include "vandrel/config/reports.h"
#include "vandrel/config/residents.h"
#include "vandrel/config/roadworks.h"
#include "vandrel/config/services.h"
#include "vandrel/config/shop.h"
#include "vandrel/config/social.h"
#include "vandrel/config/structures.h"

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
