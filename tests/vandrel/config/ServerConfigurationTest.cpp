#include "vandrel/config/server/serverConfiguration.h"

#include "quarlo/FrameworkTest.h"
#include "quarlo/localization/Localization.h"
#include "support/source.h"
#include "vandrel/config/readTables.h"
#include "vandrel/config/server/ConfigHelper.h"

#include <algorithm>
#include <functional>
#include <random>

namespace vandrel {
namespace {

using pelk::Json;

class ServerConfigurationTest : public quarlo::FrameworkTest {
protected:
    static Json shipped(const GameTables& tables) {
        TableReport report;
        return composeServerConfiguration(test::source("data/server"), tables, report);
    }
    void merge(const char* configuration) {
        ConfigHelper::mergeIntoConfig(pelk::parseJson(configuration).value(), tables);
    }

    GameTables tables = readTables();
};

TEST_F(ServerConfigurationTest, OurOwnBringsBuildingTimesAndGoods) {
    const int price = tables.structures.find("library_2")->price;
    const GameText name = tables.structures.find("library_2")->name;
    const Json configuration = shipped(tables);
    ConfigHelper::mergeIntoConfig(configuration, tables);

    for (const std::string& line : logLines) ADD_FAILURE() << line;
    for (const StructureRecord& house : tables.structures) {
        for (const std::string& next : house.upgrades)
            EXPECT_GT(tables.structures.find(next)->buildTime, 0) << next << " opens at once";
    }
    for (const FloatRecord& record : tables.floats)
        EXPECT_EQ(record.buildTime > 0, record.special != SpecialFloat::mayor) << record.id;
    EXPECT_EQ(tables.structures.find("library_2")->price, price);
    EXPECT_EQ(tables.structures.find("library_2")->name, name);
    EXPECT_EQ(tables.floats.find("disco_3")->requiredTech, std::vector<std::string>{"dance_studio_1"});
    EXPECT_EQ(tables.floats.find("disco_3")->category, "floats");
    EXPECT_EQ(tables.shops.inapps.size(), 4);
    ASSERT_EQ(tables.shops.packs.size(), 6);
    EXPECT_EQ(tables.shops.packs.back().duration, 86400);
    EXPECT_EQ(tables.shops.packs.back().boost, 2);
    EXPECT_EQ(shipped(tables), configuration) << "nothing else has changed";
}

TEST_F(ServerConfigurationTest, ABrokenRowChangesNothingAndTheOthersStillCount) {
    ConfigHelper::mergeIntoConfig(shipped(tables), tables);
    const double buildTime = tables.structures.find("library_1")->buildTime;
    merge(R"({
        "buildings": [{"id": "library_1", "price": "cheap", "build_time": 5},
                      {"id": "library_2", "price": -500},
                      {"id": "library_3", "price": 1, "fun_radius": 99999999},
                      {"id": "library_3", "price": "7000", "build_time": "60", "upgrades": ["palace"]},
                      {"id": "palace", "price": 1}, "house"],
        "flotilla": {"disco_1": 5},
        "shop": {"stands": ["palace", "plot", "froyo_stand_decor"]},
        "packs": [{"id": "free", "type": "coins", "amount": 100, "price": 0, "enabled": "true"},
                  {"id": "odd", "type": "coins", "amount": 100, "price": "ten", "enabled": "true"},
                  {"id": "empty", "type": "coins", "price": 10, "enabled": "true"},
                  {"id": "unknown", "type": "confetti", "amount": 5, "price": 10, "enabled": "true"},
                  {"id": "slow", "type": "boost", "price": 10, "amount": "3600;1", "enabled": "true"},
                  {"id": "endless", "type": "boost", "price": 10, "amount": "2", "enabled": "true"},
                  {"id": "good", "type": "boost", "price": "10", "amount": "3600;2.5", "enabled": "true"}],
        "designer_parts": [{"id": "hair_08", "price": "many", "currency": "premium"},
                           {"id": "hair_07", "price": 5, "currency": "shells"}],
        "buildersbylevel": {"1": 3, "two": 4},
        "mission_config": [{"mission_id": "book_mission_1", "data": "stars everywhere"}]
    })");

    EXPECT_EQ(tables.structures.find("library_1")->buildTime, buildTime);
    EXPECT_GT(tables.structures.find("library_2")->price, 0);
    EXPECT_EQ(tables.structures.find("library_3")->price, 7000);
    EXPECT_EQ(tables.structures.find("library_3")->buildTime, 60);
    EXPECT_TRUE(tables.structures.find("library_3")->upgrades.empty());
    EXPECT_EQ(tables.floats.find("disco_1")->buildTime, 20);
    EXPECT_EQ(tables.shops.shop["stands"], std::vector<std::string>{"froyo_stand_decor"});
    ASSERT_EQ(tables.shops.packs.size(), 1);
    EXPECT_EQ(tables.shops.packs.front().boost, 2.5);
    EXPECT_EQ(tables.designer.prices.at("hair_08").price, 800) << "what can't be read isn't free";
    EXPECT_EQ(tables.designer.prices.at("hair_07").currency, Currency::coins);
    EXPECT_EQ(tables.player.buildersByLevel, readTables().player.buildersByLevel);
    EXPECT_EQ(tables.bookMissions.size(), readTables().bookMissions.size());
    EXPECT_TRUE(logged("No structure with id palace available in local config"));
}

TEST_F(ServerConfigurationTest, NumbersAndSwitchesFollowTheServerWhereTheyMay) {
    using Value = std::function<double(const GameTables&)>;
    const Value refund = [](const GameTables& t) { return t.misc.disableRefund; };
    const Value rating = [](const GameTables& t) { return t.services.rateApp.enabled; };
    const Value gem = [](const GameTables& t) { return t.misc.premiumToCoins; };
    const Value lowest = [](const GameTables& t) { return t.misc.ctpMinLevel; };
    const Value saving = [](const GameTables& t) { return t.misc.syncTime; };
    const Value cars = [](const GameTables& t) { return t.misc.carDensity; };
    const Value pickups = [](const GameTables& t) { return t.misc.snakePowerupsCount; };
    const Value coins = [](const GameTables& t) { return t.player.startCoins; };
    const Value slowdown = [](const GameTables& t) { return t.misc.flotillaSlowdownFromProtesters; };
    const GameTables before = tables;
    struct Case {
        const char* name;
        const char* custom;
        const Value& value;
        double expected;
    };
    const Case cases[] = {
        {"a number is text", R"({"startcoins": {"value": "77"}})", coins, 77},
        {"less than no coins", R"({"startcoins": {"value": "-5"}})", coins, 77},
        {"what divides can't be zero", R"({"premium_to_coins": {"value": "0"}})", gem, gem(before)},
        {"protesters can't halt a parade for ever",
         R"({"flotilla_slowdown_from_protesters": {"value": "0"}})", slowdown, slowdown(before)},
        {"streets may be empty", R"({"car_density": {"value": "0"}})", cars, 0},
        {"more than a run can hold", R"({"snake_powerups_count": {"value": "1e8"}})", pickups,
         pickups(before)},
        {"the levels of the exchange can't meet", R"({"ctp_min_level": {"value": "70"}})", lowest,
         lowest(before)},
        {"not the server's business", R"({"sync_time": {"value": "1"}})", saving, saving(before)},
        {"a switch can be turned on", R"({"disable_refund": {"value": "true"}})", refund, 1},
        {"and not off", R"({"disable_refund": {"value": "false"}})", refund, 1},
        {"rating needs the server's word", R"({"rate_app_enabled": {"value": "true"}})", rating, 1},
        {"each time", "{}", rating, 0},
    };
    tables.misc.disableRefund = false;
    for (const Case& c : cases) {
        merge(("{\"custom\": " + std::string(c.custom) + "}").c_str());
        EXPECT_EQ(c.value(tables), c.expected) << c.name;
    }
}

TEST_F(ServerConfigurationTest, ListsByLevelBeginWithTheFirst) {
    merge(R"({"buildersbylevel": {"2": 3, "3": "4"}, "buildersprice": {"5": 40, "4": 20, "1": 1},
              "floatsbylevel": {}})");
    EXPECT_EQ(tables.player.buildersByLevel, (std::vector<double>{0, 3, 4}));
    EXPECT_EQ(tables.player.buildersPrice, (std::vector<double>{1, 1, 1, 20, 40}));
    EXPECT_EQ(tables.player.extraFloatsByLevel, readTables().player.extraFloatsByLevel);
}

TEST_F(ServerConfigurationTest, StoryAndTexts) {
    const quarlo::LocalizedString title = quarlo::tr("SHOP_TAB_COINS", "Currency");
    merge(R"({
        "localizations": {"en": {"SHOP_TAB_COINS": "Treasure"}, "de": {"SHOP_TAB_COINS": "Schatz"}},
        "custom": {"server_book_rewards": {"value": "true"},
                   "default_club_billboard_position": {"value": "12,190,1;14,-190,2"}},
        "book_rewards_v2": [{"chapter": "chapter_02", "level_id": "2", "time_left": -1, "reward_coins": 0,
                             "reward_gems": 4, "lost_flotillas": "1"},
                            {"chapter": "chapter_02", "level_id": 4, "time_left": 1},
                            {"chapter": "chapter_03", "level_id": 1, "time_left": "soon", "lost_flotillas": 2,
                             "reward_coins": -7, "reward_gems": 3}],
        "mission_config": [{"mission_id": "book_mission_1", "min_version": "12", "data": "{\"time\": 5}"},
                           {"mission_id": "book_mission_1", "min_version": 12, "data": "{\"time\": 6}"}],
        "daily_rewards": [{"day": "2", "currency": "gems", "amount": "9"}, {"day": 99, "amount": 1},
                          {"day": 3, "currency": "premium", "amount": 1}]
    })");

    EXPECT_EQ(title.get(), "Treasure");
    EXPECT_EQ(tables.services.defaultClub.billboardPosition, (std::vector<double>{12, 190, 1, 14, 190, 2}));
    const StarLevel& star = tables.book.chapters[1].levels[1];
    EXPECT_FALSE(star.timeLeft || star.rewardCoins);
    EXPECT_EQ(star.rewardGems, 4);
    EXPECT_EQ(star.lostFlotillas, 1);
    const StarLevel& mended = tables.book.chapters[2].levels[0];
    EXPECT_FALSE(mended.timeLeft || mended.rewardCoins) << "what can't be read is gone, the rest counts";
    EXPECT_EQ(mended.lostFlotillas, 2);
    EXPECT_EQ(mended.rewardGems, 3);
    EXPECT_EQ(tables.bookMissions.size(), readTables().bookMissions.size() + 1);
    EXPECT_EQ(tables.bookMissions.back().data, "{\"time\": 6}");
    EXPECT_EQ(tables.shops.dailyRewards[1].amount, 9);
    EXPECT_EQ(tables.shops.dailyRewards[1].currency, Currency::gems);
    EXPECT_EQ(tables.shops.dailyRewards[2].currency, Currency::coins) << "any other word";
    EXPECT_EQ(tables.shops.dailyRewards.size(), readTables().shops.dailyRewards.size());
}

/// Puts something else in the place of one value, anywhere in the document.
void spoil(Json& document, std::mt19937& random) {
    static const Json oddities[] = {nullptr,
                                    true,
                                    -1,
                                    1e300,
                                    "",
                                    "-5",
                                    "nan",
                                    Json::array(),
                                    Json::object(),
                                    Json::array({1, "x", nullptr}),
                                    Json::object({{"id", 3}})};
    Json* place = &document;
    while (place->is_structured() && !place->empty() && random() % 8 != 0) {
        place = &*std::next(place->begin(), static_cast<std::ptrdiff_t>(random() % place->size()));
    }
    *place = oddities[random() % std::size(oddities)];
}

TEST_F(ServerConfigurationTest, WhateverArrivesPricesStayPrices) {
    std::mt19937 random(5);
    const Json good = shipped(tables);
    for (int i = 0; i < 300; ++i) {
        Json configuration = good;
        for (int faults = 0; faults < 12; ++faults) spoil(configuration, random);
        ConfigHelper::mergeIntoConfig(configuration, tables);

        for (const StructureRecord& record : tables.structures) {
            ASSERT_TRUE(record.price >= 0 && record.buildTime >= 0) << record.id;
        }
        for (const ShopPack& pack : tables.shops.packs) ASSERT_GT(pack.price, 0) << pack.id;
        for (const StoreProduct& product : tables.shops.inapps) ASSERT_GE(product.amount, 0) << product.id;
    }
}

}  // namespace
}  // namespace vandrel
