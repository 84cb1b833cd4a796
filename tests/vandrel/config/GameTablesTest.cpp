#include "vandrel/config/GameTables.h"

#include "pelk/base/Json.h"
#include "vandrel/config/floats.h"
#include "vandrel/config/serverConfiguration.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <fstream>
#include <iterator>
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

TEST(GameTables, EveryLevelUpToThirtyBringsSomethingNew) {
    const GameTables& tables = shippedTables();
    const auto unlocksAt = [](int level) {
        return [level](const auto& thing) { return thing.minLevel == level; };
    };
    for (int level = 1; level <= 30; ++level) {
        const auto isNew = unlocksAt(level);
        const bool moreBuilders =
            level > 1 && tables.player.buildersByLevel[level - 1] > tables.player.buildersByLevel[level - 2];
        EXPECT_TRUE(moreBuilders || std::ranges::any_of(tables.structures, isNew) ||
                    std::ranges::any_of(tables.floats, isNew) ||
                    std::ranges::any_of(tables.paradeMissions, isNew))
            << "level " << level;
    }
}

TEST(GameTables, SellWhatTheTutorialSendsThePlayerFor) {
    const ShopTables& shops = shippedTables().shops;
    EXPECT_EQ(shops.shop.at("stands").front(), "candies_stand_decor");
    EXPECT_EQ(shops.shop.at("greenhouse").front(), "trees_1_decor");
    EXPECT_EQ(shops.flotillaShop.at("floats").front(), "_80s_1");
    EXPECT_EQ(shops.flotillaShop.at("rides").front(), "bikers_1");
    EXPECT_GE(shops.dailyRewards.size(), 15);

    std::set<std::string> sold;
    for (const auto& [tab, floats] : shops.flotillaShop) sold.insert(floats.begin(), floats.end());
    EXPECT_EQ(sold.size(), 69) << "every float but the mayor's";
}

/// The houses of a new city: their cells by anchor.
std::map<std::pair<int, int>, quarlo::Footprint> startCityHouses() {
    std::ifstream file(SOURCE_DIR "/art/map/start_city.json");
    const auto city = pelk::parseJson(std::string{std::istreambuf_iterator<char>(file), {}}).value();
    std::map<std::pair<int, int>, quarlo::Footprint> houses;
    for (const char* kind : {"Building", "Venue"}) {
        for (const auto& [id, places] : city[kind].items()) {
            const StructureRecord* structure = shippedTables().structures.find(id);
            EXPECT_NE(structure, nullptr) << id;
            for (const auto& place : places) {
                houses[{place[0], place[1]}] = structure->variations.front().front().size;
            }
        }
    }
    return houses;
}

TEST(GameTables, ParadeMissionsLeadToHousesOfTheStartCity) {
    const auto houses = startCityHouses();
    int lastLevel = 0;
    for (const ParadeMissionRecord& mission : shippedTables().paradeMissions) {
        EXPECT_GE(mission.minLevel.value_or(0), lastLevel)
            << mission.missionFile << " would hold up the others";
        lastLevel = mission.minLevel.value_or(0);

        std::set<std::pair<int, int>> reached;
        for (const quarlo::Cell target : mission.buildings) {
            const auto house = std::ranges::find_if(houses, [&](const auto& entry) {
                const auto& [anchor, size] = entry;
                return size.contains({target.x - anchor.first, target.y - anchor.second});
            });
            ASSERT_NE(house, houses.end()) << mission.missionFile << ": " << target.x << ", " << target.y;
            EXPECT_TRUE(reached.insert(house->first).second)
                << mission.missionFile << " counts a house twice";
        }
    }
}

TEST(GameTables, ABookMissionForTheFirstChapter) {
    const GameTables& tables = shippedTables();
    ASSERT_EQ(tables.book.chapters.size(), 40);
    ASSERT_EQ(tables.book.ftueChapters.size(), 3);
    EXPECT_EQ(tables.book.chapters[12].levels[1].timeLeft, 0) << "a second that every won run has left";

    const BookMissionRecord* record =
        chooseBookMission(tables.bookMissions, tables.book.chapters.front().mission, std::nullopt);
    ASSERT_NE(record, nullptr);
    const auto mission = readBookMission(record->data);
    ASSERT_TRUE(mission);
    EXPECT_EQ(mission->stars.size(), 5);
    EXPECT_EQ(mission->roadblocks.size(), 8);
    EXPECT_EQ(mission->time, 22);
}

TEST(GameTables, TheServerCompletesItsRowsFromTheTables) {
    TableReport report;
    const pelk::Json sent = composeServerConfiguration(SOURCE_DIR "/data/server", shippedTables(), report);
    for (const TableProblem& problem : report) ADD_FAILURE() << describe(problem);

    double longest = 0;
    for (const pelk::Json& entry : sent["buildings"]) {
        const std::string id = *pelk::readText(entry, "id");
        const StructureRecord& record = *shippedTables().structures.find(id);
        const double buildTime = pelk::readNumber(entry, "build_time").value_or(0);
        EXPECT_EQ(pelk::readInt(entry, "price"), record.price) << id;
        EXPECT_EQ(entry["upgrades"].size(), record.upgrades.size()) << id;
        EXPECT_GT(buildTime, 0) << id;
        if (record.minLevel == 1) {
            EXPECT_LE(buildTime, 60) << id << " is one of the first houses";
        }
        longest = std::max(longest, buildTime);
    }
    EXPECT_LE(longest, 12 * 3600) << "a night is long enough";

    for (const pelk::Json& entry : sent["flotilla"]) {
        const FloatRecord& record = *shippedTables().floats.find(*pelk::readText(entry, "id"));
        if (!entry.contains("required_tech")) continue;
        for (const std::string id : entry["required_tech"]) {
            const StructureRecord* structure = shippedTables().structures.find(id);
            ASSERT_NE(structure, nullptr) << id;
            EXPECT_LE(structure->minLevel, record.minLevel) << record.id << " waits for " << id;
        }
    }
}

}  // namespace
}  // namespace vandrel
