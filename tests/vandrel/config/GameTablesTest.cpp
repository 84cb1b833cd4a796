#include "vandrel/config/GameTables.h"

#include "pelk/base/Json.h"
#include "support/source.h"
#include "vandrel/config/avatar.h"
#include "vandrel/config/floats.h"
#include "vandrel/config/readTables.h"
#include "vandrel/config/server/serverConfiguration.h"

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
    static const GameTables tables = readTables();
    return tables;
}

TEST(GameTables, ShipWithoutAFault) {
    TableReport report;
    (void)loadGameTables(test::source("data"), report);
    for (const TableProblem& problem : report) ADD_FAILURE() << describe(problem);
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

TEST(GameTables, NewPlayersOwnWhatTheyWear) {
    const DesignerTables& designer = shippedTables().designer;
    std::set<std::string> priced;
    const auto prices = pelk::Json::parse(std::ifstream(test::source("data/server/designer_parts.json")));
    for (const pelk::Json& row : prices) priced.insert(row["id"]);
    for (const auto& [gender, set] : designer.sets) {
        for (const auto& [category, list] : designer.allParts) {
            const auto place = set.find(category);
            const std::string& worn =
                list.at(place == set.end() ? 0 : static_cast<size_t>(place->second) - 1);
            EXPECT_FALSE(priced.contains(worn)) << gender << " players start in " << worn;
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

TEST(GameTables, AFloatBoughtLateCostsAllItsSteps) {
    const Catalogue<FloatRecord>& floats = shippedTables().floats;
    for (const FloatRecord& first : floats) {
        if (first.level != 1) continue;
        int sum = 0;
        for (const std::string& id : floatFamily(floats, first.id)) {
            sum += floats.find(id)->price;
            EXPECT_EQ(getFullPrice(floats, id), sum) << id;
        }
    }
}

TEST(GameTables, EveryLevelUpToFortyBringsSomethingNew) {
    const GameTables& tables = shippedTables();
    const auto unlocksAt = [](int level) {
        return [level](const auto& thing) { return thing.minLevel == level; };
    };
    const std::vector<double>& builders = tables.player.buildersByLevel;
    const auto buildersAt = [&](int level) {
        return builders.at(std::min(static_cast<std::size_t>(level), builders.size()) - 1);
    };
    for (int level = 1; level <= 40; ++level) {
        const auto isNew = unlocksAt(level);
        const bool moreBuilders = level > 1 && buildersAt(level) > buildersAt(level - 1);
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

    std::set<std::string> sold;
    for (const auto& [tab, floats] : shops.flotillaShop) sold.insert(floats.begin(), floats.end());
    for (const FloatRecord& record : shippedTables().floats) {
        EXPECT_EQ(sold.contains(record.id), record.special != SpecialFloat::mayor) << record.id;
    }
}

pelk::Json readSource(const char* path) {
    std::ifstream file(test::source(path));
    return pelk::parseJson(std::string{std::istreambuf_iterator<char>(file), {}}).value();
}

/// What nobody asks for is misspelt, and missing where it should be heard or seen.
TEST(GameTables, HoldNoSoundAndNoEffectThatTheGameDoesNotAskFor) {
    std::set<std::string> asked = test::quotedIn("src");
    for (const PowerupRecord& powerup : shippedTables().powerups) {
        if (powerup.particles) asked.insert(*powerup.particles);
    }
    const auto expectAsked = [&asked](const auto& entries, const char* file) {
        for (const auto& [key, entry] : entries) EXPECT_TRUE(asked.contains(key)) << file << ", " << key;
    };
    expectAsked(shippedTables().audio.sounds, "audio.json");
    expectAsked(shippedTables().audio.music, "audio.json");
    expectAsked(shippedTables().overlays.particles, "particles.json");
}

/// Whoever puts the phone away while the helper explains something keeps the story that was just won.
TEST(GameTables, NoExplanationHoldsBackASave) {
    const pelk::Json explanations = readSource("data/explanations.json");
    for (const auto& [id, explanation] : explanations.items())
        EXPECT_EQ(explanation.dump().find("disable_saving"), std::string::npos) << id;
}

/// The houses of a new city: their cells by anchor.
std::map<std::pair<int, int>, quarlo::Footprint> startCityHouses() {
    const pelk::Json city = readSource("art/map/start_city.json");
    std::map<std::pair<int, int>, quarlo::Footprint> houses;
    for (const char* kind : {"Building", "Venue"}) {
        for (const auto& [id, places] : city[kind].items()) {
            const StructureRecord* structure = shippedTables().structures.find(id);
            EXPECT_NE(structure, nullptr) << id;
            if (!structure) continue;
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

TEST(GameTables, ParadeMissionsLeadThroughTheWholeTownAndFartherAsItGrows) {
    const quarlo::Cell center = shippedTables().misc.centerOfMap;
    const auto isFar = [center](quarlo::Cell house) {
        return std::hypot(house.x - center.x, house.y - center.y) > 25;
    };
    std::map<std::pair<bool, bool>, int> quarters;
    int all = 0;
    for (const ParadeMissionRecord& mission : shippedTables().paradeMissions) {
        const int level = mission.minLevel.value_or(1);
        if (level < 10) {
            EXPECT_TRUE(std::ranges::none_of(mission.buildings, isFar)) << mission.missionFile;
        }
        for (const quarlo::Cell house : mission.buildings) {
            ++quarters[{house.x > center.x, house.y > center.y}];
            ++all;
        }
    }
    EXPECT_EQ(quarters.size(), 4u);
    for (const auto& [side, count] : quarters) {
        EXPECT_GT(count, all / 10) << "a quarter that parades hardly see: " << side.first << side.second;
    }
    const auto& last = shippedTables().paradeMissions.back();
    EXPECT_TRUE(std::ranges::any_of(last.buildings, isFar)) << last.missionFile;
}

TEST(GameTables, EveryChapterHasAMissionThatCanBeRead) {
    const GameTables& tables = shippedTables();
    for (const Chapter& chapter : tables.book.chapters) {
        const BookMissionRecord* record =
            chooseBookMission(tables.bookMissions, chapter.mission, std::nullopt);
        ASSERT_NE(record, nullptr) << chapter.id;
        const auto mission = readBookMission(record->data);
        ASSERT_TRUE(mission) << chapter.id;
        EXPECT_GT(mission->time.value_or(0), 0) << chapter.id;
        EXPECT_FALSE(chapter.levels.empty()) << chapter.id << " has no stars to win";
    }
}

TEST(GameTables, TheServerCompletesItsRowsFromTheTables) {
    TableReport report;
    const pelk::Json sent = composeServerConfiguration(test::source("data/server"), shippedTables(), report);
    for (const TableProblem& problem : report) ADD_FAILURE() << describe(problem);

    double longest = 0;
    for (const pelk::Json& entry : sent["buildings"]) {
        const std::string id = *pelk::readText(entry, "id");
        const StructureRecord& record = *shippedTables().structures.find(id);
        const double buildTime = pelk::readNumber(entry, "build_time").value_or(0);
        EXPECT_EQ(pelk::readInt(entry, "price"), record.price) << id;
        EXPECT_EQ(entry["upgrades"].size(), record.upgrades.size()) << id;
        EXPECT_GT(buildTime, 0) << id;
        const quarlo::Footprint ground = record.variations.front().front().size;
        if (record.minLevel == 1 && ground == quarlo::Footprint{2, 2}) {
            EXPECT_LE(buildTime, 5 * 60) << id << " is one of the first houses";
        }
        if (record.level == 1 && ground == quarlo::Footprint{4, 4}) {
            EXPECT_GE(buildTime, 16 * 3600) << id << " would be done on the first day";
        }
        longest = std::max(longest, buildTime);
    }
    EXPECT_LE(longest, 2 * 24 * 3600) << "nobody waits for longer than a weekend";

    std::set<std::string> waiting;  // for a building
    for (const pelk::Json& entry : sent["flotilla"]) {
        const FloatRecord& record = *shippedTables().floats.find(*pelk::readText(entry, "id"));
        if (!entry.contains("required_tech")) continue;
        waiting.insert(record.id);
        for (const std::string id : entry["required_tech"]) {
            const StructureRecord* structure = shippedTables().structures.find(id);
            ASSERT_NE(structure, nullptr) << id;
            EXPECT_LE(structure->minLevel, entry["min_level"]) << record.id << " waits for " << id;
        }
    }
    for (const Chapter& chapter : shippedTables().book.chapters) {
        const auto* record = chooseBookMission(shippedTables().bookMissions, chapter.mission, std::nullopt);
        const auto mission = readBookMission(record->data);
        for (const auto& [id, count] : mission->requiredSections) {
            EXPECT_FALSE(waiting.contains(id)) << id << " is out of reach in a town without grey houses";
        }
    }
}

}  // namespace
}  // namespace vandrel
