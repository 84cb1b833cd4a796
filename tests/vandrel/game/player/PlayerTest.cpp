#include "quarlo/audio/AudioService.h"
#include "support/hours.h"
#include "support/tones.h"
#include "vandrel/game/CityTest.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/player/LevelUps.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/SectionInventory.h"
#include "vandrel/game/player/TechTree.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/paying.h"
#include "vandrel/game/player/people/Persona.h"
#include "vandrel/game/player/prices.h"

#include <cmath>

namespace vandrel {
namespace {

using pelk::Json;

class PlayerTest : public CityTest {
protected:
    PlayerTest() { setTime(1.8e9); }

    void setTime(double time) {
        platform.clock.setWallClock([time] { return time; });
    }
    /// As a save gives it back.
    std::shared_ptr<Player> restored(Json record) {
        record["__id"] = quarlo::typeId(Player::kClassName);
        quarlo::Deserializer deserializer;
        deserializer.setCreationTable(
            {quarlo::Deserializer::makes<Player>(), quarlo::Deserializer::makes<SectionInventory>(),
             quarlo::Deserializer::makes<SectionItem>(), quarlo::Deserializer::makes<Settings>(),
             quarlo::Deserializer::makes<TechTree>(), quarlo::Deserializer::makes<FriendManager>()});
        return std::dynamic_pointer_cast<Player>(deserializer.deserialize({{"player", record}}).at("player"));
    }
};

TEST_F(PlayerTest, WaitingAndCoinsHaveTheirPriceInGems) {
    const MiscSettings& misc = tables().misc;
    struct Wait {
        double seconds, gems;
    };
    for (const Wait wait : {Wait{0, 0}, {60, 1}, {300, 1}, {3600, 11}, {5 * 3600, 36}, {day, 69}}) {
        EXPECT_EQ(std::ceil(convertTimeToPremium(wait.seconds, misc)), wait.gems)
            << wait.seconds << " seconds";
    }
    struct Coins {
        int level;
        double coins, gems;
    };
    for (const Coins sum : {Coins{1, 500, 1}, {1, 501, 2}, {7, 500, 1}, {20, 10000, 13}, {99, 2000, 1}}) {
        EXPECT_EQ(convertCoinsToPremium(sum.coins, sum.level, misc), sum.gems)
            << sum.coins << " at " << sum.level;
    }
    struct Reward {
        int level;
        double coins;
    };
    for (const Reward reward : {Reward{1, 1000}, {2, 1200}, {10, 4900}, {40, 37500}, {42, 40000}}) {
        EXPECT_EQ(getCoinsRewardForLevelUp(reward.level, misc), reward.coins) << "level " << reward.level;
    }
}

TEST_F(PlayerTest, StaminaComesBackWithTime) {
    struct Case {
        const char* name;
        Stamina before;
        double seconds;
        Stamina after;
    };
    const Case cases[] = {
        {"what is left over counts for the next point", {0, 0}, 650, {2, 50}},
        {"nothing is kept above the limit", {1, 250}, 700, {3, 0}},
        {"a full one does not gather time", {3, 0}, 299, {3, 0}},
        {"years away", {0, 10}, 1e10, {3, 0}},
    };
    for (const Case& c : cases) {
        const Stamina after = refilled(c.before, 3, 300, c.seconds);
        EXPECT_EQ(after.points, c.after.points) << c.name;
        EXPECT_DOUBLE_EQ(after.timer, c.after.timer) << c.name;
    }
}

TEST_F(PlayerTest, ANewLevelPaysOnceTheCityIsFree) {
    std::vector<std::string> heard;
    quarlo::events().listen({LevelUps::EVENTS::ClosedLevelupPopup, GameEvents::SCREEN_FREED},
                            [&heard](const quarlo::Event& event) {
                                heard.emplace_back(event.getName());
                                return quarlo::Events::Then::listenOn;
                            });
    levelUps().dequeueLevelupPopup();
    EXPECT_EQ(heard, std::vector<std::string>{"screenFreed"}) << "nothing was queued";

    heard.clear();
    levelUps().advanceLevel();
    levelUps().advanceLevel();
    levelUps().dequeueLevelupPopup();
    levelUps().dequeueLevelupPopup();
    heard.clear();
    runFrames(3, 1);
    EXPECT_EQ(wallet().getCoins(), getCoinsRewardForLevelUp(3, tables().misc))
        << "two levels share one popup";
    EXPECT_EQ(heard, (std::vector<std::string>{"closedLevelupPopup", "screenFreed"}));
}

TEST_F(PlayerTest, ShortagesAreOfferedAndGoOnInTheSameCityOnly) {
    Then bought;
    screens().offerCoins = [&bought](double, Then then, const Then&) { bought = std::move(then); };
    int paid = 0;
    wallet().addCoins(10);
    withCoins(10, [&paid] { ++paid; });
    EXPECT_EQ(paid, 1);
    withCoins(11, [&paid] { ++paid; });
    EXPECT_EQ(paid, 1) << "the player has not answered";
    bought();
    EXPECT_EQ(paid, 2);
    game.gameController.setCity(std::make_shared<City>());
    bought();
    EXPECT_EQ(paid, 2);
}

TEST_F(PlayerTest, TheRecordComesBackWithWhatNewerVersionsWrote) {
    Player& before = getPlayer();
    before.getWallet().addCoins(0.5);
    before.getPersona().setData("Ann", "female", Persona::GeoLocation{52.5, 13.4});
    before.getPersona().setMood("mood_7");
    before.setDailyReward(4, 1.8e9);
    before.setLastParadeLaunch({-4, 178}, 1);
    before.setActionState(ActionStates::ShopController, 2);
    before.setPermanentTrigger(PermanentTriggers::USE_FULL_CONSTRUCTION_TIME, 1);
    before.getMissionData()["me"] = {{"mission_index", 3}};
    before.getPersona().setSocialInfo("fb", {"1", "Ann B", std::nullopt});
    before.getSectionInventory().addItem("mayor");
    before.getSectionInventory().getFlotillaOrder() = before.getSectionInventory().getItems();
    before.denyAppRate();
    Json record = quarlo::saved(before);
    record["pets"] = {{"dog", 1}};
    record["sectionInventory"]["trailers"] = 2;

    const std::shared_ptr<Player> after = restored(record);
    Json again = quarlo::saved(*after);
    EXPECT_EQ(again["firstTimeKeysGiven"], true);
    EXPECT_EQ(again["keys"].size(), tables().keys.size());
    for (Json* changed : {&record, &again}) {
        changed->erase("firstTimeKeysGiven");
        changed->erase("keys");
    }
    EXPECT_EQ(nlohmann::json(again), nlohmann::json(record)) << "the order of members doesn't count";
    EXPECT_EQ(after->getSectionInventory().getFlotillaOrder(), after->getSectionInventory().getItems());
    const std::shared_ptr<Player> later = restored(quarlo::saved(*after));
    EXPECT_EQ(later->getWallet().getKeys(), after->getWallet().getKeys()) << "keys are given once";
}

TEST_F(PlayerTest, NobodyLearnsWhereExactlyThePlayerIs) {
    getPlayer().getPersona().setLocation({52.52437, -13.41053});
    const Json told = quarlo::saved(getPlayer());
    EXPECT_EQ(told["location"], Json({52.5, -13.4}));
    Json older = told;
    older["location"] = {52.52437, -13.41053};
    EXPECT_EQ(quarlo::saved(*restored(older))["location"], told["location"]);
}

TEST_F(PlayerTest, ADamagedRecordKeepsItsFallbacks) {
    const std::shared_ptr<Player> empty = restored(Json::object());
    EXPECT_EQ(empty->getWallet().getCoins(), tables().player.startCoins);
    EXPECT_EQ(empty->getPersona().getMood(), "mood_1");
    EXPECT_EQ(empty->getMaxStamina(), Player().getMaxStamina()) << "parades must stay possible";
    EXPECT_TRUE(empty->getSettings().isMusicEnabled());
    EXPECT_TRUE(empty->getFriendMarks().getFriendsFilterOption("their"));

    const std::shared_ptr<Player> odd = restored({{"coins", "lots"},
                                                  {"premium", -5},
                                                  {"level", 0},
                                                  {"builders", 99},
                                                  {"maxBuilders", 4},
                                                  {"staminaTimer", -1e12},
                                                  {"keys", 7},
                                                  {"lastParadeLaunch", {{"x", 4}, {"y", 178}, {"dir", 9}}}});
    EXPECT_EQ(odd->getWallet().getCoins(), tables().player.startCoins);
    EXPECT_EQ(odd->getWallet().getPremium(), 0);
    EXPECT_EQ(odd->getLevelUps().getLevel(), 1);
    EXPECT_EQ(odd->getCrew().getBuilders().free, 4);
    odd->update(1, Player::Passing::advance);
    EXPECT_EQ(odd->getStamina(), 0) << "time takes no energy away";
    EXPECT_FALSE(odd->getLastParadeLaunch()) << "no street leads there";
}

TEST_F(PlayerTest, MusicThatWasSwitchedOffStaysOffAfterARestart) {
    test::writeTone(folder + "town.ogg", 400, 1);
    framework.config.audio.music["town"] = {.filename = folder + "town.ogg", .loop = true};
    quarlo::AudioService& audio = quarlo::audioService();
    const auto isPlaying = [&audio] {
        audio.playSecondaryBGM("town");
        return audio.getSecondaryBGM("town")->isPlaying();
    };
    EXPECT_TRUE(isPlaying());
    playerSettings().enableMusic(false);
    const Json saved = quarlo::saved(getPlayer());
    audio.enableMusic(true);  // as every start begins
    EXPECT_FALSE(restored(saved)->getSettings().isMusicEnabled());
    EXPECT_FALSE(isPlaying());
}

TEST_F(PlayerTest, WhatNewcomersGetIsNoGiftToOthers) {
    tablesToChange().player.maxBuilders = 5;
    EXPECT_EQ(Player().getCrew().getBuilders().total, 5);
    EXPECT_EQ(restored({{"maxBuilders", 3}})->getCrew().getBuilders().total, 3);
    EXPECT_EQ(restored({{"maxBuilders", 0}})->getCrew().getBuilders().total, 1) << "somebody has to build";
}

TEST_F(PlayerTest, AFriendsCityWaitsADayForTheNextParade) {
    friendMarks().setGuestParadeTime("bob");
    setTime(1.8e9 + 1000);
    EXPECT_FALSE(friendMarks().canLaunchGuestParade("bob").allowed);
    EXPECT_EQ(friendMarks().canLaunchGuestParade("bob").secondsLeft, day - 1000);
    friendMarks().setGuestParadeTime("bob");
    setTime(1.8e9 + day);
    EXPECT_TRUE(friendMarks().canLaunchGuestParade("bob").allowed) << "a refused parade starts no new wait";
    setTime(1.7e9);
    EXPECT_TRUE(friendMarks().canLaunchGuestParade("bob").allowed)
        << "nobody waits for a clock that was wrong";
}

TEST_F(PlayerTest, FloatsAreBuiltUsedUpAndNeedSlots) {
    SectionInventory& floats = sectionInventory();
    const FloatRecord& record = *std::ranges::find_if(
        tables().floats, [](const FloatRecord& candidate) { return candidate.itemCount.value_or(0) > 1; });

    const auto gift = floats.addItem(record.id, SectionInventory::Origin::gift);
    EXPECT_TRUE(gift->isConstructing());
    getPlayer().update(5);
    EXPECT_FALSE(gift->isConstructing()) << "a second, until the tutorial is done";
    EXPECT_TRUE(floats.use(gift));
    EXPECT_FALSE(floats.hasItems()) << "a gift joins one parade";

    EXPECT_EQ(floats.getUnlockedFloatCount(), 3);
    EXPECT_EQ(floats.getPriceForNextFloatUnlock(), 52);
    floats.unlockFloat();
    EXPECT_EQ(floats.getUnlockedFloatCount(), 4);
    EXPECT_EQ(floats.getPriceForNextFloatUnlock(), 0) << "the next level with more slots is too far away";
    while (playerLevel() < 7) levelUps().advanceLevel();
    EXPECT_EQ(floats.getUnlockedFloatCount(), 4) << "the level gives what was bought";
}

TEST_F(PlayerTest, TheLastBuildingUnlocksAFloat) {
    StructureRecord& hall = kind("hall", "structure");
    hall.tech = {"hall_b"};
    kind("hall_b", "structure");
    kind("yard", "structure");
    FloatRecord needy;
    needy.id = "needy";
    needy.requiredTech = {"hall_b", "yard"};
    ASSERT_TRUE(tablesToChange().floats.add(needy));

    std::vector<std::string> unlocked;
    quarlo::events().listen<UnlockedFloat>([&unlocked](const UnlockedFloat& unlock) {
        unlocked.push_back(unlock.id);
        return quarlo::Events::Then::listenOn;
    });
    techTree().addBuilt("hall");
    EXPECT_FALSE(techTree().haveTechForFloat("needy"));
    techTree().addBuilt("yard");
    EXPECT_EQ(unlocked, std::vector<std::string>{"needy"});
}

}  // namespace
}  // namespace vandrel
