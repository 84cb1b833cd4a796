#include "vandrel/game/map/ParadeRoute.h"

#include "quarlo/events/Events.h"
#include "vandrel/game/CityTest.h"
#include "vandrel/game/base/GameEvents.h"

#include <vector>

namespace vandrel {
namespace {

using Stroke = std::vector<Cell>;  // where the finger is seen, from its touch to its lift

/// Two more streets meet the town's own, and a fourth closes the round. The city has its fun about the first
/// crossing.
class ParadeRouteTest : public CityTest {
protected:
    ParadeRouteTest() {
        pave({-20, 40}, {19, 41});
        pave({10, 40}, {11, 59});
        pave({0, 50}, {11, 51});
        getMapController().getFunMap().setFun({1, 40}, 12, 1);
    }

    void pave(Cell from, Cell to) {
        for (int x = from.x; x <= to.x; ++x) {
            for (int y = from.y; y <= to.y; ++y) {
                map.setObjectGridValue({x, y}, StructureMap::TILE::Street, quarlo::Map::Lasting::forever);
            }
        }
    }
    static void draw(ParadeRoute& route, const std::vector<Stroke>& strokes) {
        for (const Stroke& stroke : strokes) {
            (void)route.grab(stroke.front());
            for (const Cell cell : stroke) route.drag(cell);
            route.release();
        }
    }

    StructureMap& map = getMapController().getMap();
};

TEST_F(ParadeRouteTest, FollowsTheFinger) {
    struct Case {
        const char* name;
        std::vector<Stroke> strokes;
        Cell start, goal;
        std::size_t length;
    };
    const Stroke corner = {{1, 36}, {8, 40}};
    const Case cases[] = {
        {"a fast finger cuts the corner, the way doesn't", {corner}, {1, 36}, {8, 40}, 12},
        {"over the pavement it waits for the next street",
         {{{1, 36}, {5, 45}, {8, 40}}},
         {1, 36},
         {8, 40},
         12},
        {"the other lane leads straight over the crossing",
         {{{0, 37}, {0, 38}, {0, 39}, {0, 40}, {0, 41}, {0, 42}, {0, 43}}},
         {1, 36},
         {1, 42},
         7},
        {"and doesn't turn off where the finger rests on it", {{{0, 37}, {0, 40}}}, {1, 36}, {1, 39}, 4},
        {"on from the goal", {corner, {{8, 40}, {9, 40}}}, {1, 36}, {9, 40}, 13},
        {"on from the start, although the last finger held the goal",
         {corner, {{1, 36}, {1, 34}}},
         {1, 34},
         {8, 40},
         14},
        {"back from the goal, round the corner", {corner, {{8, 40}, {1, 38}}}, {1, 36}, {1, 38}, 3},
        {"back from the start, round the corner", {corner, {{1, 36}, {3, 40}}}, {3, 40}, {8, 40}, 6},
        {"what touches neither end moves nothing", {corner, {{1, 40}, {1, 44}}}, {1, 36}, {8, 40}, 12},
        {"the goal may leave the fun", {{{1, 32}, {1, 22}}}, {1, 32}, {1, 22}, 11},
        {"the start may not", {{{1, 32}, {1, 34}}, {{1, 32}, {1, 22}}}, {1, 28}, {1, 34}, 7},
        {"a finger from outside begins where the fun does", {{{1, 22}, {1, 34}}}, {1, 28}, {1, 34}, 7},
        {"it ends at 25 cells for a player of the first level",
         {{{1, 30}, {1, 40}, {18, 40}, {17, 40}}},
         {1, 30},
         {15, 40},
         25},
    };
    for (const Case& c : cases) {
        ParadeRoute route(map);
        draw(route, c.strokes);
        ASSERT_FALSE(route.getPath().empty()) << c.name;
        EXPECT_EQ(route.getPath().front(), c.start) << c.name;
        EXPECT_EQ(route.getPath().back(), c.goal) << c.name;
        EXPECT_EQ(route.getPath().size(), c.length) << c.name;
    }
}

TEST_F(ParadeRouteTest, ALongLineUpNeedsAWiderRound) {
    // A round that is short enough for a player of the first level.
    pave({4, 40}, {5, 46});
    pave({0, 45}, {5, 46});
    const Stroke round = {{1, 38}, {1, 42}, {1, 45}, {3, 45}, {5, 45}, {5, 42}, {5, 40}, {3, 40}, {0, 40}};
    ParadeRoute shortOne(map), longOne(map, 17);
    draw(shortOne, {round});
    draw(longOne, {round});
    EXPECT_EQ(shortOne.getPath().back(), (Cell{0, 40})) << "right through its own way";
    EXPECT_EQ(longOne.getPath().back(), (Cell{2, 40})) << "its tail still crosses there";
}

TEST_F(ParadeRouteTest, MayBeBoundToCells) {
    ParadeRoute route(map);
    route.setFilterCells(Stroke{{1, 36}, {1, 37}, {1, 38}});
    draw(route, {{{1, 37}, {1, 38}}});
    EXPECT_TRUE(route.getPath().empty()) << "it begins at the first of them";
    draw(route, {{{1, 36}, {1, 37}}, {{1, 36}, {1, 37}}});
    EXPECT_EQ(route.getPath().size(), 2U) << "its start stays";
    EXPECT_TRUE(route.canMoveTo({1, 38}));
    draw(route, {{{1, 37}, {1, 42}}, {{1, 38}, {1, 36}}});
    EXPECT_EQ(route.getPath(), (Stroke{{1, 36}, {1, 37}, {1, 38}})) << "and when it is complete, all of it";
}

TEST_F(ParadeRouteTest, TellsItsLength) {
    struct : quarlo::EventHandler {
        std::vector<int> lengths;
        void handleEvent(const quarlo::Event& event) override {
            if (const auto* changed = event.as<ParadeChanged>()) lengths.push_back(changed->cells);
        }
    } quest;
    quarlo::events().addEventHandler(quest, {ParadeChanged::name});

    ParadeRoute route(map);
    draw(route, {{{1, 36}, {1, 44}}});
    EXPECT_EQ(quest.lengths, (std::vector{1, 2, 3, 4, 5, 6, 7, 8, 9}));
    EXPECT_FALSE(route.isReady());
    draw(route, {{{1, 44}, {1, 45}}});
    EXPECT_TRUE(route.isReady()) << "ten cells are enough for a parade";

    draw(route, {{{1, 45}, {1, 38}}});
    quest.lengths.clear();
    route.removePath();
    EXPECT_EQ(quest.lengths, (std::vector{2, 1, 0, 0, 0}));
}

}  // namespace
}  // namespace vandrel
