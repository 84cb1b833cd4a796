#include "vandrel/achievements/gameKinds.h"

#include "support/SocketIoPeer.h"
#include "vandrel/achievements/QuestReports.h"
#include "vandrel/game/CityTest.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/map/manipulators/StructureBuyer.h"
#include "vandrel/game/map/manipulators/StructureUpgrader.h"
#include "vandrel/game/map/parade/Flotilla.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/map/parade/Section.h"
#include "vandrel/game/map/street/Key.h"
#include "vandrel/game/map/street/KeyController.h"
#include "vandrel/game/map/street/Protesters.h"
#include "vandrel/game/map/street/ProtestersController.h"
#include "vandrel/game/map/structures/Venue.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/player/LevelUps.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/SectionInventory.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/floatTrade.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <functional>
#include <thread>
#include <utility>
#include <vector>

namespace vandrel {
namespace {

using quarlo::events, quarlo::Json;

class GameQuests : public CityTest {
protected:
    GameQuests() { addGameKinds(service); }

    /// A parade of so many floats.
    std::shared_ptr<Flotilla> run(int floats) {
        const auto flotilla = std::make_shared<Flotilla>(getMapController().getMap(), game.parade);
        for (int i = 0; i < floats; ++i) {
            flotilla->addSection(std::make_shared<Section>(*flotilla, *tables().floats.find("_80s_1")));
        }
        return _runs.emplace_back(flotilla);
    }
    std::shared_ptr<Section> floatOf(int floats) { return run(floats)->getSections().front(); }

    // What happens in the city, for a task that hears it.

    void fire(const quarlo::Event& event) {
        if (!task->isDone()) task->handleEvent(event);
    }
    void parade(std::initializer_list<const char*> floats) {
        fire("paradeStart");
        fire(LaunchedParade{{floats.begin(), floats.end()}});
    }
    void spreadFun(double amount, std::shared_ptr<quarlo::Object> source = nullptr) {
        fire(ReceivedFun{house, amount, source, 0, amount});
    }
    void fill(double before, double after) {
        for (const double fun : {before, after}) {
            Fun meter = house->getFun();
            meter.current = fun * meter.maximum;
            house->setFun(meter);
            fire(ReceivedFun{house, 1, floatOf(3), meter.current, 1});
        }
    }
    void upgrade(const char* from, const char* to, bool different = false) {
        StructureFactory factory(getMapController().getMap());
        const auto old = factory.create(from), upgraded = factory.create(to);
        fire(StructureUpgraded{old, upgraded, different});
        old->destroy();
        upgraded->destroy();
    }
    void build(const char* id) {
        const auto built = StructureFactory(getMapController().getMap()).create(id);
        fire(StructureBuilt{built});
        built->destroy();
    }

    /// A real one, up the street. Answers with its metres.
    double runParade(std::initializer_list<const char*> floats) {
        SectionInventory& inventory = sectionInventory();
        inventory.getFlotillaOrder().clear();
        for (const char* id : floats) inventory.getFlotillaOrder().push_back(inventory.addItem(id));
        game.parade.place();
        game.parade.start({1, 22}, 1);
        double metres = 0;
        for (int frame = 0; frame < 60 * 120 && game.parade.isRunning(); ++frame) {
            metres = game.parade.flotilla()->getDistanceTraveled();
            platform.step(1.0 / 60);
            game.parade.update(1.0 / 60);
        }
        EXPECT_FALSE(game.parade.isRunning());
        return metres;
    }

    // The quests in a real city.

    void giveAll() {
        quarlo::QuestTable table = questTable(tables().quests);
        table.maxQuests = table.quests.size();
        for (quarlo::QuestRecord& quest : table.quests) quest.requirement = {};
        service.initConfig(table);
        service.start();
    }
    [[nodiscard]] double done(const char* quest) const {
        return service.getQuest(quest)->getLevel().getTask().getProgress().done;
    }

    quarlo::AchievementService service;
    quarlo::TaskPointer task;
    std::vector<std::shared_ptr<Flotilla>> _runs;
    std::shared_ptr<Building> house = place("small_living_house_a_1", {-10, 30});
};

TEST_F(GameQuests, AllOfTheTableCanBeGiven) {
    for (const QuestRow& row : tables().quests.quests)
        EXPECT_TRUE(service.tasks.create(row.levels.front().task)) << row.id;
    const quarlo::QuestTable table = questTable(tables().quests);
    service.initConfig(table);
    for (const quarlo::QuestRecord& quest : table.quests) EXPECT_TRUE(service.getQuest(quest.id)) << quest.id;
    while (playerLevel() < 3) levelUps().advanceLevel();
    service.start();
    EXPECT_EQ(service.getCurrentQuestIds().size(), 3);
}

TEST_F(GameQuests, ThatNeedOtherPlayersAreGivenToWhoeverIsConnected) {
    while (playerLevel() < 8) levelUps().advanceLevel();
    quarlo::QuestTable table = questTable(tables().quests);
    table.maxQuests = table.quests.size();
    service.initConfig(table);
    service.start();
    const auto isGiven = [&](const char* quest) {
        return std::ranges::count(service.getCurrentQuestIds(), quest) == 1;
    };
    constexpr std::array together = {"add_friend", "add_resident_friend", "add_resident_stranger",
                                     "launchparade_guesting_150m", "have_5_residents"};
    EXPECT_TRUE(isGiven("collectkeys_any_5"));
    EXPECT_TRUE(std::ranges::none_of(together, isGiven));

    const test::SocketIoPeer server([](const test::Line& line) {
        line.welcome();
        while (!line.hear().empty()) continue;
    });
    framework.config.game.server.url = server.url();
    gameClient().connect();
    for (int i = 0; i < 60'000 && gameClient().isOffline(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        platform.step(0.0001);
    }
    quarlo::events().fire(CameOnline());
    EXPECT_TRUE(std::ranges::all_of(together, isGiven));
    gameClient().disconnect();
}

TEST_F(GameQuests, CountWhatReallyHappened) {
    const auto someFloat = floatOf(3);
    struct Case {
        const char* quest;
        const char* name;
        std::function<void()> play;
        double done;
    };
    const Case cases[] = {
        {"accumulate_fun", "fading fun isn't taken off", [&] { spreadFun(300.5), spreadFun(-50); }, 301},
        {"accumulate_fun_via_parades", "a neighbour's fun is no parade",
         [&] { spreadFun(5), spreadFun(7, someFloat); }, 7},
        {"mini_flotilla", "a long parade doesn't count",
         [&] { spreadFun(5, someFloat), spreadFun(7, floatOf(2)); }, 7},
        {"accumulate_fun_via_single_parade", "a new parade begins anew",
         [&] { spreadFun(900, someFloat), parade({"mayor"}), spreadFun(700, someFloat); }, 700},
        {"accumulate_fun_buildings", "from little fun to all of it", [&] { fill(0.1, 1); }, 1},
        {"accumulate_fun_buildings", "it was half full before", [&] { fill(0.5, 1); }, 0},
        {"accumulate_coins_via_single_parade", "harvests don't count",
         [&] { fire(ReceivedCoins{100, {}, {}}), fire(ReceivedCoins{50.5, {}, someFloat}); }, 51},
        {"buildGreenhouse", "trees are, stands aren't from the greenhouse",
         [&] { build("trees_1_decor"), build("candies_stand_decor"); }, 1},
        {"buildThreeBanners", "one kind only", [&] { build("banner_1_decor"), build("banner_2_decor"); }, 1},
        {"buildlibrary", "the first level", [&] { upgrade("gray_building_venue_2x2", "library_1"); }, 1},
        {"upgrade_venue_to_level_3", "a home is no venue",
         [&] { upgrade("gym_venue_2", "gym_venue_3"), upgrade("library_2", "library_3"); }, 1},
        {"upgradeFiveBuldingsToVenues", "only grey houses, only into venues",
         [&] {
             upgrade("gray_building_venue_2x2", "gym_venue_1");
             upgrade("gym_venue_1", "gym_venue_2");
             upgrade("gray_building_residence_2x2", "small_living_house_a_1");
         },
         1},
        {"upgrade_to_different", "the grey house's first choice isn't another one",
         [&] {
             upgrade("gray_building_venue_2x2", "gym_venue_1", true),
                 upgrade("gym_venue_1", "library_1", true);
         },
         1},
        {"influence_venues_3", "homes are no venues",
         [&] {
             fire(VenueInfluenced{house, place<Venue>("gym_venue_1", {10, 30})}),
                 fire(VenueInfluenced{house, house});
         },
         1},
        {"launchparade_80s", "later levels of the float count",
         [&] { parade({"mayor", "_80s_1"}), parade({"mayor", "_80s_1", "_80s_3"}); }, 1},
        {"launchparade_key_flotillas_only", "the mayor needs no key",
         [&] { parade({"mayor", "eiffel_tower_1", "eiffel_tower_2", "eiffel_tower_3", "eiffel_tower_1"}); },
         1},
        {"launchparade_key_flotillas_only", "a float without keys spoils it",
         [&] { parade({"mayor", "_80s_1", "eiffel_tower_2", "eiffel_tower_3", "eiffel_tower_1"}); }, 0},
        {"launchparade_guesting_150m", "not at home", [&] { parade({"mayor"}); }, 0},
        {"run5000meters", "in kilometres", [&] { fire(TraveledDistance{2000}), fire(TraveledDistance{350}); },
         2.35},
        {"disbandProtesters_2", "one in each parade",
         [&] { parade({"mayor"}), fire("disbandProtesters"), parade({"mayor"}), fire("disbandProtesters"); },
         1},
        {"no_powerups", "taken one", [&] { parade({"mayor"}), fire("CollectedPowerup"), fire("paradeEnd"); },
         0},
        {"no_powerups", "none so far", [&] { parade({"mayor"}); }, 1},
        {"no_powerups", "taken none", [&] { parade({"mayor"}), fire("paradeEnd"); }, 1},
        {"hold_2_powerups", "one after the other",
         [&] {
             const auto flotilla = run(3);
             flotilla->addModifier(Modifier::speed, 1, 5);
             fire(CollectedPowerup{{}, flotilla});
             fire(CollectedPowerup{{}, flotilla});
         },
         1},
        {"have_5_residents", "counted anew",
         [&] {
             house->getResident().setFriend("somebody"), fire("add_friend"), fire("add_friend"),
                 house->getResident().setFriend({});
         },
         1},
        {"change_appearance_3_times_4_days", "twice on one day",
         [&] { fire("appearanceChanged"), runFrames(10, 1), fire("appearanceChanged"); }, 1},
        {"change_appearance_3_times_4_days", "the clock was years ahead",
         [&] {
             gameClock().setAdjustment(1e8), fire("appearanceChanged");
             gameClock().setAdjustment(0), fire("appearanceChanged");
         },
         2},
    };
    for (const Case& c : cases) {
        task = service.tasks.create(tables().quests.quests.find(c.quest)->levels.front().task);
        c.play();
        EXPECT_DOUBLE_EQ(task->getProgress().done, c.done) << c.quest << ": " << c.name;

        const auto restored = service.tasks.create(tables().quests.quests.find(c.quest)->levels.front().task);
        restored->deserialize(task->serialize());
        EXPECT_EQ(restored->getProgress(), task->getProgress()) << c.quest << " after a restart";
    }
}

TEST_F(GameQuests, AreDoneAsTheirSettingsSay) {
    const auto plant = [this](Cell cell) { fire(StructureBuilt{place<Structure>("trees_1_decor", cell)}); };
    const auto launch = [this](std::vector<Cell> path) { fire(LaunchedParade{{"mayor"}, std::move(path)}); };
    const Json inOneParade{{"id", "group"},
                           {"tasks", {{{"id", "disband_protesters"}}, {{"id", "change_mood"}}}}};
    const Json threeTrees{{"id", "build"}, {"category", "greenhouse"}, {"adjacent", true}, {"count", 3}};
    const Json toVenue{
        {"id", "upgrade_from_to"}, {"from", "gray"}, {"to", "venue"}, {"category", "greenhouse"}};
    const Json home{{"id", "launch_parade"}, {"start_end_same_spot", true}, {"path_length", 3}};
    const Json visit{{"id", "launch_parade"}, {"ending_building", "library_1"}, {"building_radius", 2}};
    const Json whole{{"id", "launch_parade"}, {"must_complete_parade", true}};
    place("library_1", {10, 50});
    struct Case {
        const char* name;
        Json task;
        std::function<void()> play;
        quarlo::QuestProgress progress;
    };
    const Case cases[] = {
        {"one tree alone, after two neighbours",
         threeTrees,
         [&] { plant({-10, 40}), plant({-9, 41}), plant({-5, 45}); },
         {1, 3}},
        {"three neighbours",
         threeTrees,
         [&] { plant({-14, 40}), plant({-13, 41}), plant({-14, 41}); },
         {3, 3}},
        {"a venue, whatever the shop sells",
         toVenue,
         [&] { upgrade("gray_building_venue_2x2", "gym_venue_1"); },
         {1, 1}},
        {"grumblers of two parades",
         inOneParade,
         [&] { fire("disbandProtesters"), parade({"mayor"}); },
         {0, 2}},
        {"a steered parade tells no way", home, [&] { launch({}); }, {0, 1}},
        {"out and back", home, [&] { launch({{1, 30}, {1, 31}, {1, 30}}); }, {1, 1}},
        {"to the library", visit, [&] { launch({{1, 30}, {11, 51}}); }, {1, 1}},
        {"past the library", visit, [&] { launch({{11, 51}, {1, 30}}); }, {0, 1}},
        {"it has only begun", whole, [&] { launch({}); }, {0, 1}},
        {"it came to its end", whole, [&] { launch({}), fire("paradeEnd"); }, {1, 1}},
    };
    for (const Case& c : cases) {
        task = service.tasks.create(c.task);
        ASSERT_TRUE(task) << c.name;
        c.play();
        EXPECT_EQ(task->getProgress(), c.progress) << c.name;
    }
}

// What the game tells and what the tasks hear are the same.

TEST_F(GameQuests, HearWhatAParadeDoes) {
    giveAll();
    for (const char* trigger : {PermanentTriggers::USE_FULL_PARADE_SPEED, PermanentTriggers::USE_FLOTILLA_FUN,
                                PermanentTriggers::CAN_SPAWN_KEYS}) {
        getPlayer().setPermanentTrigger(trigger);
    }
    const PowerupRecord time = *tables().powerups.find("time");
    tablesToChange().powerups = {};
    ASSERT_TRUE(tablesToChange().powerups.add(time));
    tablesToChange().misc.snakePowerupsCount = 10;
    for (const auto& [kind, cell] :
         {std::pair("crown", Cell{0, 26}), {"apple", {0, 28}}, {"crown", {0, 30}}}) {
        ASSERT_TRUE(getKeyController().addKey(getKeyController().createKey(*tables().keys.find(kind)), cell));
    }
    tablesToChange().protesters.levelGate = 0;
    tablesToChange().protesters.minHealth = tablesToChange().protesters.maxHealth = 1;
    ASSERT_TRUE(getProtestersController().createProtesters({1, 40}));
    place("small_living_house_a_1", {-4, 34});

    const double metres = runParade({"mayor", "_80s_1", "_80s_2"});

    EXPECT_EQ(done("launch_25_parades"), 1);
    EXPECT_EQ(done("launchparade_80s"), 1);
    EXPECT_EQ(done("run5000meters"), metres / 1000);
    EXPECT_GT(done("accumulate_fun_via_parades"), 0);
    EXPECT_EQ(done("accumulate_fun_via_parades"), done("accumulate_fun"));
    EXPECT_EQ(done("mini_flotilla"), 0) << "three floats";
    EXPECT_GT(done("accumulate_coins_via_single_parade"), 0);
    EXPECT_EQ(done("collectkeys_any_5"), 3);
    EXPECT_EQ(done("collectkeys_5_crowns"), 2);
    EXPECT_EQ(done("collectkeys_any_3_during_parade"), 3);
    EXPECT_EQ(done("grab_time_extension_1"), 1);
    EXPECT_EQ(done("disbandProtesters_1"), 1);
    EXPECT_EQ(done("no_powerups"), 0);
}

TEST_F(GameQuests, HearWhatIsBuiltAndUpgraded) {
    giveAll();
    while (playerLevel() < 10) levelUps().advanceLevel();
    getPlayer().setPermanentTrigger(PermanentTriggers::DISABLE_UPGRADING, false);
    wallet().addCoins(1e6);
    kind("park", "structure", {1, 1}).funCircleScale = 10;
    place<Structure>("park", {-8, 44});

    ASSERT_TRUE(getStructureBuyer().start("trees_1_decor"));
    getStructureBuyer().setPosition({-6, 40});
    ASSERT_TRUE(getStructureBuyer().confirm());
    EXPECT_EQ(done("buildGreenhouse"), 1);
    EXPECT_EQ(done("buildStands"), 0);

    const auto upgrade = [](Cell cell, const UpgradeData& upgrade) {
        const auto building = std::dynamic_pointer_cast<Building>(city().structureAt(cell));
        Fun fun = building->getFun();
        fun.current = fun.maximum;
        building->setFun(fun);
        building->setOverrideBuildTime(1);
        getStructureUpgrader().startUpgrade(building, upgrade);
        building->completeBuilding();
        EXPECT_EQ(city().structureAt(cell)->getId(), upgrade.upgrade);
    };
    constexpr Cell venue{-8, 50}, home{-8, 54};
    place("gray_building_venue_3x3", venue);
    place("gray_building_residence_2x2", home);
    upgrade(venue, {.upgrade = "gym_venue_1"});
    EXPECT_EQ(done("buildgym"), 1);
    EXPECT_EQ(done("upgradeFiveBuldingsToVenues"), 1);
    upgrade(home, {.upgrade = "library_1"});
    EXPECT_EQ(done("buildlibrary"), 1);
    EXPECT_EQ(done("influence_venues_3"), 1);
    EXPECT_EQ(done("upgrade_to_different"), 0);
    upgrade(home, {.upgrade = "small_cafe_1_2", .different = true});
    EXPECT_EQ(done("upgrade_to_different"), 1);
}

TEST_F(GameQuests, EndTheTutorialsStepsWithWhatTheGameFires) {
    const auto waitFor = [](const char* event, const Json& argument) -> Json {
        return {{"id", "wait_for_event"}, {"event", event}, {"argument", argument}};
    };
    const auto reach = [](int x, int y) -> Json {
        return {{"id", "reach_flotilla_position"}, {"target_position", {x, y}}};
    };
    struct Case {
        const char* name;
        Json task;
        std::function<void()> play;
        bool isDone;
    };
    const auto parade = [this] { runParade({"mayor"}); };
    const auto fullSpeed = [this] {
        getPlayer().setPermanentTrigger(PermanentTriggers::USE_FULL_PARADE_SPEED);
        runParade({"mayor"});
    };
    const Case cases[] = {
        {"the parade comes along", reach(1, 30), parade, true},
        {"it never leaves the street", reach(-4, 30), parade, false},
        {"after the tutorial nobody waits for it", reach(1, 30), fullSpeed, false},
        {"a trigger is set", waitFor("updatedPermanentTrigger", "showMoodButton"),
         [] { getPlayer().setPermanentTrigger(PermanentTriggers::SHOW_MOOD_BTN); }, true},
        {"another trigger is set", waitFor("updatedPermanentTrigger", "showMoodButton"),
         [] { getPlayer().setPermanentTrigger(PermanentTriggers::SHOW_BOOK_BTN); }, false},
        {"a way of three cells", waitFor("parade_changed", 3),
         [] { quarlo::events().fire(ParadeChanged{3}); }, true},
        {"a float as a present", {{"id", "buy_flotilla"}}, [] { giftFlotilla("_80s_1"); }, true},
    };
    for (const Case& c : cases) {
        service.stop();
        service.initConfig({.quests = {{.id = "step", .levels = {{.task = c.task}}}}});
        service.start();
        c.play();
        EXPECT_EQ(service.getQuest("step")->isDone(), c.isDone) << c.name;
    }
}

TEST_F(GameQuests, StandInTheNetworksListsOnceTheyAreCompleted) {
    const auto begin = [this] {
        service.stop();
        quarlo::QuestTable table = questTable(tables().quests);
        // Which of many quests is given first is up to chance.
        std::erase_if(table.quests, [](const auto& quest) { return quest.id != "login_to_facebook"; });
        service.initConfig(std::move(table));
        service.start();
    };
    begin();
    EXPECT_FALSE(service.getQuest("login_to_facebook")) << "without a network it could never be done";

    std::vector<std::string> told;
    platform.outside = pelk::desktopOutside([&](const std::string& call) {
        if (call.starts_with("social.reportAchievement")) told.push_back(call);
    });
    const QuestReports reports;
    begin();
    const auto login = service.getQuest("login_to_facebook");
    ASSERT_TRUE(login);
    login->handleEvent(SocialLogin{"fb"});
    login->claim();
    EXPECT_TRUE(told.empty()) << "nobody is logged in there";

    platform.outside.social->login(pelk::SocialNetwork::gameCenter, true, {});
    events().fire(SocialLogin{"gc"});
    ASSERT_EQ(told.size(), 1u);
    EXPECT_NE(told.front().find("login_to_facebook"), std::string::npos) << told.front();
}

TEST_F(GameQuests, RememberThatAStepIsBehindThePlayer) {
    const Json pages{{"id", "cycle_through_ftue"}, {"tutorial", {{{"rig", "ftue_button_popup"}}}}};
    // Once a number stood there.
    for (const Json& saved : {Json(true), Json(1), Json(false)}) {
        const auto step = service.tasks.create(pages);
        step->deserialize({{"cycled_through", saved}});
        EXPECT_EQ(step->isDone(), saved != false) << saved;
        EXPECT_EQ(step->serialize()["cycled_through"], saved != false) << saved;
    }

    const auto lesson = service.tasks.create(
        {{"id", "sequence"}, {"tasks", {{{"id", "wait_for_event"}, {"event", "open_book"}}, pages}}});
    lesson->deserialize({{"tasks", {{{"event_fired", true}}}}});
    EXPECT_TRUE(lesson->isDone()) << "a page that came with a later version is behind the player, too";
}

TEST_F(GameQuests, PayCoinsAndGems) {
    const double coins = wallet().getCoins(), gems = wallet().getPremium();
    service.rewards.create({{"id", "generic"}, {"coins", 600}, {"gems", 2}})->claim();
    EXPECT_EQ(wallet().getCoins(), coins + 600);
    EXPECT_EQ(wallet().getPremium(), gems + 2);
}

}  // namespace
}  // namespace vandrel
