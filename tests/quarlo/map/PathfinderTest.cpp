/*
 * Searches for ways through a map and judges them mostly by their number of cells, the start
 * included. The tests steer one finder with callbacks that filter cells, price them or cut the
 * search short. What is set stays for the next search in the same test, so the order of the calls
 * matters.
 */
#include "quarlo/map/Pathfinder.h"

#include "pelk/Platform.h"
#include "quarlo/map/Map.h"
#include "quarlo/startup/Framework.h"

#include <gtest/gtest.h>

namespace quarlo {
namespace {

class Paths : public testing::Test {
protected:
    // Nought means that there is no path, since even the way from a cell to itself has one cell.
    std::size_t lengthOf(Cell from, Cell to) {
        const auto path = finder.getPath(from, to);
        return path ? path->size() : 0;
    }

    pelk::Platform platform;
    Framework framework;
    Map map{100, 200, {184, 124}};
    // Stands after the map that it is built on, so that it is destroyed before it.
    Pathfinder finder{map};
};

TEST_F(Paths, GoAroundWhatIsInTheWay) {
    EXPECT_EQ(lengthOf({0, 100}, {0, 100}), 1u);
    EXPECT_EQ(lengthOf({0, 100}, {5, 105}), 6u) << "diagonally";
    finder.setNeighborType(Pathfinder::NeighborTypes::direct);
    EXPECT_EQ(lengthOf({0, 100}, {5, 105}), 11u);

    // A wall with a gap at its far end.
    finder.setFilterFunc([](Cell cell) { return cell.x != 3 || cell.y == 110; });
    const auto path = finder.getPath({0, 100}, {6, 100});
    ASSERT_TRUE(path);
    // Ten rows to the gap, ten back, six columns across and the start: 10 + 10 + 6 + 1.
    EXPECT_EQ(path->size(), 27u);
    EXPECT_NE(std::find(path->begin(), path->end(), Cell{3, 110}), path->end());
}

TEST_F(Paths, GiveUpSoonerOrLater) {
    finder.setFilterFunc([](Cell cell) { return cell.x < 3; });
    EXPECT_EQ(lengthOf({0, 100}, {6, 100}), 0u) << "walled off, too much to search";
    // Leaves 5 by 5 cells around the start, so the search runs out of cells.
    finder.setFilterFunc([](Cell cell) { return std::abs(cell.x) < 3 && std::abs(cell.y - 100) < 3; });
    EXPECT_EQ(lengthOf({0, 100}, {6, 100}), 0u) << "walled off, searched through";
    EXPECT_EQ(lengthOf({500, 100}, {6, 100}), 0u) << "begins outside of the map";

    finder.setFilterFunc(nullptr);
    finder.setEarlyCutoffFunc([](Cell cell) { return cell.x == 2; });
    EXPECT_EQ(lengthOf({0, 100}, {6, 100}), 3u) << "as far as it makes sense";
}

TEST_F(Paths, LeadAroundWhatStandsThereUntilSomebodyStopsTheSearch) {
    const MapObjectDescription wall{.variations = {{{.size = {1, 5}}}}};
    const auto object = std::make_shared<MapObject>(map.getObjectLayer());
    object->loadConfig("wall", wall);
    map.addMapObject(object, {2, 98});
    EXPECT_GT(lengthOf({0, 100}, {4, 100}), 5u);
    finder.setEarlyCutoffFunc([this](Cell) {
        // Called from within the running search, which then ends without a path.
        finder.abort();
        return false;
    });
    EXPECT_EQ(lengthOf({0, 100}, {4, 100}), 0u);
    finder.setEarlyCutoffFunc(nullptr);
    EXPECT_GT(lengthOf({0, 100}, {4, 100}), 5u) << "the next search";
}

TEST_F(Paths, TakeTheEasyWay) {
    finder.setNeighborType(Pathfinder::NeighborTypes::direct);
    finder.setHighestCostDivider(4);
    // The straight way takes 12 steps and the one by the lane 16, so the lane can win only if a
    // higher value makes a cell cheaper.
    finder.setCostFunc([](Cell cell) { return cell.y == 102 ? 4 : 1; });
    const auto path = finder.getPath({0, 100}, {12, 100});
    ASSERT_TRUE(path);
    EXPECT_NE(std::find(path->begin(), path->end(), Cell{6, 102}), path->end())
        << "two cells aside there is a lane";
}

}  // namespace
}  // namespace quarlo
