#include "vandrel/game/newHouses.h"

#include "vandrel/config/readTables.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

namespace vandrel {
namespace {

using pelk::Json;

Json at(int x, int y, const std::string& id) { return {{"id", id}, {"pos", {{"x", x}, {"y", y}}}}; }
Json town(const std::vector<Json>& structures) { return {{"gameController", {{"mapobjects", structures}}}}; }

TEST(NewHouses, AnOldTownGetsThemWhereNothingStandsInTheWay) {
    const std::string small = "gray_building_venue_2x2", large = "gray_building_residence_4x4";
    const GameTables tables = readTables();
    const Json first = town({at(10, 20, large), at(20, 20, large), at(16, 20, small), at(30, 20, large),
                             at(40, 20, "trees_1_decor")});
    const std::vector<Json> old = {at(10, 20, "restaurant_1_1"), at(27, 23, "trees_5_decor")};
    std::vector<Json> grown = old;
    grown.push_back(at(20, 20, large));
    grown.push_back(at(16, 20, small));

    Json save = town(old);
    for (const char* time : {"when it is opened", "and only once"}) {
        addNewHouses(save, first, tables);
        EXPECT_EQ(save, town(grown)) << time;
    }

    Json broken = {{"gameController", "gone"}};
    addNewHouses(broken, first, tables);
    addNewHouses(save, Json(), tables);
    EXPECT_EQ(broken, Json({{"gameController", "gone"}}));
    EXPECT_EQ(save, town(grown));
}

}  // namespace
}  // namespace vandrel
