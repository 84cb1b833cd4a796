#include "atelier/map/TownPlan.h"
#include "missions/Driver.h"
#include "missions/lineUp.h"
#include "quarlo/FrameworkTest.h"
#include "quarlo/base/Random.h"
#include "support/source.h"
#include "vandrel/config/readTables.h"
#include "vandrel/game/Game.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/MapUnits.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/map/streetPosition.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/StructureFactory.h"
#include "vandrel/game/map/structures/streetSide.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/SectionInventory.h"
#include "vandrel/game/player/currentPlayer.h"

#include <algorithm>
#include <fstream>
#include <iostream>
#include <string>
#include <vector>

namespace vandrel {
namespace {

using quarlo::Cell;

pelk::Json readSource(const std::string& path) {
    std::ifstream file(test::source(path));
    return pelk::Json::parse(file);
}

/// The streets that players drive on.
quarlo::TiledMap readTown() {
    const atelier::TownPlan plan(readSource("art/map/town.json"));
    quarlo::TiledMap::Layer codes{.kind = quarlo::TiledMap::Layer::Kind::tiles,
                                  .name = "Tiles",
                                  .width = plan.size(),
                                  .height = plan.size()};
    const atelier::Cell first = plan.first();
    for (int row = 0; row < plan.size(); ++row) {
        for (int column = 0; column < plan.size(); ++column)
            codes.tiles.push_back(codeOf(plan.at({first.x + column, first.y + plan.size() - 1 - row})));
    }
    return {.isometric = true,
            .width = plan.size(),
            .height = plan.size(),
            .tileSize = {184, 124},
            .layers = {std::move(codes)}};
}

/// Plays the missions of the book in the town as a new mayor finds it. The parameter is the chapter, and so
/// the player's level.
class Missions : public quarlo::FrameworkTest, public testing::WithParamInterface<int> {
protected:
    Missions() {
        getPlayer().setPermanentTrigger(PermanentTriggers::USE_FULL_PARADE_SPEED);
        getPlayer().setPermanentTrigger(PermanentTriggers::USE_FLOTILLA_FUN);
        screens().showParadeResult = [this](const ParadeResult& found, const Then&) { result = found; };
        const StructureFactory factory(getMapController().getMap());
        const pelk::Json start = readSource("art/map/start_city.json");
        for (const auto& [kind, ids] : start.items()) {
            for (const auto& [id, places] : ids.items()) {
                for (const auto& place : places)
                    city().addMapObject(factory.create(id), Cell{place[0], place[1]});
            }
        }
    }

    [[nodiscard]] const Chapter& chapter() const {
        return game.tables.book.chapters.at(static_cast<std::size_t>(GetParam() - 1));
    }
    [[nodiscard]] BookMission readMission() const {
        const BookMissionRecord* record = chooseBookMission(game.tables.bookMissions, chapter().mission, {});
        return record ? readBookMission(record->data).value_or(BookMission{}) : BookMission{};
    }

    void lineUp(const BookMission& mission) const {
        const auto& slots = game.tables.player.extraFloatsByLevel;
        const auto level = std::min(static_cast<std::size_t>(GetParam()), slots.size());
        lineUpFor(mission, GetParam(), static_cast<int>(slots[level - 1]));
    }

    void play(const BookMission& mission, std::size_t patience, unsigned seed,
              Driver::Style style = Driver::Style::clever) {
        quarlo::randomSource().seed(seed);
        parade().place(mission, GetParam());
        const auto start = mission.forcePosition.value_or(BookMission::Start{{4, 178}, 1});
        Driver driver(mission, start, patience, style);
        ASSERT_TRUE(driver.knowsTheWay()) << "no way leads through this mission";

        parade().start(start.cell, start.direction);
        for (int frame = 0; frame < 60 * 300 && parade().isRunning(); ++frame) {
            if (const auto direction = driver.direct()) parade().flotilla()->setNextDirection(*direction);
            ASSERT_TRUE(driver.knowsTheWay()) << "the parade drives where none can";
            platform.step(1.0 / 60);
            for (const auto& unit : std::vector(mapUnits().getUnits())) unit->update(1.0 / 60);
            parade().update(1.0 / 60);
        }
        ASSERT_FALSE(parade().isRunning());
    }

    /// Of the last run.
    [[nodiscard]] int countStars() const {
        if (!result.mission || !result.mission->won) return 0;
        int stars = 0;
        for (const StarLevel& level : chapter().levels) {
            if (result.mission->lostFloats > level.lostFlotillas.value_or(100)) break;
            if (result.flotilla->getTime() < level.timeLeft.value_or(0)) break;
            if (result.flotilla->getTimeRan() > level.totalParadeTime.value_or(1000)) break;
            ++stars;
        }
        return stars;
    }
    /// Beyond those that the last star asks for.
    [[nodiscard]] double secondsToSpare() const {
        double asked = 0;
        for (const StarLevel& level : chapter().levels) asked = std::max(asked, level.timeLeft.value_or(0));
        return result.flotilla->getTime() - asked;
    }

    Game game{readTables(), readTown()};
    ParadeResult result;
};

TEST_P(Missions, AllStarsCanBeWon) {
    const BookMission mission = readMission();
    lineUp(mission);
    // Protesters walk as they like, so one lucky day proves nothing.
    const int days = mission.movers.empty() ? 1 : 3;
    for (int day = 1; day <= days; ++day) {
        for (const std::size_t patience : {20, 60, 0}) {
            ASSERT_NO_FATAL_FAILURE(play(mission, patience, static_cast<unsigned>(day)));
            if (countStars() == 3) break;
        }
        EXPECT_EQ(countStars(), 3) << "on day " << day;
        std::cout << chapter().mission << ": " << result.flotilla->getTimeRan() << " s, " << secondsToSpare()
                  << " s to spare, " << result.mission->lostFloats << " floats lost\n";
    }
}

TEST_P(Missions, AreWhatTheirPageSays) {
    const BookMission mission = readMission();
    const std::string objective = chapter().missionObjective.english;
    const auto says = [&](const std::string& text) { return objective.find(text) != std::string::npos; };
    const auto count = [](const auto& list) { return std::to_string(list.size()); };
    if (!mission.wordToCapture.empty()) {
        EXPECT_TRUE(says("Spell the word " + mission.wordToCapture)) << objective;
    } else if (!mission.stars.empty()) {
        EXPECT_TRUE(says("Collect " + count(mission.stars) + " stars")) << objective;
    } else {
        EXPECT_TRUE(says("Visit " + count(mission.markedBuildings) + " marked buildings")) << objective;
    }
    const std::string floats = std::to_string(mission.numMinSections) + " floats";
    EXPECT_TRUE(mission.numMinSections == 0 ? !says("floats\n") && !says("Use") : says(floats)) << objective;
}

/// Whoever drives over a star has it, whichever way the parade comes.
TEST_P(Missions, HaveNoStarBesideTheWay) {
    const BookMission mission = readMission();
    parade().place(mission, GetParam());
    const auto isOpen = [](Cell place) {
        return getMap().isDrivable(place, {2, 2}) && std::ranges::none_of(blockOf(place), [](Cell cell) {
                   return parade().getBookMissionController().checkForParadeBlocks(cell);
               });
    };
    for (const Cell star : mission.stars) {
        for (const Cell over : {star + Cell{1, 0}, star + Cell{0, -1}}) {
            int ways = 0;
            for (int direction = 1; direction <= 4; ++direction) {
                const Cell next = over + getDirVector(direction);
                if (next != star && isOpen(next)) ++ways;
            }
            EXPECT_FALSE(isOpen(over) && ways > 1) << star.x << ", " << star.y;
        }
    }
}

TEST_P(Missions, VisitHousesThatThePlayerCanHave) {
    for (const Cell cell : readMission().markedBuildings) {
        const auto house = city().structureAt(cell);
        ASSERT_TRUE(house) << cell.x << ", " << cell.y;
        if (!house->isGrayBuilding()) continue;
        const auto& upgrades = game.tables.structures.find(house->getId())->upgrades;
        EXPECT_TRUE(std::any_of(upgrades.begin(), upgrades.end(), [&](const std::string& id) {
            return game.tables.structures.find(id)->minLevel <= GetParam();
        })) << house->getId();
    }
}

/// Small houses take minutes, large ones a night: they set the pace of a player's first day.
TEST_P(Missions, WaitForHoursOnlyAfterTheFirstHour) {
    constexpr int firstHour = 8, firstNight = 11;
    const BookMission mission = readMission();
    std::vector<Cell> cells = mission.requiredBuildingPositions;
    cells.insert(cells.end(), mission.markedBuildings.begin(), mission.markedBuildings.end());
    int largest = 0;
    for (const Cell cell : cells) {
        const auto house = city().structureAt(cell);
        ASSERT_TRUE(house) << cell.x << ", " << cell.y;
        if (house->isGrayBuilding()) largest = std::max(largest, house->getCellSize().width);
    }
    if (GetParam() <= firstHour) {
        EXPECT_LE(largest, 2);
    }
    if (GetParam() < firstNight) {
        EXPECT_LE(largest, 3);
    } else if (GetParam() == firstNight) {
        EXPECT_EQ(largest, 4);
    }
}

INSTANTIATE_TEST_SUITE_P(Book, Missions, testing::Range(1, 41),
                         [](const auto& info) { return std::to_string(info.param); });

/// Rounds through the city can be driven by somebody who isn't perfect.
class Rounds : public Missions {};

TEST_P(Rounds, LeaveAQuarterOfTheTime) {
    const MiscSettings& misc = game.tables.misc;
    const double reach = game.tables.floats.find("mayor")->funRadius;
    constexpr Cell corners[] = {{4, 178}, {-4, 187}, {8, 203}, {25, 187}, {13, 162}, {-20, 187}, {-20, 162}};
    for (const ParadeMissionRecord& round : game.tables.paradeMissions) {
        BookMission errand;
        errand.markedBuildings = round.buildings;
        for (const Cell cell : round.buildings) EXPECT_TRUE(city().structureAt(cell)) << round.missionFile;
        const TourFinder streets(getMapController().getMap(), errand, 2, reach);
        const double time =
            misc.flotillaBaseDuration + misc.flotillaLevelDuration * round.minLevel.value_or(1);
        const auto isShortFrom = [&](Cell corner) {
            for (const int direction : {1, 2, 3, 4}) {
                const auto run = streets.begin(corner, direction);
                const auto tour = run ? streets.finish(*run) : std::nullopt;
                if (tour && static_cast<double>(tour->path.size()) <= 0.75 * time * misc.flotillaBaseSpeed)
                    return true;
            }
            return false;
        };
        EXPECT_TRUE(std::ranges::any_of(corners, isShortFrom)) << round.missionFile;
    }
}

INSTANTIATE_TEST_SUITE_P(City, Rounds, testing::Values(1));

/// Missions that ask for a look at the map first: a detour pays, for a key or a better order.
class Detours : public Missions {};

TEST_P(Detours, WinTheStarsThatAHastyParadeMisses) {
    BookMission mission = readMission();
    lineUp(mission);
    mission.colorKeys.clear();  // it drives past them
    mission.movers.clear();
    ASSERT_NO_FATAL_FAILURE(play(mission, 0, 1, Driver::Style::hasty));
    EXPECT_LT(countStars(), 3);
    std::cout << chapter().mission << ": " << countStars() << " stars for a hasty parade, "
              << secondsToSpare() << " s to spare\n";
}

INSTANTIATE_TEST_SUITE_P(Book, Detours, testing::Values(4, 16, 24, 25, 33, 36, 38));

}  // namespace
}  // namespace vandrel
