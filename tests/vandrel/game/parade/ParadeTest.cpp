#include "quarlo/FrameworkTest.h"
#include "quarlo/base/Random.h"
#include "quarlo/map/camera/CameraController.h"
#include "vandrel/game/CityTest.h"
#include "vandrel/game/ReturningPlayerTest.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/map/RoadDesignElement.h"
#include "vandrel/game/map/missions/ParadeMission.h"
#include "vandrel/game/map/missions/ParadeMissionController.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/map/parade/Section.h"
#include "vandrel/game/map/street/KeyController.h"
#include "vandrel/game/map/street/Protesters.h"
#include "vandrel/game/map/street/ProtestersController.h"
#include "vandrel/game/map/street/Roadworks.h"
#include "vandrel/game/map/street/RoadworksController.h"
#include "vandrel/game/map/streetPosition.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/StructureFactory.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/SectionInventory.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

namespace vandrel {
namespace {

using Cause = Flotilla::DEATH_CAUSES;

/// A round of streets about the town's middle, with ways out on every side.
quarlo::TiledMap makeRing() {
    constexpr int side = 180;
    quarlo::TiledMap::Layer codes{
        .kind = quarlo::TiledMap::Layer::Kind::tiles, .name = "Tiles", .width = side, .height = side};
    codes.tiles.assign(side * side, StructureMap::TILE::Open);
    const auto pave = [&](Cell from, Cell to) {
        for (int x = from.x; x <= to.x; ++x) {
            for (int y = from.y; y <= to.y; ++y) {
                const int column = x + side / 2, row = 3 * side / 2 - 1 - y;
                codes.tiles[static_cast<std::size_t>(row * side + column)] = StructureMap::TILE::Street;
            }
        }
    };
    pave({-5, 175}, {13, 176});
    pave({-20, 187}, {25, 188});
    pave({-5, 160}, {-4, 200});
    pave({12, 160}, {13, 188});
    pave({7, 187}, {8, 200});
    pave({-20, 180}, {-5, 181});
    return {.isometric = true, .width = side, .height = side, .tileSize = {184, 124}, .layers = {codes}};
}

class ParadeTest : public quarlo::FrameworkTest {
protected:
    ParadeTest() {
        getPlayer().setPermanentTrigger(PermanentTriggers::USE_FULL_PARADE_SPEED);
        getPlayer().setPermanentTrigger(PermanentTriggers::USE_FLOTILLA_FUN);
        screens().showParadeResult = [this](const ParadeResult& result, const Then&) {
            cause = result.flotilla->getDeathCause();
            steps = result.flotilla->getPath().size() + 1;  // the last one leads nowhere new
            score = result.mission ? result.mission->score : 0;
        };
    }

    void lineUp(int floats) {
        auto& order = sectionInventory().getFlotillaOrder();
        for (int i = 0; i < floats; ++i) {
            order.push_back(sectionInventory().addItem(tables().floats.begin()[i].id));
        }
    }
    /// The street in front of the run, where nothing else lies.
    static void digUpAhead(const Flotilla& run) {
        tablesToChange().roadworks.levelGate = 0;
        const auto works = std::make_shared<Roadworks>(getMapController().getMap().getObjectLayer());
        works->setAppearTime(gameClock().getTime());
        works->setRemovalTime(gameClock().getTime() + 1000);
        Cell cell = run.getPosition() + getDirVector(run.getDirection());
        do {
            cell = cell + getDirVector(run.getDirection());
            ASSERT_TRUE(run.isPosValid(cell));
        } while (!getRoadworksController().addRoadworks(works, cell));
    }
    /// Wishes by the cell at which they are made.
    using Wishes = std::map<std::pair<int, int>, int>;
    void playRun(Cell from, int direction, const Wishes& wishes = {}) {
        parade().start(from, direction);
        for (int frame = 0; frame < 60 * 120 && parade().isRunning(); ++frame) {
            Flotilla& run = *parade().flotilla();
            const Cell head = run.getPosition();
            if (const auto wish = wishes.find({head.x, head.y}); wish != wishes.end()) {
                run.setNextDirection(wish->second);
            }
            platform.step(1.0 / 60);
            parade().update(1.0 / 60);
        }
        ASSERT_FALSE(parade().isRunning());
    }
    BookMission firstMission() {
        const BookMissionRecord* record = chooseBookMission(tables().bookMissions, "book_mission_1", {});
        return record ? readBookMission(record->data).value_or(BookMission{}) : BookMission{};
    }

    Game game{readTables(), makeRing()};
    std::optional<Cause> cause;
    std::size_t steps = 0;
    int score = 0;
};

TEST_F(ParadeTest, TheFirstMissionIsWonByWhoTurnsInTime) {
    struct Case {
        const char* name;
        Wishes wishes;
        Cause cause;
        std::size_t steps;
    };
    const Case cases[] = {
        {"a turn at the far corner leads past every star", {{{-3, 187}, 3}}, Cause::MISSION_COMPLETE, 54},
        {"whoever drives on ends at the closed street", {}, Cause::DEAD_END, 0},
    };
    lineUp(3);
    std::vector<int> wished;
    quarlo::events().listen<SectionMoved>([&wished](const SectionMoved& moved) {
        if (wished.empty() || wished.back() != moved.wishedDirection) wished.push_back(moved.wishedDirection);
        return quarlo::Events::Then::listenOn;
    });
    for (const Case& c : cases) {
        const BookMission mission = firstMission();
        ASSERT_EQ(mission.stars.size(), 5u);
        parade().place(mission, 1);
        playRun(mission.forcePosition->cell, mission.forcePosition->direction, c.wishes);
        EXPECT_EQ(cause, c.cause) << c.name;
        if (c.steps > 0) {
            EXPECT_EQ(steps, c.steps) << c.name;
            EXPECT_GT(score, 0) << c.name;
            EXPECT_EQ(playerLevel(), 2) << "the book opens its next chapter";
        } else {
            EXPECT_EQ(score, 0) << c.name;
            EXPECT_EQ(playerLevel(), 2) << "nothing is won";
        }
    }
    ASSERT_GE(wished.size(), 4u);
    wished.resize(4);
    EXPECT_EQ(wished, (std::vector{2, 1, 4, 3})) << "the last turn is the player's";
}

TEST_F(ParadeTest, HoweverItEndsItIsPaidOnceAndTheCityComesBack) {
    struct Case {
        const char* name;
        std::function<void(Flotilla&)> drive;  ///< each frame
        std::optional<Cause> cause;            ///< nothing when there is no result
        BookMission mission{};
    };
    const auto turnBack = [](Flotilla& run) {
        if (run.getPath().size() == 4) run.setNextDirection(wrapDir(run.getDirection() + 2));
    };
    const auto takeCall = [this](Flotilla& run) {
        const double left = run.getTime();
        gameController().stopUpdates();
        runFrames(600);
        EXPECT_EQ(run.getTime(), left) << "the clock stands while the player is on the phone";
        gameController().startUpdates();
    };
    const auto at = [](std::size_t steps, auto work) {
        return [steps, work, isDone = false](Flotilla& run) mutable {
            if (run.getPath().size() == steps && !std::exchange(isDone, true)) work(run);
        };
    };
    const Case cases[] = {
        {"the time is up", at(4, [](Flotilla& run) { run.addTime(-100); }), Cause::TIME},
        {"no way on", [](Flotilla&) {}, Cause::DEAD_END},
        {"into itself", turnBack, Cause::HIT_SELF},
        {"into roadworks", at(4, [](Flotilla& run) { digUpAhead(run); }), Cause::ROADWORKS},
        {"given up", at(4, [](Flotilla& run) { run.cancel(); }), Cause::CANCELLED},
        {"given up while it stands",
         at(4,
            [](Flotilla& run) {
                run.pause();
                run.cancel();
            }),
         Cause::CANCELLED},
        {"a phone call on the way", at(4, takeCall), Cause::DEAD_END},
        {"eaten by protesters", at(4, [](Flotilla& run) { run.removeSection(run.getSections().front()); }),
         Cause::EATEN},
        {"a mission without a wish", [](Flotilla&) {}, Cause::MISSION_COMPLETE, {.stars = {{-4, 168}}}},
        {"another city comes", at(4, [](Flotilla&) { parade().abandon(); }), std::nullopt},
    };
    getPlayer().setPermanentTrigger(PermanentTriggers::CAN_USE_ENERGY);
    getPlayer().setPermanentTrigger(PermanentTriggers::CAN_SPAWN_KEYS);
    tablesToChange().misc.snakePowerupsCount = 10;  // these streets are short
    quarlo::randomSource().seed(1);
    int ends = 0, results = 0, freed = 0;
    quarlo::events().listen({GameEvents::PARADE_END, GameEvents::SCREEN_FREED},
                            [&](const quarlo::Event& event) {
                                ++(event == GameEvents::SCREEN_FREED ? freed : ends);
                                return quarlo::Events::Then::listenOn;
                            });
    screens().showParadeResult = [&](const ParadeResult& result, const Then& then) {
        cause = result.flotilla->getDeathCause();
        ++results;
        pelk::performAfterDelay(0, then);
    };
    lineUp(1);
    const auto rider = sectionInventory().getFlotillaOrder().front();
    rider->setUsages(100);
    gameController().startUpdates();
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        ends = results = freed = 0;
        cause.reset();
        getPlayer().fillStamina();
        const int stamina = getPlayer().getStamina(), uses = *rider->getUsages();
        parade().place(c.mission.stars.empty() ? std::nullopt : std::optional(c.mission));
        parade().start({-4, 175}, 3);
        EXPECT_EQ(getPlayer().getStamina(), stamina - 1);
        for (int frame = 0; frame < 60 * 60 && parade().isRunning(); ++frame) {
            const auto run = parade().flotilla()->shared_from_this();
            c.drive(*run);
            runFrames(1);
        }
        runFrames(90);

        EXPECT_EQ(cause, c.cause);
        EXPECT_EQ(parade().flotilla(), nullptr);
        EXPECT_EQ(rider->getUsages(), uses - 1);
        EXPECT_EQ(ends, c.cause ? 1 : 0);
        EXPECT_EQ(results, c.cause ? 1 : 0);
        EXPECT_EQ(freed, c.cause ? 1 : 0) << "what waited for the end goes on";
        for (const auto& object : getMapController().getMap().getCloseObjects({0, 175}, {40, 40})) {
            EXPECT_EQ(std::dynamic_pointer_cast<Powerup>(object), nullptr) << "boosts are for parades";
        }
        getRoadworksController().clear();
    }
}

TEST_F(ParadeTest, WhateverLiesOnTheWayIsPickedUp) {
    const std::pair<Cell, int> starts[] = {{{0, 175}, 4}, {{4, 175}, 2}, {{-4, 163}, 1}, {{13, 185}, 3}};
    lineUp(1);
    for (const auto& [from, direction] : starts) {
        SCOPED_TRACE(direction);
        parade().place();
        parade().start(from, direction);
        for (int step = 0; step < 12; ++step) {
            Cell position = from;
            for (int i = 0; i < step; ++i) position = position + getDirVector(direction);
            if (!parade().flotilla()->isPosValid(position)) break;
            for (const Cell cell : blockOf(position)) {
                const auto key = getKeyController().createKey(*tables().keys.begin());
                if (!getKeyController().addKey(key, cell)) key->destroy();
            }
        }
        ASSERT_GE(getKeyController().getKeys().size(), 10u);
        while (parade().isRunning()) {
            platform.step(1.0 / 60);
            parade().update(1.0 / 60);
        }
        EXPECT_EQ(getKeyController().getKeys().size(), 0u);
        getKeyController().clear();
    }
}

TEST_F(ParadeTest, HousesCountWhateverBecomesOfThemMeanwhile) {
    const Cell houses[] = {{-7, 171}, {-7, 166}};
    const StructureFactory factory(getMapController().getMap());
    const auto build = [&](Cell cell) {
        city().addMapObject(factory.create("gray_building_residence_2x2"), cell);
    };
    for (const Cell cell : houses) build(cell);
    lineUp(1);

    // The builders are done while the parade is on its way.
    parade().place(BookMission{.markedBuildings = {houses[0], houses[1]}});
    city().removeMapObject(city().structureAt(houses[0]));
    build(houses[0]);
    playRun({-4, 175}, 3);
    EXPECT_EQ(cause, Cause::MISSION_COMPLETE);

    // Who paints a house takes its mark away.
    tablesToChange().paradeMissions = {{.missionFile = "round", .buildings = {houses[0], houses[1]}}};
    getPlayer().getMissionData()["self"] = {{"mission_index", 0}};  // damaged: the rounds begin anew
    getPlayer().setPermanentTrigger(PermanentTriggers::CAN_HAVE_PARADE_MISSIONS);
    getParadeMissionController().verifyMission();
    const auto round = getParadeMissionController().getCurrentMission().mission;
    ASSERT_TRUE(round);
    city().structureAt(houses[0])->getMissionMark().unmarkForMission();
    for (const bool lacksMark : {true, false}) {
        parade().place();
        playRun({-4, 175}, 3);
        EXPECT_EQ(getParadeMissionController().getCurrentMission().mission == round, lacksMark);
    }
}

TEST_F(ParadeTest, NobodyTakesAFloatFromAParadeThatHasWon) {
    lineUp(3);
    for (const bool hasWon : {false, true}) {
        SCOPED_TRACE(hasWon);
        parade().place(BookMission{.stars = {{-4, 168}}, .movers = {{12, 165}}});
        parade().start({-4, 175}, 3);
        const auto run = parade().flotilla()->shared_from_this();
        const auto drive = [&](auto until) {
            for (int frame = 0; frame < 60 * 60 && !until(); ++frame) {
                platform.step(1.0 / 60);
                parade().update(1.0 / 60);
            }
        };
        drive([&] { return hasWon ? !run->isMoving() : run->getPath().size() == 4; });
        const BookMissionController& mission = parade().getBookMissionController();
        ASSERT_EQ(mission.checkMissionComplete(), hasWon);
        mission.getMovers().front()->spawn(*run->getSections().front()->getPos());
        drive([] { return !parade().isRunning(); });
        EXPECT_EQ(cause, Cause::MISSION_COMPLETE);
        EXPECT_EQ(mission.getLostFlotillas(), hasWon ? 0 : 1);
    }
}

TEST_F(ParadeTest, OnlyARoadsEndTurnsTheWish) {
    struct Case {
        const char* name;
        Cell from;
        int direction;
        bool isDugUp;
        int failures, wish;
    };
    const Case cases[] = {
        {"at a bend it turns left", {8, 175}, 2, false, 1, 1},
        {"a dead end", {-4, 163}, 3, false, 1, 3},
        {"roadworks end the run, and the wish stays", {8, 175}, 2, true, 0, 3},
    };
    int failures = 0;
    quarlo::events().listen({Flotilla::EVENTS::FailedToMoveForward}, [&](const quarlo::Event&) {
        ++failures;
        return quarlo::Events::Then::listenOn;
    });
    lineUp(1);
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        failures = 0;
        parade().place();
        parade().start(c.from, c.direction);
        const auto run = parade().flotilla()->shared_from_this();
        if (c.isDugUp) {
            digUpAhead(*run);
            run->setNextDirection(c.wish);
        }
        for (int frame = 0; frame < 60 * 4 && parade().isRunning() && failures == 0; ++frame) {
            platform.step(1.0 / 60);
            parade().update(1.0 / 60);
        }
        EXPECT_EQ(failures, c.failures);
        EXPECT_EQ(run->getNextDirection(), c.wish);
        parade().abandon();
        parade().update(0);
        getRoadworksController().clear();
    }
}

TEST_F(ParadeTest, ASwipeIntoAClosedStreetIsAnswered) {
    const auto marksOnRoad = [] {
        std::set<const RoadDesignElement*> marks;
        for (const pelk::Prop* prop : getMapController().getMap().getObjectLayer()->getProps()) {
            const auto* mark = dynamic_cast<RoadDesignElement*>(quarlo::GameObject::ownerOf(*prop));
            if (mark && mark->isShowing()) marks.insert(mark);
        }
        return marks.size();
    };
    lineUp(1);
    parade().place();
    parade().start({-4, 163}, 3);
    EXPECT_EQ(marksOnRoad(), 0u) << "the road ends, and nothing leads away from it";
    parade().flotilla()->setNextDirection(2);
    EXPECT_EQ(marksOnRoad(), 1u);
    parade().flotilla()->setNextDirection(3);
    EXPECT_EQ(marksOnRoad(), 0u);
}

TEST_F(ParadeTest, TenBoostsAreOfTenKindsAlsoOverTwoRuns) {
    tablesToChange().misc.snakePowerupsCount = 5;
    getMapController().collectStreetLocations();
    lineUp(1);
    std::map<std::string, int> kinds;
    const auto driveWith = [&](int expected) {
        parade().place();
        parade().start({-4, 175}, 3);
        int boosts = 0;
        for (const auto& object : getMapController().getMap().getCloseObjects({0, 175}, {60, 60})) {
            if (!std::dynamic_pointer_cast<Powerup>(object)) continue;
            ++kinds[object->getId()];
            ++boosts;
        }
        EXPECT_EQ(boosts, expected);
        parade().abandon();
        parade().update(0);
    };
    driveWith(0);
    getPlayer().setPermanentTrigger(PermanentTriggers::CAN_SPAWN_KEYS);
    driveWith(5);
    driveWith(5);
    EXPECT_EQ(kinds.size(), 10u);
}

TEST_F(ParadeTest, HousesInFrontOfItStepBack) {
    const auto house = StructureFactory(getMapController().getMap()).create("gray_building_venue_4x4");
    city().addMapObject(house, Cell{1, 165});
    const auto opacityAfter = [&](auto act) {
        act(getVisibilityHandler());
        for (int frame = 0; frame < 40; ++frame) platform.step(1.0 / 60);
        return house->getProp().getWorldColor().a;
    };
    constexpr Cell behind{-2, 169}, farAway{-4, 190};
    const auto key = getKeyController().createKey(*tables().keys.begin());
    const auto head = getKeyController().createKey(*tables().keys.begin());
    using Houses = ParadeVisibilityHandler;
    EXPECT_EQ(opacityAfter([&](Houses& houses) { houses.revealObjectAt(farAway, key); }), 1);
    EXPECT_EQ(opacityAfter([&](Houses& houses) { houses.revealObjectAt(behind, key); }), 0.5f);
    EXPECT_EQ(opacityAfter([&](Houses& houses) { houses.revealObjectAt(behind, head); }), 0.5f);
    EXPECT_EQ(opacityAfter([&](Houses& houses) { houses.concealObjectAt(behind, key); }), 1);
    EXPECT_EQ(opacityAfter([&](Houses& houses) { houses.revealObjectAt(behind, head); }), 0.5f)
        << "whoever drives on is revealed with each step";
    EXPECT_EQ(opacityAfter([](Houses& houses) { houses.clearAll(); }), 1);
    EXPECT_FALSE(house->isObstructing());
    key->destroy();
    head->destroy();
}

TEST_F(ParadeTest, FloatsAndCameraGlideWithoutAHalt) {
    lineUp(2);
    parade().place();
    parade().start({-4, 175}, 3);
    const auto follower = parade().flotilla()->getSections()[1];
    pelk::Vec2 place, view;
    double slowest = 1e9, fastest = 0, slowestView = 1e9;
    for (int frame = 0; frame < 240; ++frame) {
        platform.step(1.0 / 60);
        parade().update(1.0 / 60);
        const pelk::Vec2 placeNow = follower->getProp().getLoc();
        const pelk::Vec2 viewNow = quarlo::cameraController().getCameraPosition();
        if (frame > 120) {
            const double way = std::hypot(placeNow.x - place.x, placeNow.y - place.y);
            slowest = std::min(slowest, way);
            fastest = std::max(fastest, way);
            slowestView = std::min(slowestView, std::hypot(viewNow.x - view.x, viewNow.y - view.y));
        }
        place = placeNow;
        view = viewNow;
    }
    EXPECT_GT(slowest, fastest * 0.8);
    EXPECT_GT(slowestView, fastest * 0.8);
}

TEST_F(ParadeTest, TheMayorWalks) {
    lineUp(1);
    ASSERT_EQ(sectionInventory().getFlotillaOrder().front()->getId(), "mayor");
    parade().place();
    parade().start({-4, 175}, 3);
    for (int frame = 0; frame < 90; ++frame) {
        platform.step(1.0 / 60);
        parade().update(1.0 / 60);
    }
    EXPECT_EQ(parade().flotilla()->getSections().front()->getProp().getColor().a, 0)
        << "no wagon hides who walks there";
}

TEST_F(ParadeTest, FriendsOnTheNetworkHearOfIt) {
    std::vector<std::string> told;
    platform.outside = pelk::desktopOutside([&](const std::string& call) {
        if (call.starts_with("social.postDeed")) told.push_back(call);
    });
    lineUp(1);
    const auto drive = [] {
        parade().place();
        parade().start({-4, 175}, 3);
        parade().abandon();
        parade().update(0);
    };
    drive();
    EXPECT_TRUE(told.empty()) << "without a login there is nobody to tell";

    platform.outside.social->login(pelk::SocialNetwork::facebook, true, {});
    drive();
    ASSERT_EQ(told.size(), 1u);
    EXPECT_NE(told.front().find("launch parade"), std::string::npos) << told.front();
}

TEST_F(ReturningPlayerTest, AParadeThatTheGameDidNotSurviveHasCostNothing) {
    open();
    getPlayer().setPermanentTrigger(PermanentTriggers::CAN_USE_ENERGY);
    SectionInventory& inventory = sectionInventory();
    inventory.getFlotillaOrder().push_back(inventory.addItem(tables().floats.begin()[1].id));
    inventory.getItems().front()->setUsages(5);
    wallet().addCoins(1000);
    const double coins = wallet().getCoins();

    parade().place();
    quarlo::events().fire(WorthSaving());  // as the screen does that asks for its start
    parade().start({1, 30}, 1);
    EXPECT_EQ(getPlayer().getStamina(), 2);
    play(3);
    EXPECT_TRUE(parade().isRunning());
    leave();

    open();
    EXPECT_FALSE(parade().isRunning());
    EXPECT_EQ(getPlayer().getStamina(), 3);
    ASSERT_TRUE(sectionInventory().hasItems());
    EXPECT_EQ(sectionInventory().getItems().front()->getUsages(), 5);
    EXPECT_EQ(wallet().getCoins(), coins) << "what came before it stays";
}

TEST_F(ReturningPlayerTest, WhatAParadeBroughtIsKeptAlthoughTheGameEndsAtItsResult) {
    open();
    getPlayer().setPermanentTrigger(PermanentTriggers::CAN_USE_ENERGY);
    SectionInventory& inventory = sectionInventory();
    inventory.getFlotillaOrder().push_back(inventory.addItem(tables().floats.begin()[1].id));
    inventory.getItems().front()->setUsages(5);
    tablesToChange().misc.snakePowerupsCount = 0;  // one of them gives stamina
    parade().place();
    parade().start({1, 30}, 1);
    play(2);
    wallet().addCoins(1000);
    const double coins = wallet().getCoins();
    parade().flotilla()->cancel();
    play(2);
    ASSERT_FALSE(parade().isRunning());
    game.reset();  // no pause, and no save of its own

    open();
    EXPECT_EQ(getPlayer().getStamina(), 2);
    ASSERT_TRUE(sectionInventory().hasItems());
    EXPECT_EQ(sectionInventory().getItems().front()->getUsages(), 4);
    EXPECT_GE(wallet().getCoins(), coins);
}

}  // namespace
}  // namespace vandrel
