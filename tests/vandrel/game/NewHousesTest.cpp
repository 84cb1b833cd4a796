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

const std::string small = "gray_building_venue_2x2", large = "gray_building_residence_4x4";

TEST(NewHouses, AnOldTownGetsThemAndLosesNothing) {
    const GameTables tables = readTables();
    const Json first = town({at(10, 20, large), at(20, 20, large), at(16, 20, small), at(30, 20, large),
                             at(40, 20, "trees_1_decor")});
    // Pavement lies only to the right of each street, at every tenth column.
    const auto isPavementFor = [](const StructureRecord& kind, int rotation, quarlo::Cell cell) {
        return cell.x % 10 == (kind.stand && rotation == 2 ? 2 : 1);
    };
    struct Case {
        const char* name;
        std::vector<Json> old, grown;
    };
    Json turned = at(30, 20, "trees_5_decor"), stand = at(29, 21, "candies_stand_decor");
    turned["offsetId"] = 3;
    stand["rotation"] = 2;
    Json movedStand = at(32, 21, "candies_stand_decor");
    movedStand["rotation"] = 2;
    const Json restaurant = at(10, 20, "restaurant_1_1");
    const std::vector<Json> rest = {at(20, 20, large), at(16, 20, small)};
    const auto with = [&](std::vector<Json> structures, const std::vector<Json>& more) {
        structures.insert(structures.end(), more.begin(), more.end());
        return structures;
    };
    const Case cases[] = {
        {"where nothing is in the way", {restaurant}, {restaurant, rest[0], rest[1], at(30, 20, large)}},
        {"decorations step aside, each to a place of its own",
         {restaurant, turned, at(30, 21, "lamp_post_1_decor"), stand},
         {restaurant, at(31, 20, "trees_5_decor"), at(31, 21, "lamp_post_1_decor"), movedStand, rest[0],
          rest[1], at(30, 20, large)}},
        {"a house stays where it is",
         {restaurant, at(31, 22, small)},
         with({restaurant, at(31, 22, small)}, rest)},
    };
    for (const Case& c : cases) {
        Json save = town(c.old);
        for (const char* time : {"when it is opened", "and only once"}) {
            addNewHouses(save, first, tables, isPavementFor);
            EXPECT_EQ(save, town(c.grown)) << c.name << ", " << time;
        }
    }

    const auto hasNoPavement = [](auto&&...) { return false; };
    Json save = town({restaurant, turned});
    addNewHouses(save, first, tables, hasNoPavement);
    EXPECT_EQ(save, town(with({restaurant, turned}, rest))) << "nothing is lost where there is no room";
    Json broken = {{"gameController", "gone"}};
    addNewHouses(broken, first, tables, isPavementFor);
    addNewHouses(save, Json(), tables, isPavementFor);
    EXPECT_EQ(broken, Json({{"gameController", "gone"}}));
}

}  // namespace
}  // namespace vandrel
