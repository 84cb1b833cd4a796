#include "vandrel/config/GameTables.h"

#include "vandrel/config/TableFolder.h"
#include "vandrel/config/floatTables.h"
#include "vandrel/config/mapTables.h"
#include "vandrel/config/marketTables.h"
#include "vandrel/config/peopleTables.h"
#include "vandrel/config/settingsTables.h"
#include "vandrel/config/storyTables.h"
#include "vandrel/config/streetTables.h"
#include "vandrel/config/structureTables.h"

#include <string>
#include <vector>

namespace vandrel {
namespace {

quarlo::AudioTable loadAudio(TableFolder& tables) {
    quarlo::AudioTable audio;
    tables.readSettings("audio.json", [&](TableRow& row) {
        row.require("music_on", audio.musicOn);
        row.require("sounds_on", audio.soundsOn);
        row.readEntries("music", [&](const std::string& key, TableRow& entry) {
            quarlo::MusicEntry& music = audio.music[key];
            entry.require("filename", music.filename);
            entry.require("volume", music.volume);
            entry.read("loop", music.loop);
        });
        row.readEntries("sounds", [&](const std::string& key, TableRow& entry) {
            quarlo::SoundEntry& sound = audio.sounds[key];
            entry.require("filename", sound.filename);
            entry.require("volume", sound.volume);
            entry.read("max", sound.max);
            entry.read("expose", sound.expose);
            entry.read("ignore", sound.ignore);
        });
    });
    return audio;
}

/// Takes the ids out of a list that its catalogue does not know.
template <typename Record>
void keepKnownIds(std::vector<std::string>& ids, const Catalogue<Record>& catalogue, const std::string& owner,
                  const std::string& field, TableReport& report) {
    std::erase_if(ids, [&](const std::string& id) {
        if (catalogue.contains(id)) return false;
        report.push_back({"", owner, field, "names what does not exist: " + id});
        return true;
    });
}

void keepKnownReferences(GameTables& tables, TableReport& report) {
    for (StructureRecord& structure : tables.structures) {
        keepKnownIds(structure.upgrades, tables.structures, structure.id, "upgrades", report);
        keepKnownIds(structure.tech, tables.structures, structure.id, "looks", report);
    }
    for (FloatRecord& record : tables.floats) {
        keepKnownIds(record.upgrades, tables.floats, record.id, "upgrades", report);
        keepKnownIds(record.keys, tables.keys, record.id, "keys", report);
    }
    for (auto& [tab, ids] : tables.shops.shop) keepKnownIds(ids, tables.structures, "shop", tab, report);
    for (auto& [tab, ids] : tables.shops.flotillaShop) {
        keepKnownIds(ids, tables.floats, "flotilla_shop", tab, report);
    }
    keepKnownIds(tables.map.greyBuildings, tables.structures, "map", "grey_buildings", report);
    keepKnownIds(tables.map.mayorsHouse, tables.structures, "map", "mayors_house", report);
}

}  // namespace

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
    tables.bookMissions = loadBookMissions(files);
    tables.paradeMissions = loadParadeMissions(files);

    tables.map = loadMapSettings(files);
    tables.overlays = loadOverlays(files);
    tables.residents = loadResidents(files);
    tables.cars = loadCars(files);
    tables.designer = loadDesigner(files);
    tables.social = loadSocialTables(files);

    tables.assets = loadAssets(files);
    tables.audio = loadAudio(files);

    keepKnownReferences(tables, report);
    return tables;
}

}  // namespace vandrel
