#include "quarlo/FrameworkTest.h"
#include "vandrel/game/CityTest.h"
#include "vandrel/game/GameEvents.h"
#include "vandrel/game/map/ProtestersController.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/map/parade/Protesters.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace vandrel {
namespace {

using DeathCause = Flotilla::DeathCause;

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
    struct Town : CityTest {
        using CityTest::readTables;
    };

    ParadeTest() {
        player().setPermanentTrigger(PermanentTriggers::USE_FULL_PARADE_SPEED);
        player().setPermanentTrigger(PermanentTriggers::USE_FLOTILLA_FUN);
        screens().showParadeResult = [this](const ParadeResult& result, const Then&) {
            cause = result.flotilla->getDeathCause();
            steps = result.flotilla->getPath().size() + 1;  // the last one leads nowhere new
            score = result.mission ? result.mission->score : 0;
        };
    }

    void lineUp(int floats) {
        auto& order = player().getSectionInventory().getFlotillaOrder();
        for (int i = 0; i < floats; ++i) {
            order.push_back(player().getSectionInventory().addItem(tables().floats.begin()[i].id));
        }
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

    Game game{Town::readTables(), makeRing()};
    std::optional<DeathCause> cause;
    std::size_t steps = 0;
    int score = 0;
};

TEST_F(ParadeTest, TheFirstMissionIsWonByWhoTurnsInTime) {
    struct Case {
        const char* name;
        Wishes wishes;
        DeathCause cause;
        std::size_t steps;
    };
    const Case cases[] = {
        {"a turn at the far corner leads past every star",
         {{{-3, 187}, 3}},
         DeathCause::mission_complete,
         54},
        {"whoever drives on ends at the closed street", {}, DeathCause::dead_end, 0},
    };
    lineUp(3);
    for (const Case& c : cases) {
        const BookMission mission = firstMission();
        ASSERT_EQ(mission.stars.size(), 5u);
        parade().place(mission, 1);
        playRun(mission.forcePosition->cell, mission.forcePosition->direction, c.wishes);
        EXPECT_EQ(cause, c.cause) << c.name;
        if (c.steps > 0) {
            EXPECT_EQ(steps, c.steps) << c.name;
            EXPECT_GT(score, 0) << c.name;
            EXPECT_EQ(player().getLevel(), 2) << "the book opens its next chapter";
        } else {
            EXPECT_EQ(score, 0) << c.name;
            EXPECT_EQ(player().getLevel(), 2) << "nothing is won";
        }
    }
}

}  // namespace
}  // namespace vandrel
