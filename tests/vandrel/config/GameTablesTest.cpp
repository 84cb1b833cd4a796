#include "vandrel/config/GameTables.h"

#include "vandrel/config/floatTables.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

namespace vandrel {
namespace {

/// The tables that the game ships with.
const GameTables& shippedTables() {
    static TableReport report;
    static const GameTables tables = loadGameTables(SOURCE_DIR "/data", report);
    return tables;
}

TEST(GameTables, ShipWithoutAFault) {
    TableReport report;
    (void)loadGameTables(SOURCE_DIR "/data", report);
    for (const TableProblem& problem : report) ADD_FAILURE() << describe(problem);
}

TEST(GameTables, HoldEveryStructureAndFloat) {
    std::map<std::string, int> kinds;
    for (const StructureRecord& structure : shippedTables().structures) ++kinds[structure.type];

    const std::map<std::string, int> expected = {{"building", 69}, {"venue", 45},     {"improvement", 33},
                                                 {"banner", 12},   {"foundation", 3}, {"billboard", 1},
                                                 {"structure", 1}, {"plot", 1}};
    EXPECT_EQ(kinds, expected);
    EXPECT_EQ(shippedTables().floats.size(), 70);
    EXPECT_EQ(shippedTables().powerups.size(), 10);
    EXPECT_EQ(shippedTables().keys.size(), 5);
}

TEST(GameTables, AnUpgradeLeadsToTheNextLevelOfTheSameHouse) {
    for (const StructureRecord& structure : shippedTables().structures) {
        const int level = structure.level.value_or(1);
        if (!structure.colors || level == 3) continue;

        const std::string family = structure.id.substr(0, structure.id.size() - 1);
        ASSERT_EQ(structure.upgrades.size(), 1) << structure.id;
        EXPECT_EQ(structure.upgrades.front(), family + std::to_string(level + 1));
        for (const std::string& otherLook : structure.tech) {
            const StructureRecord* other = shippedTables().structures.find(otherLook);
            ASSERT_NE(other, nullptr) << otherLook;
            EXPECT_EQ(other->level, structure.level) << structure.id << " and " << otherLook;
            EXPECT_NE(std::ranges::find(other->tech, structure.id), other->tech.end()) << otherLook;
        }
    }
}

TEST(GameTables, AGreyShellBecomesAnyHouseOfItsSize) {
    const auto footprint = [](const StructureRecord& s) { return s.variations.front().front().size; };
    for (const StructureRecord& shell : shippedTables().structures) {
        if (!shell.id.starts_with("gray_building")) continue;

        std::set<std::string> houses;
        for (const StructureRecord& house : shippedTables().structures) {
            if (house.type == shell.type && house.level == 1 && footprint(house) == footprint(shell)) {
                houses.insert(house.id);
            }
        }
        EXPECT_EQ(std::set(shell.upgrades.begin(), shell.upgrades.end()), houses) << shell.id;
        EXPECT_EQ(shell.variations.size(), 6) << shell.id;
    }
}

TEST(GameTables, KeepTheNumbersThatLookOddOnPurpose) {
    const auto structure = [](const char* id) { return *shippedTables().structures.find(id); };

    EXPECT_EQ(structure("library_1").influencePower, 10) << "boosts the venues around it";
    EXPECT_EQ(structure("library_2").influencePower, 0);
    EXPECT_EQ(structure("small_living_house_b_2").price, 1000);
    EXPECT_EQ(structure("medium_living_house_b_2").funImprovement, 600);
    EXPECT_EQ(structure("neon_club_venue_1").price, 25000);
    EXPECT_EQ(structure("casino_venue_1").maxCoins, 60000);
    EXPECT_EQ(structure("casino_venue_3").maxCoins, 2000);
    EXPECT_EQ(structure("tattoo_parlor_venue_3").description.key, "tattoo_parlor_venue_3_DESC");
    EXPECT_EQ(structure("balloon_stand_decor").name.key, "VENUE_BALLOON_STAND_DECOR_NAME");
    EXPECT_EQ(structure("barbershop_venue_1").entrances.front().dir, (quarlo::Cell{1, -1}));
}

TEST(GameTables, AFloatBoughtLateCostsAllItsSteps) {
    const Catalogue<FloatRecord>& floats = shippedTables().floats;
    const std::pair<const char*, int> prices[] = {
        {"mayor", 0}, {"_80s_1", 2000}, {"_80s_3", 8000}, {"eiffel_tower_3", 23000}, {"rainbow_2", 22000}};
    for (const auto& [id, price] : prices) EXPECT_EQ(floatShopPrice(floats, id), price) << id;

    EXPECT_EQ(floatFamily(floats, "bikers_1"),
              (std::vector<std::string>{"bikers_1", "bikers_2", "bikers_3"}));
}

}  // namespace
}  // namespace vandrel
