#include "vandrel/config/BookMission.h"

#include "vandrel/config/floats.h"
#include "vandrel/config/reading/TableFolder.h"

#include <utility>

namespace vandrel {
namespace {

using pelk::Json;

/// The whole numbers at the begin of a list such as [x, y, rotation], or nothing when one is missing.
std::optional<std::vector<int>> readNumbers(const Json& entry, std::size_t count) {
    if (!entry.is_array() || entry.size() < count) return std::nullopt;
    std::vector<int> numbers;
    for (std::size_t i = 0; i < count; ++i) {
        const std::optional<int> number = pelk::asInt(entry[i]);
        if (!number) return std::nullopt;
        numbers.push_back(*number);
    }
    return numbers;
}

template <typename Object, typename Make>
std::vector<Object> readObjects(const Json& mission, const char* key, std::size_t numbers, Make make) {
    std::vector<Object> objects;
    const Json* list = pelk::findMember(mission, key);
    if (!list || !list->is_array()) return objects;
    for (const Json& entry : *list) {
        if (const auto found = readNumbers(entry, numbers)) objects.push_back(make(*found, entry));
    }
    return objects;
}

std::vector<quarlo::Cell> readCells(const Json& mission, const char* key) {
    return readObjects<quarlo::Cell>(
        mission, key, 2, [](const std::vector<int>& n, const Json&) { return quarlo::Cell{n[0], n[1]}; });
}

void readPlaces(const Json& json, BookMission& mission) {
    mission.stars = readCells(json, "stars");
    mission.markedBuildings = readCells(json, "marked_buildings");
    mission.movers = readCells(json, "movers");
    mission.requiredBuildingPositions = readCells(json, "required_building_positions");

    mission.wordLetters =
        readObjects<BookMission::Letter>(json, "word_letters", 2, [](const auto& n, const Json& e) {
            const bool hasLetter = e.size() > 2 && e[2].is_string();
            return BookMission::Letter{{n[0], n[1]}, hasLetter ? e[2].get<std::string>() : ""};
        });
    mission.roadblocks = readObjects<BookMission::Block>(
        json, "roadblocks", 3,
        [](const auto& n, const Json&) { return BookMission::Block{{n[0], n[1]}, n[2]}; });
    mission.colorBlocks = readObjects<BookMission::Block>(
        json, "color_blocks", 4,
        [](const auto& n, const Json&) { return BookMission::Block{{n[0], n[1]}, n[2], n[3]}; });
    mission.colorKeys = readObjects<BookMission::ColorKey>(
        json, "color_keys", 3,
        [](const auto& n, const Json&) { return BookMission::ColorKey{{n[0], n[1]}, n[2]}; });
}

/// Without speed a parade would stand for ever.
void readFactor(const Json& json, const char* key, double& factor) {
    const std::optional<double> sent = pelk::readNumber(json, key);
    if (sent && *sent > 0) factor = *sent;
}

void readRules(const Json& json, BookMission& mission) {
    mission.wordToCapture = pelk::readText(json, "word_to_capture").value_or("");
    mission.time = pelk::readNumber(json, "time");
    mission.disabledDynamicRoadblocks = pelk::readBool(json, "disabled_dynamic_roadblocks").value_or(false);
    readFactor(json, "speed_multiplier", mission.speedMultiplier);
    readFactor(json, "zoom_multiplier", mission.zoomMultiplier);
    mission.numMinSections = pelk::readInt(json, "num_min_sections").value_or(mission.numMinSections);
    mission.numMaxSections = pelk::readInt(json, "num_max_sections").value_or(mission.numMaxSections);

    if (const Json* start = pelk::findMember(json, "force_position")) {
        const auto n = readNumbers(*start, 3);
        if (n && (*n)[2] >= 1 && (*n)[2] <= 4) mission.forcePosition = {{(*n)[0], (*n)[1]}, (*n)[2]};
    }
    const Json* floats = pelk::findMember(json, "required_sections");
    if (!floats || !floats->is_object()) return;
    for (const auto& [id, unused] : floats->items()) {
        if (const auto count = pelk::readInt(*floats, id)) mission.requiredSections[id] = *count;
    }
}

}  // namespace

std::optional<BookMission> readBookMission(std::string_view data) {
    const std::optional<Json> json = pelk::parseJson(data);
    if (!json || !json->is_object()) return std::nullopt;

    BookMission mission;
    readPlaces(*json, mission);
    readRules(*json, mission);
    return mission;
}

const BookMissionRecord* chooseBookMission(const std::vector<BookMissionRecord>& records,
                                           std::string_view missionId, std::optional<double> appVersion) {
    const BookMissionRecord* chosen = nullptr;
    for (const BookMissionRecord& record : records) {
        const bool isUnderstood = record.minVersion >= 0 && (!appVersion || record.minVersion <= *appVersion);
        if (record.missionId != missionId || !isUnderstood) continue;
        if (!chosen || record.minVersion > chosen->minVersion) chosen = &record;
    }
    return chosen;
}

static bool readValue(const Json& value, BookMission::Letter& target) {
    return value.is_array() && value.size() == 3 && readValue(value[0], target.cell.x) &&
           readValue(value[1], target.cell.y) && readValue(value[2], target.letter);
}

/// Reads as `readBookMission` does, but strictly.
static void check(TableRow& row, const Catalogue<FloatRecord>& floats) {
    const auto needNumbers = [&row](const char* field, std::size_t count, const std::vector<int>& numbers) {
        if (numbers.size() != count)
            row.refuse(field, "needs " + std::to_string(count) + " numbers, not " + Json(numbers).dump());
    };
    for (const auto& [field, count] : {std::pair("stars", 2),
                                       {"marked_buildings", 2},
                                       {"movers", 2},
                                       {"required_building_positions", 2},
                                       {"roadblocks", 3},
                                       {"color_keys", 3},
                                       {"color_blocks", 4}}) {
        std::vector<std::vector<int>> entries;
        row.read(field, entries);
        for (const std::vector<int>& entry : entries) needNumbers(field, count, entry);
    }
    BookMission mission;
    std::vector<int> start(3);
    std::vector<BookMission::Letter> letters;
    row.require("time", mission.time);
    row.read({{"force_position", start},
              {"word_to_capture", mission.wordToCapture},
              {"word_letters", letters},
              {"disabled_dynamic_roadblocks", mission.disabledDynamicRoadblocks},
              {"speed_multiplier", mission.speedMultiplier},
              {"zoom_multiplier", mission.zoomMultiplier},
              {"num_min_sections", mission.numMinSections},
              {"num_max_sections", mission.numMaxSections},
              {"required_sections", mission.requiredSections}});
    needNumbers("force_position", 3, start);
    for (const auto& [id, count] : mission.requiredSections) row.expectIn(floats, id, "required_sections");
}

std::vector<BookMissionRecord> loadBookMissions(TableFolder& tables, const Catalogue<FloatRecord>& floats) {
    std::vector<BookMissionRecord> missions;
    for (const std::string& file : tables.filesIn("book/missions")) {
        const std::string path = "book/missions/" + file;
        const Json mission = tables.read(path);
        TableRow row(mission, path, "", tables.report());
        check(row, floats);
        (void)row.finish();
        missions.push_back({.missionId = file.substr(0, file.find('.')), .data = mission.dump()});
    }
    return missions;
}

}  // namespace vandrel
