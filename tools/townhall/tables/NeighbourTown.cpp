/*
 * Makes a neighbour's town out of lists of houses and their places, and checks the list of the
 * start city by the same rules. Both go through a Builder, which tests each place against the plan
 * and the houses already standing, and keeps a recipe of what fits. The finished town is made from
 * that recipe, and only then do houses get their fun and colours. Houses claim their cells in the
 * order they are built, so whoever is built first keeps the ground.
 */
#include "NeighbourTown.h"

#include "atelier/map/StartCity.h"
#include "atelier/map/TownPlan.h"
#include "vandrel/config/GameTables.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <cctype>
#include <cmath>
#include <map>
#include <set>
#include <vector>

namespace townhall {
namespace {

using atelier::Cell;
using nlohmann::json;
using vandrel::StructureRecord;

/// As the game's catalogue of saved classes has it: "venue" is a Venue.
std::string classOf(const StructureRecord& record) {
    std::string name = nameOf(record.type);
    name[0] = static_cast<char>(std::toupper(name[0]));
    return name;
}

// Keeps references to the plan and the tables, which have to outlive it. Several lists may be
// built one after another; they share the taken cells, so clashes between lists are found too.
class Builder {
public:
    Builder(const atelier::TownPlan& plan, const vandrel::GameTables& tables)
        : _plan(plan), _tables(tables) {}

    /// Builds what finds its place, and tells of the rest.
    void build(const json& houses, const std::string& file, vandrel::TableReport& report) {
        for (const auto& [id, places] : houses.items()) {
            const StructureRecord* record = _tables.structures.find(id);
            if (!record) {
                // An unknown id is reported once, and its places are passed over.
                report.push_back(vandrel::namesUnknown(id, file, id, ""));
                continue;
            }
            for (const json& place : places) {
                if (const char* problem = build(*record, place))
                    report.push_back({file, id, place.dump(), problem});
            }
        }
    }

    [[nodiscard]] json finish() const { return json::parse(atelier::startCityJson(_recipe)); }

private:
    /// What is wrong with the place; nothing when the house stands there now.
    const char* build(const StructureRecord& record, const json& place) {
        if (!isPlace(place)) return "needs x and y, and perhaps a look";
        const std::vector<Cell> cells = cellsOf(record, place);
        // All cells are tested before one is taken, so a house that is turned away leaves no trace
        // and blocks nobody.
        for (size_t i = 0; i < cells.size(); ++i) {
            if (atelier::codeOf(_plan.at(cells[i])) != groundFor(record, i)) return "stands on wrong ground";
            if (_taken.contains(cells[i])) return "stands in another house";
        }
        _taken.insert(cells.begin(), cells.end());
        _recipe[classOf(record)][record.id].push_back(place);
        return nullptr;
    }

    static bool isPlace(const json& place) {
        // Two or three whole numbers; 3.0 is turned away, as JSON holds it as a floating-point
        // number.
        return place.is_array() && (place.size() == 2 || place.size() == 3) &&
               std::ranges::all_of(place, [](const json& number) { return number.is_number_integer(); });
    }
    static std::vector<Cell> cellsOf(const StructureRecord& record, const json& place) {
        // A place names the cell with the highest x and the lowest y. A house of 2 by 3 at [10, 5]
        // covers x 10 and 9, and y 5 to 7. The order matters: groundFor looks up the footprint's
        // code by the same index, where 4 is the cell (9, 6).
        const quarlo::Footprint size = record.variations.front().front().size;
        std::vector<Cell> cells;
        for (int x = 0; x < size.width; ++x) {
            for (int y = 0; y < size.height; ++y)
                cells.push_back({place[0].get<int>() - x, place[1].get<int>() + y});
        }
        return cells;
    }

    /// Banners and billboards hang over a street; everything else stands on free ground.
    static int groundFor(const StructureRecord& record, size_t cell) {
        constexpr int overStreet = 4, street = 3, ground = 1;
        const std::vector<int>& cells = record.variations.front().front().cells;
        // A cell for which the footprint lists no code counts as ordinary ground.
        return cell < cells.size() && cells[cell] == overStreet ? street : ground;
    }

    const atelier::TownPlan& _plan;
    const vandrel::GameTables& _tables;
    std::set<Cell> _taken;
    json _recipe = json::object();
};

/// Parades have been here, some longer ago than others: every house that is not grey has some fun, and room
/// for what visitors bring.
void cheerUp(json& town, const vandrel::GameTables& tables) {
    constexpr double least = 0.2, step = 0.1;
    int house = 0;
    for (json& structure : town["gameController"]["mapobjects"]) {
        const StructureRecord* record = tables.structures.find(structure["id"].get<std::string>());
        // A record without a level counts as level 1, so it is not grey. Houses passed over here
        // do not advance the counter.
        if (!structure.contains("fun") || !record || record->level.value_or(1) <= 0) continue;
        // The shares go round from 0.2 to 0.5 by house: the second house, with room for 45, gets
        // floor(45 * 0.3) = 13.
        structure["fun"] = std::floor(record->funCapacity * (least + step * (house++ % 4)));
    }
}

/// Of three houses of a kind, two have been repainted in one of their colours.
void repaint(json& town, const vandrel::GameTables& tables) {
    std::map<std::string, size_t> painted;
    for (json& structure : town["gameController"]["mapobjects"]) {
        const std::string id = structure["id"];
        const StructureRecord* record = tables.structures.find(id);
        if (!record || !record->colors) continue;
        // Counted for each id, including the houses left as they are: numbers 0, 3 and 6 keep
        // their colour, while 1, 2, 4 and 5 are painted. The same number picks the palette,
        // starting over when the list ends.
        const size_t house = painted[id]++;
        if (house % 3 == 0) continue;
        const std::vector<int>& palettes = record->colors->saturation;
        structure["hsvType"] = "saturation";
        structure["hsvIndex"] = palettes[house % palettes.size()];
    }
}

}  // namespace

json buildTown(const std::string& neighbour, const json& houses, const json& startCity,
               const atelier::TownPlan& plan, const vandrel::GameTables& tables,
               vandrel::TableReport& report) {
    Builder builder(plan, tables);
    // The neighbour's own houses come first and claim their ground; the start city then fills what
    // is left. In the other order, grey houses would push them out.
    builder.build(houses, "neighbours/" + neighbour + ".json", report);
    // Grey houses that are in the way have been torn down.
    vandrel::TableReport tornDown;
    for (const json& greyHouses : startCity) builder.build(greyHouses, "", tornDown);
    json town = builder.finish();
    cheerUp(town, tables);
    repaint(town, tables);
    return town;
}

void checkStartCity(const json& startCity, const atelier::TownPlan& plan, const vandrel::GameTables& tables,
                    vandrel::TableReport& report) {
    constexpr const char* file = "art/map/start_city.json";
    // Used for its checks alone; no town is made from it. One builder serves all classes, so that
    // houses of different classes cannot overlap unnoticed.
    Builder builder(plan, tables);
    for (const auto& [className, houses] : startCity.items()) {
        for (const auto& [id, places] : houses.items()) {
            const StructureRecord* record = tables.structures.find(id);
            // An unknown id is left for build to report. A house under the wrong class is reported
            // here, and its places are still checked.
            if (record && classOf(*record) != className)
                report.push_back({file, id, "", "is a " + classOf(*record)});
        }
        builder.build(houses, file, report);
    }
}

}  // namespace townhall
