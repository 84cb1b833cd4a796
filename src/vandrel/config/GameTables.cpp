#include "vandrel/config/GameTables.h"

#include "vandrel/config/audio.h"
#include "vandrel/config/particles.h"
#include "vandrel/config/reading/TableFolder.h"
#include "vandrel/config/reading/tableReferences.h"

#include <utility>

namespace vandrel {
static void keepKnownReferences(GameTables& tables, TableReport& report) {
    for (FloatRecord& record : tables.floats) {
        keepKnownIds(record.upgrades, tables.floats, "floats.json", record.id, "upgrades", report);
        keepKnownIds(record.keys, tables.keys, "floats.json", record.id, "keys", report);
    }
    for (auto& [tab, ids] : tables.shops.shop) {
        keepKnownIds(ids, tables.structures, "shop.json", "shop", tab, report);
    }
    for (auto& [tab, ids] : tables.shops.flotillaShop) {
        keepKnownIds(ids, tables.floats, "shop.json", "flotilla_shop", tab, report);
    }
    for (PowerupRecord& record : tables.powerups) {
        if (!record.particles || tables.overlays.particles.contains(*record.particles)) continue;
        report.push_back(namesUnknown(*record.particles, "powerups.json", record.id, "particles"));
        record.particles.reset();
    }
    QuestTables& quests = tables.quests;
    for (QuestRow& quest : quests.quests)
        keepKnownIds(quest.after, quests.quests, quest.file, quest.id, "after", report);
    for (const auto& [field, id] : {std::pair("ftueId", quests.ftueId),
                                    {"constructionTimerFtueId", quests.constructionTimerFtueId},
                                    {"highscoresEnabledId", quests.highscoresEnabledId},
                                    {"storeUnlockFtueId", quests.storeUnlockFtueId},
                                    {"chatOpenedFtueId", quests.chatOpenedFtueId}})
        expectKnownId(id, quests.quests, "quests.json", "", field, report);
    keepKnownIds(tables.map.greyBuildings, tables.structures, "map.json", "", "grey_buildings", report);
    keepKnownIds(tables.map.mayorsHouse, tables.structures, "map.json", "", "mayors_house", report);
}

GameTables loadGameTables(const std::filesystem::path& folder, TableReport& report) {
    TableFolder files(folder, report);
    GameTables tables;
    tables.misc = loadMisc(files);
    tables.player = loadPlayer(files);
    tables.parade = loadParade(files);
    tables.services = loadServices(files);
    tables.reports = loadReports(files);

    tables.structures = loadStructures(files);
    tables.floats = loadFloats(files);
    tables.shops = loadShops(files, tables.floats);

    tables.keys = loadKeys(files);
    tables.powerups = loadPowerups(files);
    tables.roadworks = loadRoadworks(files);
    tables.protesters = loadProtesters(files);
    tables.movingProtesters = loadMovingProtesters(files);
    tables.missionObjects = loadMissionObjects(files);

    tables.book = loadBook(files);
    tables.bookMissions = loadBookMissions(files, tables.floats);
    tables.paradeMissions = loadParadeMissions(files);
    tables.quests = loadQuests(files);

    tables.map = loadMapSettings(files);
    tables.overlays = loadOverlays(files);
    tables.overlays.particles = loadParticles(files);
    tables.residents = loadResidents(files);
    tables.cars = loadCars(files);
    tables.designer = loadDesigner(files);
    tables.social = loadSocialTables(files);

    tables.assets = loadAssets(files);
    tables.audio = loadAudio(files);

    keepKnownReferences(tables, report);
    keepCauses(report);
    return tables;
}

}  // namespace vandrel
