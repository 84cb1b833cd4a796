#include "atelier/bake/BundleWriter.h"
#include "atelier/map/StartCity.h"
#include "atelier/map/TownMap.h"
#include "support/source.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <set>
#include <vector>

namespace atelier {
namespace {

using nlohmann::json;

json readRecipe(const std::string& name) {
    return json::parse(readWhole(test::source("art/map/" + std::string(name))));
}

/// The codes as the game finds them in the map file.
class MapFile {
public:
    explicit MapFile(const TownPlan& plan) : _file(json::parse(TownMap(plan).toJson())) {
        for (const json& layer : _file["layers"]) {
            if (layer["name"] == "Tiles") _codes = layer["data"].get<std::vector<int>>();
        }
        for (const json& tileset : _file["tilesets"]) {
            if (tileset["name"] == "ID") _firstCode = tileset["firstgid"];
        }
    }
    [[nodiscard]] int code(Cell cell) const {
        const int id = _codes.at(static_cast<size_t>(269 - cell.y) * 180 + cell.x + 90);
        return id ? id - _firstCode + 1 : 0;
    }
    [[nodiscard]] bool isStreet(Cell cell) const {
        const int found = code(cell);
        return found == 3 || found == 4 || found == 6;
    }
    /// A parade stands on two by two cells.
    [[nodiscard]] bool isRoadPlace(Cell head) const {
        return isStreet(head) && isStreet({head.x - 1, head.y}) && isStreet({head.x, head.y + 1}) &&
               isStreet({head.x - 1, head.y + 1});
    }
    [[nodiscard]] int streetsAround(Cell cell) const {
        int count = 0;
        for (int dy = -1; dy <= 1; ++dy) {
            for (int dx = -1; dx <= 1; ++dx) count += (dx || dy) && isStreet({cell.x + dx, cell.y + dy});
        }
        return count;
    }

private:
    json _file;
    std::vector<int> _codes;
    int _firstCode = 0;
};

/// Which structure of the start city stands on a cell.
std::map<Cell, std::string> occupiedCells(const json& city) {
    const auto sideOf = [](const std::string& id) {
        if (id.ends_with("4x4") || id == "mayors_house") return 4;
        if (id.ends_with("3x3")) return 3;
        return id.ends_with("_decor") ? 1 : 2;
    };
    std::map<Cell, std::string> occupied;
    for (const json& structure : city["gameController"]["mapobjects"]) {
        const std::string id = structure["id"];
        const Cell anchor{structure["pos"]["x"], structure["pos"]["y"]};
        for (int i = 0; i < sideOf(id) * sideOf(id); ++i) {
            const Cell cell{anchor.x - i % sideOf(id), anchor.y + i / sideOf(id)};
            EXPECT_TRUE(occupied.emplace(cell, id).second)
                << "two structures on " << cell.x << ", " << cell.y;
        }
    }
    return occupied;
}

class Town : public testing::Test {
protected:
    const TownPlan plan{readRecipe("town.json")};
    const MapFile map{plan};
    const std::map<Cell, std::string> city =
        occupiedCells(json::parse(startCityJson(readRecipe("start_city.json"))));
};

TEST_F(Town, StreetsLeadWhereTutorialAndMissionsSendTheParade) {
    const Cell places[] = {
        {-4, 178}, {-4, 182}, {-4, 187}, {-4, 171}, {4, 178},
        {1, 187},  {-9, 187}, {-4, 192},                        // tutorial and starts
        {8, 175},  {4, 175},  {10, 175}, {-4, 176}, {13, 179},  // stars of the first mission
        {-4, 174}, {-7, 180}, {-7, 187}, {-4, 190}, {8, 190},
        {14, 187}, {13, 174}, {6, 175},  // its barriers
    };
    for (const Cell place : places) EXPECT_TRUE(map.isRoadPlace(place)) << place.x << ", " << place.y;
    EXPECT_TRUE(map.isStreet({7, 192}));
    for (int step = 0; step <= 9; ++step) {
        EXPECT_TRUE(map.isRoadPlace({-4, 178 + step})) << "the tutorial's parade goes straight on";
        EXPECT_TRUE(map.isRoadPlace({4, 178 + step})) << "so does one from the usual start";
    }
    // A parade turns by itself at the ring's corners, so nothing may lead on from them but the barred exits.
    for (const Cell beyond : {Cell{14, 175}, Cell{-6, 175}, Cell{13, 189}})
        EXPECT_FALSE(map.isStreet(beyond));
}

TEST_F(Town, TutorialFindsItsFreeCellsAndGreyHouses) {
    for (const Cell cell : {Cell{2, 180}, {2, 179}, {2, 186}, {2, 185}}) {
        EXPECT_EQ(map.code(cell), 1);
        EXPECT_FALSE(city.contains(cell)) << cell.x << ", " << cell.y;
    }
    EXPECT_EQ(map.streetsAround({2, 180}), 3) << "a stand needs a straight kerb";

    for (int x = -2; x <= 2; ++x) {
        for (int y = 190; y <= 194; ++y) {
            EXPECT_EQ(map.code({x, y}), 1) << "the square";
            EXPECT_FALSE(city.contains({x, y})) << "the square is free";
        }
    }

    const std::pair<Cell, const char*> houses[] = {
        {{1, 182}, "venue"},      {{0, 183}, "venue"}, {{1, 183}, "venue"}, {{-7, 183}, "residence"},
        {{-8, 183}, "residence"}, {{4, 191}, ""},      {{0, 195}, ""},      {{-1, 195}, ""},
        {{5, 190}, ""},           {{5, 193}, ""},      {{5, 196}, ""},      {{2, 195}, ""},
        {{4, 199}, ""},
    };
    for (const auto& [cell, kind] : houses) {
        const auto house = city.find(cell);
        ASSERT_NE(house, city.end()) << cell.x << ", " << cell.y;
        EXPECT_TRUE(house->second.starts_with("gray_building_" + std::string(kind))) << house->second;
    }
}

/// Every place that a parade can come to from the usual start.
std::set<Cell> reachablePlaces(const MapFile& map) {
    std::set<Cell> reached{{4, 178}};
    std::vector<Cell> open(reached.begin(), reached.end());
    while (!open.empty()) {
        const Cell place = open.back();
        open.pop_back();
        for (const Cell next : {Cell{place.x + 1, place.y}, Cell{place.x - 1, place.y},
                                Cell{place.x, place.y + 1}, Cell{place.x, place.y - 1}}) {
            if (map.isRoadPlace(next) && reached.insert(next).second) open.push_back(next);
        }
    }
    return reached;
}

TEST_F(Town, ParadesReachEveryHouseOfTheirMissions) {
    constexpr int reach = 4;  // the mayor's float has a little more
    const std::set<Cell> places = reachablePlaces(map);
    const json table = json::parse(readWhole(test::source("data/parade_missions.json")));
    for (const auto& file : std::filesystem::directory_iterator(test::source("data/parade_missions"))) {
        EXPECT_TRUE(table.contains(file.path().stem().string()))
            << file.path().filename() << " is never played";
        const json mission = json::parse(readWhole(file.path().string()));
        for (const json& target : mission["buildings"]) {
            const Cell house{target[0], target[1]};
            EXPECT_TRUE(std::ranges::any_of(places,
                                            [&](Cell place) {
                                                return std::abs(place.x - house.x) <= reach &&
                                                       std::abs(place.y - house.y) <= reach;
                                            }))
                << file.path().filename() << ": " << house.x << ", " << house.y;
        }
        for (const json& group : mission.value("protesters", json::array())) {
            EXPECT_TRUE(places.contains({group[0], group[1]})) << file.path().filename() << " bars no street";
        }
    }
}

TEST_F(Town, NothingStandsOnStreetsOrWater) {
    for (const auto& [cell, id] : city)
        EXPECT_EQ(map.code(cell), 1) << id << " on " << cell.x << ", " << cell.y;
}

}  // namespace
}  // namespace atelier
