#include "support/hours.h"
#include "vandrel/game/ReturningPlayerTest.h"

#include "pelk/files/files.h"
#include "quarlo/map/camera/CameraController.h"
#include "vandrel/game/AppLife.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/map/manipulators/builders.h"
#include "vandrel/game/map/missions/BookMissionController.h"
#include "vandrel/game/map/street/Roadworks.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/Venue.h"
#include "vandrel/game/player/ActionState.h"
#include "vandrel/game/player/Crew.h"
#include "vandrel/game/player/LevelUps.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/SectionInventory.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/prices.h"

#include <chrono>
#include <filesystem>
#include <fstream>
#include <functional>
#include <string>
#include <thread>
#include <utility>
#include <vector>

namespace vandrel {
namespace {

namespace fs = std::filesystem;
using pelk::Json;

constexpr double year = 365 * 24 * hour;

/// For each save the city lives for a second.
nlohmann::json withoutTime(const Json& state) {
    nlohmann::json still = state;
    for (auto& structure : still["gameController"]["mapobjects"]) {
        for (const char* changing : {"coins", "fun", "funTimer", "last_fun_seconds_ago"}) {
            structure.erase(changing);
        }
    }
    return still;
}

class SaveTest : public ReturningPlayerTest {
protected:
    static constexpr Cell seen{10, 40}, unseen{-10, 25};

    void setHousesInAndOutOfView() {
        setFirstCity({savedStructure("Building", "small_living_house_b_1", seen),
                      savedStructure("Building", "small_living_house_b_1", unseen)});
    }
    /// Nothing else is in view then.
    void look(Cell cell) {
        quarlo::CameraController& camera = quarlo::cameraController();
        camera.stopAllCoroutines();
        camera.lookAt(getMapController().getMap().getGeometry().getWorldPosFromCell(cell), 0.5);
        runFrames(2);
    }
    void pause(double seconds) {
        appLife().stop();
        now += seconds;
        appLife().start();
    }
    /// As a quest may that asks for floats.
    static void saveWhenAFloatIsBuilt() {
        quarlo::events().listen({FloatBuilt::name}, [](const auto&) {
            quarlo::events().fire(WorthSaving());
            return quarlo::Events::Then::listenOn;
        });
    }
    /// Somebody plays on, and never looks at the other houses.
    static void passTimeInView(double seconds) { city().updateVisibleMapObjects(seconds); }
};

TEST_F(SaveTest, ANewPlayerFindsTheFirstCityAndKeepsIt) {
    open();
    EXPECT_EQ(city().getMapObjects().size(), 2u);
    wallet().addCoins(123);
    const double coins = wallet().getCoins();
    leave();
    open();
    EXPECT_EQ(wallet().getCoins(), coins);
    EXPECT_EQ(city().getMapObjects().size(), 2u);
    EXPECT_TRUE(messages.empty());
}

TEST_F(SaveTest, WhatWasEarnedBeforeAPlacementOutlivesTheAppThatEndsDuringIt) {
    open();
    wallet().addCoins(123);
    const double coins = wallet().getCoins();
    ASSERT_TRUE(getStructureBuyer().start("trees_5_decor"));
    leave();
    open();
    EXPECT_EQ(wallet().getCoins(), coins);
    EXPECT_EQ(city().getMapObjects().size(), 2u) << "nobody has paid for the tree";
    EXPECT_FALSE(getStructureBuyer().isBuying());
}

TEST_F(SaveTest, WhatCouldNotBeSavedIsSavedAsSoonAsItMay) {
    open();
    quarlo::Hold step = getSyncController().holdSaving();
    wallet().addCoins(123);
    const double coins = wallet().getCoins();
    getSyncController().save();
    play(3);
    step.reset();
    play(2);
    kill();
    open();
    EXPECT_EQ(wallet().getCoins(), coins);
}

TEST_F(SaveTest, WhatWasPaidForStandsAlsoWhenTheAppIsKilledRightAfter) {
    beforeStart = [] { tablesToChange().structures.find("trees_5_decor")->minLevel = 0; };
    open();
    ASSERT_TRUE(getStructureBuyer().start("trees_5_decor"));
    getStructureBuyer().setPosition({10, 43});
    ASSERT_TRUE(getStructureBuyer().confirm());
    const double coins = wallet().getCoins();
    kill();
    open();
    EXPECT_NE(city().structureAt({10, 43}), nullptr);
    EXPECT_EQ(wallet().getCoins(), coins);
}

TEST_F(SaveTest, GemsFromACityThatWasGivenUpStayAtWhateverMomentTheyCome) {
    open();
    const double before = wallet().getPremium();
    leave();
    startLoading();
    int bags = 0;
    while (!cityLoader().isCityLoaded() && bags < 10000) {
        getSyncController().receiveGems({{"bag " + std::to_string(bags++), 1}});
        runFrames(1);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));  // the city is read beside the frames
    }
    EXPECT_EQ(wallet().getPremium(), before + bags);
    kill();
    open();
    EXPECT_EQ(wallet().getPremium(), before + bags) << "saved before the app was killed";
}

TEST_F(SaveTest, AScreenThatWasClosedStaysSoWhenTheAppIsKilledRightAfter) {
    open();
    setActionState(ActionStates::MoodPopup);
    getSyncController().save();
    kill();
    open();
    EXPECT_EQ(actionState().state, ActionStates::MoodPopup) << "this one was still open";
    setActionState();
    runFrames(2);
    kill();
    open();
    EXPECT_EQ(actionState().state, std::nullopt);
}

TEST_F(SaveTest, ALevelsRewardWaitsUntilThePlayerHasSeenIt) {
    open();
    const double coins = wallet().getCoins();
    levelUps().advanceLevel();
    for (int start = 0; start < 2; ++start) {
        leave();
        open();
        runFrames(3, 1);
        EXPECT_EQ(wallet().getCoins(), coins + getCoinsRewardForLevelUp(2, tables().misc))
            << "start " << start;
    }
}

TEST_F(SaveTest, WhatNewerVersionsWroteIsSavedAgain) {
    open();
    leave();
    Json state = savedGame();
    state["pets"] = {{"dog", 1}};
    state["gameController"]["weather"] = "sun";
    state["gameController"]["mapobjects"][0]["roof"] = "red";
    state["gameController"]["player"]["hats"] = 3;
    ASSERT_TRUE(quarlo::fileHandler().writeFile("user_data.json", state.dump(), quarlo::PathType::documents,
                                                {.checksum = true, .base64 = true}));
    open();
    leave();
    EXPECT_EQ(withoutTime(savedGame()), withoutTime(state));
}

TEST_F(SaveTest, LoadingACityPaysNothing) {
    setFirstCity({savedStructure("Building", "small_living_house_b_1", {10, 40}),
                  savedStructure("Improvement", "trees_5_decor", {10, 43})});
    open();
    const auto home = std::dynamic_pointer_cast<Building>(city().structureAt({10, 40}));
    EXPECT_EQ(home->getFun().current, 25) << "the tree cheers it up";
    EXPECT_EQ(wallet().getCoins(), tables().player.startCoins);
    home->addFun(5);
    EXPECT_GT(wallet().getCoins(), tables().player.startCoins) << "and parades pay as ever";
}

/// As the quests are: a service above the game, with a record of its own.
struct Diary : quarlo::Saved {
    std::string_view className() const override { return "test.Diary"; }
    Json serialize() const override { return {{"pages", pages}}; }
    void deserialize(const quarlo::SavedRecord& record) override { record.read("pages", pages); }

    int pages = 0;
};

TEST_F(SaveTest, ServicesAboveTheGameAreSavedAndRestBetweenCities) {
    Diary diary;
    bool isListening = false;
    beforeStart = [&] {
        cityLoader().addService({.name = "diary",
                                 .record = &diary,
                                 .stop = [&] { diary.pages = 0, isListening = false; },
                                 .start = [&] { isListening = true; }});
    };
    quarlo::events().listen({GameEvents::DESERIALIZATION_FINISHED}, [&](const auto&) {
        EXPECT_FALSE(isListening) << "what a load does is no play";
        return quarlo::Events::Then::listenOn;
    });
    open();
    EXPECT_TRUE(isListening);
    diary.pages = 7;
    leave();
    diary.pages = 99;
    open();
    EXPECT_EQ(diary.pages, 7);
    getSyncController().save();
    diary.pages = 8;
    cityLoader().reload();
    while (!cityLoader().isCityLoaded()) runFrames(1);
    EXPECT_EQ(diary.pages, 7);
    game.reset();
}

TEST_F(SaveTest, ServicesAboveTheGameBeginAnewWithWhatTheServerSays) {
    const Json fromServer = {{"custom", {{"startcoins", {{"value", "77"}}}}}};
    ASSERT_TRUE(quarlo::fileHandler().writeFile("config.json", fromServer.dump(), quarlo::PathType::documents,
                                                {.checksum = true, .base64 = true}));
    Diary diary;
    double heard = 0;
    beforeStart = [&] {
        cityLoader().addService({.name = "diary",
                                 .record = &diary,
                                 .stop = [&] { heard = tables().player.startCoins; },
                                 .start = [] {}});
    };
    open();
    EXPECT_EQ(heard, 77);
    game.reset();
}

TEST_F(SaveTest, ACityThatArrivesWhileAnotherOneOpensTakesItsPlace) {
    open();
    leave();
    Json other = savedGame();
    other["gameController"]["player"]["coins"] = 77;
    open();
    cityLoader().reload();
    runFrames(3);
    ASSERT_FALSE(cityLoader().isCityLoaded());
    ASSERT_TRUE(quarlo::fileHandler().writeFile("user_data.json", other.dump(), quarlo::PathType::documents,
                                                {.checksum = true, .base64 = true}));
    cityLoader().reload();
    while (!cityLoader().isCityLoaded()) runFrames(1);
    EXPECT_EQ(wallet().getCoins(), 77);
}

TEST_F(SaveTest, WhateverHappensToAHalfLoadedCityTheStoredOneStaysWhole) {
    std::vector<Json> trees;
    for (int i = 0; i < 8; ++i) trees.push_back(savedStructure("Improvement", "trees_5_decor", {10, 40 + i}));
    setFirstCity(trees);
    open();
    wallet().addCoins(123);
    const double coins = wallet().getCoins();
    leave();
    const nlohmann::json stored = withoutTime(savedGame());

    const auto isWhole = [&] {
        return city().getMapObjects().size() == trees.size() && wallet().getCoins() == coins;
    };
    const auto loadHalf = [&] {
        const auto count = [] { return city().getMapObjects().size(); };
        while (count() >= trees.size()) runFrames(1);
        while (count() < trees.size() / 2) runFrames(1);
        ASSERT_FALSE(cityLoader().isCityLoaded());
    };
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"the own city", [&] { startLoading(); }},
        {"a friend's",
         [&] {
             open();
             cityLoader().changeCity(std::make_shared<City>(Friend{"friend", Json::object()}),
                                     gameController().leaveCity());
         }},
        {"the way home",
         [&] {
             open();
             cityLoader().changeCity(std::make_shared<City>(), gameController().leaveCity());
         }},
    };
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"asked to save, and killed",
         [&] {
             getSyncController().save();
             kill();
         }},
        {"paused and killed", [&] { leave(); }},
        {"paused and woken up",
         [&] {
             appLife().stop();
             runFrames(2);
             appLife().start();
             finishLoading();
             EXPECT_TRUE(gameController().isRunning());
             EXPECT_TRUE(isWhole());
             kill();
         }},
        {"replaced by the server's",
         [&] {
             cityLoader().reload();
             finishLoading();
             EXPECT_TRUE(isWhole());
             kill();
         }},
    };
    for (const auto& [way, begin] : ways) {
        for (const auto& [end, happen] : ends) {
            SCOPED_TRACE(std::string(way) + ", " + end);
            framework.yieldHelper.slice = {};
            begin();
            loadHalf();
            happen();
            EXPECT_EQ(withoutTime(savedGame()), stored);
            open();
            EXPECT_TRUE(isWhole());
            leave();
        }
    }
}

TEST_F(SaveTest, AStructureThatNoVersionKnowsGivesItsBuilderBack) {
    open();
    const auto home = city().structureAt({10, 40});
    crew().reserveBuilder();
    home->startConstructionTimer(hour);
    leave();
    Json state = savedGame();
    EXPECT_EQ(state["gameController"]["player"]["builders"], 2);
    state["gameController"]["mapobjects"][0]["id"] = "castle_in_the_air";
    ASSERT_TRUE(quarlo::fileHandler().writeFile("user_data.json", state.dump(), quarlo::PathType::documents,
                                                {.checksum = true, .base64 = true}));
    open();
    EXPECT_EQ(city().getMapObjects().size(), 1u) << "the rest stands";
    EXPECT_EQ(crew().getBuilders().free, 3);
    leave();
    EXPECT_EQ(savedGame()["gameController"]["mapobjects"].back(), state["gameController"]["mapobjects"][0])
        << "a newer version knows it";
}

TEST_F(SaveTest, ADamagedSaveIsPutAsideAndThePlayerIsTold) {
    open();
    leave();
    const std::string saved = *pelk::files::read(documents() + "user_data.json");
    std::ofstream(documents() + "user_data.json") << saved.substr(0, saved.size() / 2);
    open();
    EXPECT_EQ(messages, std::vector<std::string>{"We couldn't open your city"});
    leave();
    EXPECT_EQ(pelk::files::read(documents() + "unreadable_1/user_data.json"),
              saved.substr(0, saved.size() / 2));
    messages.clear();
    open();
    EXPECT_TRUE(messages.empty()) << "the new city is a good one";
}

TEST_F(SaveTest, ACityFromBeforeVersionsWereCountedIsRefundedOnce) {
    open();
    const double gems = wallet().getPremium();
    leave();
    Json state = savedGame();
    state["gameController"].erase("versionCode");
    state["gameController"]["player"]["level"] = 3;
    state["gameController"]["mapobjects"].clear();
    ASSERT_TRUE(quarlo::fileHandler().writeFile("user_data.json", state.dump(), quarlo::PathType::documents,
                                                {.checksum = true, .base64 = true}));
    for (const char* start : {"the first", "the next"}) {
        open();
        EXPECT_EQ(wallet().getPremium(), gems + 12) << start;
        EXPECT_EQ(playerLevel(), 1) << start;
        EXPECT_EQ(city().getMapObjects().size(), 2u) << start;
        EXPECT_EQ(messages, std::vector<std::string>{"City refund!"}) << start;
        leave();
    }
}

TEST_F(SaveTest, AFullDiskIsToldOnceAndTheOldCityStays) {
    open();
    leave();
    open();
    wallet().addCoins(500);
    platform.fileWriter.finish();
    const std::string old = *pelk::files::read(documents() + "user_data.json");
    // Nobody can write a file where a folder lies.
    fs::create_directories(documents() + "user_data.json.new/full");
    for (int i = 0; i < 3; ++i) {
        getSyncController().save();
        platform.fileWriter.finish();
        runFrames(1);
    }
    EXPECT_EQ(messages, std::vector<std::string>{"Your city can't be saved"});
    EXPECT_EQ(pelk::files::read(documents() + "user_data.json"), old);

    fs::remove_all(documents() + "user_data.json.new");
    const double coins = wallet().getCoins();
    leave();
    open();
    EXPECT_EQ(wallet().getCoins(), coins);
}

TEST_F(SaveTest, AClockThatGoesWrongTakesAndGivesNothing) {
    beforeStart = [] { tablesToChange().roadworks.levelGate = 0; };
    struct Case {
        const char* name;
        double shift;
        bool isPaused;  ///< the app isn't closed meanwhile
    };
    const Case cases[] = {
        {"a minute back", -60, false},          {"a year back", -year, false},
        {"back to 1970", -1.79e9, false},       {"during a pause", -60, true},
        {"a year back during it", -year, true},
    };
    for (const Case& c : cases) {
        open();
        getPlayer().fillStamina();
        getPlayer().useStamina();
        getPlayer().setIAPVenueBoost(2, gameClock().getTime() + hour);
        getKeyController().clear();  // one may lie there
        const auto works = std::make_shared<Roadworks>(getMapController().getMap().getObjectLayer());
        works->setAppearTime(gameClock().getTime());
        works->setRemovalTime(gameClock().getTime() + hour);
        ASSERT_TRUE(getRoadworksController().addRoadworks(works, {1, 30}));
        const double coins = wallet().getCoins();
        appLife().stop();
        now += c.shift;
        if (c.isPaused) {
            appLife().start();
        } else {
            open();
        }
        EXPECT_EQ(getPlayer().getStamina(), getPlayer().getMaxStamina() - 1) << c.name;
        EXPECT_EQ(wallet().getCoins(), coins) << c.name;
        EXPECT_EQ(getPlayer().getIAPVenueBoost().multiplier, 2) << c.name;
        EXPECT_NEAR(getPlayer().getIAPVenueBoost().endTime - gameClock().getTime(), hour, 1) << c.name;
        ASSERT_EQ(getRoadworksController().getRoadworks().size(), 1u) << c.name;
        EXPECT_NEAR(getRoadworksController().getRoadworks().front()->getRemovalTime(),
                    gameClock().getTime() + hour, 1)
            << c.name;
        getRoadworksController().clear();
        leave();
        now -= c.shift;
    }
}

TEST_F(SaveTest, AClockThatIsPutRightJustBeforeTheCityStandsStillTakesAndGivesNothing) {
    struct Case {
        const char* name;
        double device, server;  ///< how far each moves the game's clock
    };
    const Case cases[] = {
        {"the device was a day behind", 0, day},
        {"it was a day ahead", 0, -day},
        {"somebody set it a day ahead, and the server has noticed", day, -day},
    };
    open();
    getPlayer().setIAPVenueBoost(2, gameClock().getTime() + hour);
    play(2);
    for (const Case& c : cases) {
        now += c.device;
        gameClock().setAdjustment(gameClock().getAdjustment() + c.server);
        for (int question = 0; question < 2; ++question) {
            getSyncController().hold();
            cityLoader().open();
        }
        EXPECT_EQ(getPlayer().getIAPVenueBoost().multiplier, 2) << c.name;
        EXPECT_NEAR(getPlayer().getIAPVenueBoost().endTime - gameClock().getTime(), hour, 20) << c.name;
        play(2);
    }
}

TEST_F(SaveTest, ABoughtBoostCountsUntilItsEndHoweverThePlayerWasAway) {
    const double perMinute = 10;
    beforeStart = [&] {
        StructureRecord& kind = *tablesToChange().structures.find("gray_building_venue_2x2");
        kind.coinsPerMinute = perMinute;
        kind.maxCoins = 1e6;
    };
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"the app was paused", [&] { pause(3 * hour); }},
        {"it was paused, and has something to save as it wakes up",
         [&] {
             sectionInventory().addItem("_80s_1")->startConstructionTimer(hour);
             pause(3 * hour);
         }},
        {"the app was closed",
         [&] {
             leave();
             now += 3 * hour;
             open();
         }},
        {"the player was at a friend's",
         [&] {
             Json home = gameController().leaveCity();
             cityLoader().changeCity(std::make_shared<City>(Friend{"friend", Json::object()}),
                                     Json::object());
             finishLoading();
             pause(3 * hour);
             cityLoader().changeCity(std::make_shared<City>(), std::move(home));
             finishLoading();
         }},
    };
    saveWhenAFloatIsBuilt();
    for (const auto& [way, goAway] : ways) {
        open();
        getPlayer().setIAPVenueBoost(2, gameClock().getTime() + hour);
        const auto venue = [] { return std::dynamic_pointer_cast<Venue>(city().structureAt({10, 44})); };
        look({10, 44});
        const double coins = venue()->getCoins();
        goAway();
        EXPECT_NEAR(venue()->getCoins() - coins, (2 + 1 + 1) * 60 * perMinute, 2) << way;
        EXPECT_EQ(getPlayer().getIAPVenueBoost().multiplier, 1) << way;
        leave();
    }
}

TEST_F(SaveTest, TheTimeAwayIsEverybodysHoweverThePlayerWasAway) {
    struct Case {
        const char* way;
        std::function<void()> goAway;
    };
    const Case cases[] = {
        {"the app was closed",
         [&] {
             leave();
             now += 8 * hour;
             open();
         }},
        {"the phone was in the pocket",
         [&] {
             appLife().stop();
             now += 8 * hour;
             appLife().start();
         }},
        {"it was in the pocket while a friend's city came",
         [&] {
             Json home = gameController().leaveCity();
             cityLoader().changeCity(std::make_shared<City>(Friend{"friend", Json::object()}),
                                     Json::object());
             appLife().stop();
             now += 8 * hour;
             appLife().start();
             finishLoading();
             cityLoader().changeCity(std::make_shared<City>(), std::move(home));
             finishLoading();
         }},
        {"the computer slept, and the game was killed as it woke up",
         [&] {
             now += 8 * hour;
             leave();
             open();
         }},
        {"it was in the pocket, and the game is killed as it wakes up with something to save",
         [&] {
             pause(8 * hour);
             kill();
             open();
         }},
        {"it was in the pocket, and is closed later",
         [&] {
             appLife().stop();
             now += 8 * hour;
             appLife().start();
             leave();
             open();
         }},
    };
    setHousesInAndOutOfView();
    saveWhenAFloatIsBuilt();
    for (const Case& c : cases) {
        open();
        look(seen);
        getPlayer().fillStamina();
        getPlayer().useStamina();
        sectionInventory().addItem("_80s_1")->startConstructionTimer(hour);
        const auto isBuilding = [](Cell cell) { return city().structureAt(cell)->isConstructing(); };
        for (const Cell cell : {seen, unseen}) {
            crew().reserveBuilder();
            city().structureAt(cell)->startConstructionTimer(hour);
        }
        c.goAway();
        EXPECT_TRUE(getPlayer().isStaminaFull()) << c.way;
        EXPECT_FALSE(sectionInventory().getItems().back()->isConstructing()) << c.way;
        EXPECT_FALSE(isBuilding(seen)) << c.way;
        EXPECT_FALSE(isBuilding(unseen)) << c.way;
        leave();
    }
}

TEST_F(SaveTest, ABuilderWhoIsDoneOutOfViewIsFree) {
    setHousesInAndOutOfView();
    struct Case {
        const char* name;
        std::function<void()> ask;
    };
    const Case cases[] = {
        {"for the next house",
         [] {
             bool isFree = false;
             withBuilder([&] { isFree = true; });
             EXPECT_TRUE(isFree);
         }},
        {"when somebody pays to hurry him", [&] { EXPECT_EQ(finishForGems(unseen), Gems::enough); }},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        open();
        tablesToChange().misc.freeRushBuildings = 0;
        look(seen);
        wallet().addPremium(100);
        const double gems = wallet().getPremium();
        while (crew().canUseBuilders()) crew().reserveBuilder();
        city().structureAt(unseen)->startConstructionTimer(hour);
        passTimeInView(8 * hour);
        c.ask();
        EXPECT_TRUE(crew().canUseBuilders());
        EXPECT_EQ(wallet().getPremium(), gems);
        leave();
    }
}

TEST_F(SaveTest, AHouseThatWasFinishedOutOfViewIsMissedByNoStory) {
    setFirstCity({savedStructure("Building", "small_living_house_b_1", seen),
                  savedStructure("Building", "gray_building_residence_2x2", unseen)});
    open();
    look(seen);
    const BookMission story{.markedBuildings = {unseen}};
    EXPECT_FALSE(checkMeetsCityRequirements(story));
    crew().reserveBuilder();
    city().structureAt(unseen)->startConstructionTimer(hour,
                                                       UpgradeData{.upgrade = "small_living_house_b_1"});
    EXPECT_FALSE(checkMeetsCityRequirements(story));
    passTimeInView(8 * hour);
    EXPECT_TRUE(checkMeetsCityRequirements(story));
}

TEST_F(SaveTest, TimeOutOfViewIsNoBuildingTime) {
    setHousesInAndOutOfView();
    open();
    look(seen);
    passTimeInView(8 * hour);
    crew().reserveBuilder();
    city().structureAt(unseen)->startConstructionTimer(hour);
    getSyncController().save();
    EXPECT_NEAR(city().structureAt(unseen)->getConstructionTimer(), hour, 5);
}

TEST_F(SaveTest, ABoostThatEndsAfterAPauseCountsForAllVenues) {
    beforeStart = [] {
        StructureRecord& kind = *tablesToChange().structures.find("gray_building_venue_2x2");
        kind.coinsPerMinute = 10;
        kind.maxCoins = 1e6;
    };
    setFirstCity({savedStructure("Venue", "gray_building_venue_2x2", seen),
                  savedStructure("Venue", "gray_building_venue_2x2", unseen)});
    open();
    look(seen);
    getPlayer().setIAPVenueBoost(2, gameClock().getTime() + hour + 30);
    pause(hour);
    play(60);
    getSyncController().save();
    const auto coinsAt = [](Cell cell) {
        return std::dynamic_pointer_cast<Venue>(city().structureAt(cell))->getCoins();
    };
    EXPECT_GT(coinsAt(seen), 2 * 60 * 10);
    EXPECT_NEAR(coinsAt(unseen), coinsAt(seen), 1);
}

TEST_F(SaveTest, NothingIsSavedBetweenStopAndStart) {
    open();
    getSyncController().save();
    appLife().stop();
    const Json saved = savedGame();
    now += 500;
    runFrames(300, 1);
    EXPECT_EQ(savedGame(), saved);
    appLife().start();
    EXPECT_TRUE(gameController().isRunning());
}

}  // namespace
}  // namespace vandrel
