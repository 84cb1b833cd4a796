/*
 * Checks the way between cells, staggered tiles, indices and world positions in both directions,
 * and then the cells and the middle of a footprint.
 */
#include "quarlo/map/MapGeometry.h"

#include <gtest/gtest.h>

namespace quarlo {

// The test library finds this through the namespace of Cell, so it must not move into the unnamed
// one below.
void PrintTo(Cell cell, std::ostream* out) { *out << "(" << cell.x << ", " << cell.y << ")"; }

namespace {

const MapGeometry city(180, 360, {184, 124});

TEST(MapGeometry, CellsLieOnStaggeredTiles) {
    struct Case {
        Cell cell;
        MapGeometry::Tile tile;
        bool inside;
    };
    // The tile's x is half of x + y rounded down, and its y is y - x: cell (-1, 1) gives 0 and 2.
    const Case cases[] = {
        {{0, 0}, {0, 0}, true},   {{0, 1}, {0, 1}, true},
        {{1, 1}, {1, 0}, true},   {{-1, 0}, {-1, 1}, false},  // rounding towards 0 would take (0, 1)'s tile
        {{1, 0}, {0, -1}, false}, {{-1, 1}, {0, 2}, true},
    };
    for (const Case& c : cases) {
        EXPECT_EQ(MapGeometry::getCellToGridCoords(c.cell), c.tile) << testing::PrintToString(c.cell);
        EXPECT_EQ(MapGeometry::getGridToCellCoords(c.tile), c.cell);
        EXPECT_EQ(city.isCellInGridBounds(c.cell), c.inside) << testing::PrintToString(c.cell);
    }
    EXPECT_EQ(city.getWorldPosFromCell({0, 0}), (pelk::Vec2{92, 31}));
    EXPECT_EQ(city.originOf({0, 0}), (pelk::Vec2{92, -31}));
}

TEST(MapGeometry, EveryCellComesBackFromItsPlaceAndItsIndex) {
    for (int index = 0; index < city.cellCount(); ++index) {
        const Cell cell = city.getCellFromObjectMapIndex(index);
        ASSERT_EQ(city.getObjectMapIndexFromCell(cell), index);
        const pelk::Vec2 center = city.getWorldPosFromCell(cell);
        // A cell is a diamond reaching 92 to each side and 62 up and down. The last offset lies
        // close to its slanted edge.
        for (const pelk::Vec2 inside : {pelk::Vec2{0, 0}, {-80, 0}, {80, 0}, {0, -60}, {0, 60}, {-45, 30}}) {
            ASSERT_EQ(city.getCellPosFromWorld(center + inside), cell);
        }
    }
}

TEST(MapGeometry, AFootprintReachesToTheUpperLeftAndUpperRight) {
    std::vector<Cell> cells;
    forEachCell({5, 2}, {2, 3}, [&](Cell cell) { cells.push_back(cell); });
    EXPECT_EQ(cells, (std::vector<Cell>{{5, 2}, {5, 3}, {5, 4}, {4, 2}, {4, 3}, {4, 4}}));
    // Counted from the lowest corner: (3 - 2) * 46 to the right and (2 + 3) * 31 up.
    EXPECT_EQ(city.middleOf({2, 3}), (pelk::Vec2{46, 155}));
    EXPECT_EQ(city.middleOf({1, 1}), (pelk::Vec2{0, 62}));

    EXPECT_TRUE(circleReaches({0, 0}, 3.5, {5, 0}, {2, 2}));
    // The footprint starts at 5 - 2, so exactly 3 away.
    EXPECT_FALSE(circleReaches({0, 0}, 3, {5, 0}, {2, 2})) << "touching is not reaching";
}

}  // namespace
}  // namespace quarlo
