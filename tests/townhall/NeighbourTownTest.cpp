#include "NeighbourTown.h"

#include "atelier/map/TownPlan.h"
#include "support/source.h"
#include "vandrel/config/GameTables.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

namespace townhall {
namespace {

using nlohmann::json;

json readSource(const std::string& path) {
    std::ifstream file(test::source(path));
    return json::parse(file);
}

class NeighbourTown : public testing::Test {
protected:
    json build(const json& houses) {
        return buildTown("flora", houses, readSource("art/map/start_city.json"),
                         atelier::TownPlan(readSource("art/map/town.json")), tables,
                         report)["gameController"]["mapobjects"];
    }

    vandrel::TableReport report;
    const vandrel::GameTables tables = vandrel::loadGameTables(test::source("data"), report);
};

TEST_F(NeighbourTown, EveryHouseOfANeighbourFindsItsGroundAndEveryQuizIsInTheGame) {
    for (const auto& entry : std::filesystem::directory_iterator(test::source("tools/townhall/neighbours"))) {
        const std::string name = entry.path().filename();
        const json neighbour = readSource("tools/townhall/neighbours/" + name);
        EXPECT_GE(build(neighbour["houses"]).size(), 100) << name;
        EXPECT_TRUE(tables.social.friendQuiz.find(neighbour["quiz"]["question"].get<std::string>())) << name;
        for (const vandrel::TableProblem& problem : report)
            ADD_FAILURE() << name << ": " << describe(problem);
        report.clear();
    }
}

TEST_F(NeighbourTown, GreyHousesMakeRoomAndWhatDoesNotFitIsToldAndLeftOut) {
    const json town = build({
        {"library_1",
         {{1, 182}, {2, 182}, {-4, 178}}},  // the second stands in the first, the third on a street
        {"castle", {{5, 190}}},
    });
    EXPECT_EQ(report.size(), 3);
    int libraries = 0;
    for (const json& structure : town) {
        if (structure["id"] != "library_1") continue;
        ++libraries;
        EXPECT_EQ(structure["pos"], (json{{"x", 1}, {"y", 182}}));
        EXPECT_GT(structure["fun"], 0);
        EXPECT_EQ(structure["__id"], "class vandrel.game.map.structures.Building");
    }
    EXPECT_EQ(libraries, 1);
}

TEST_F(NeighbourTown, ANewMayorsCityIsToldOfLikeANeighbours) {
    json city = readSource("art/map/start_city.json");
    const auto check = [&] {
        report.clear();
        checkStartCity(city, atelier::TownPlan(readSource("art/map/town.json")), tables, report);
        std::vector<std::string> problems;
        for (const vandrel::TableProblem& problem : report) problems.push_back(describe(problem));
        return problems;
    };
    EXPECT_EQ(check(), std::vector<std::string>());

    city["Structure"] = {{"mayors_hause", {{1, 178}}}};
    city["Building"] = {{"gym_venue_1", {{5, 190}}}, {"library_1", {{5}, {-4, 178}}}};
    EXPECT_EQ(check(), (std::vector<std::string>{
                           "art/map/start_city.json, gym_venue_1: is a Venue",
                           "art/map/start_city.json, library_1, [5]: needs x and y, and perhaps a look",
                           "art/map/start_city.json, library_1, [-4,178]: stands on wrong ground",
                           "art/map/start_city.json, mayors_hause: names what does not exist",
                       }));
}

}  // namespace
}  // namespace townhall
