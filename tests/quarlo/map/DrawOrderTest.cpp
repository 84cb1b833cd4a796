/*
 * Checks the ranks that findDrawOrder gives to objects and to the cells where somebody may walk; a
 * higher rank is drawn later and so covers a lower one. Small hand-made scenes come first, then
 * towns filled by random numbers, where each rank is compared with what isBehind says about pairs.
 * The generators have fixed seeds, so a failing town comes back on the next run. Where objects are
 * behind each other in a ring no order can satisfy every pair, and the last test says which pairs
 * may then be wrong.
 */
#include "quarlo/map/DrawOrder.h"

#include <gtest/gtest.h>

#include <random>

namespace quarlo {
namespace {

using Ranked = DrawOrder::Object;

TEST(DrawOrder, TellsWhoIsBehindWhom) {
    struct Case {
        const char* name;
        Ranked a, b;
        bool behind;
    };
    // A greater y is farther back. The third and the last case have the same cells and differ in
    // the 8 of the front object: that height lets it hide what stands seven cells behind it.
    const Case cases[] = {
        {"right behind", {{5, 5}, {1, 1}}, {{5, 4}, {1, 1}}, true},
        {"right in front", {{5, 4}, {1, 1}}, {{5, 5}, {1, 1}}, false},
        {"too far behind to be hidden", {{5, 11}, {1, 1}}, {{5, 4}, {1, 1}}, false},
        {"beside, on the screen", {{6, 5}, {1, 1}}, {{5, 4}, {1, 1}}, false},
        {"behind a tower", {{5, 11}, {1, 1}}, {{5, 4}, {1, 1}, 8}, true},
    };
    for (const Case& c : cases) EXPECT_EQ(isBehind(c.a, c.b), c.behind) << c.name;
}

TEST(DrawOrder, WhoWalksAroundAHouseIsHiddenBehindItOnly) {
    const MapGeometry geometry(40, 80, {184, 124});
    // The house covers x 9 and 10 and y 20 and 21, so the last two of these cells lie under it,
    // while the others are around it.
    const Cell behind{9, 22}, left{8, 20}, frontLeft{10, 19}, frontRight{11, 20}, backCorner{9, 21},
        frontEdge{10, 21};
    const DrawOrder order = findDrawOrder(geometry, {{{10, 20}, {2, 2}}},
                                          {behind, left, frontLeft, frontRight, backCorner, frontEdge});
    const int house = order.objectRanks[0];
    // The index is empty for a cell outside the map, so at() may be asked for cells inside it
    // only.
    const auto at = [&](Cell cell) {
        return order.cellRanks[static_cast<std::size_t>(*geometry.getObjectMapIndexFromCell(cell))];
    };

    EXPECT_LT(at(behind), house);
    EXPECT_LT(at(left), house);
    EXPECT_LT(at(backCorner), house) << "covered, on its far side";
    EXPECT_GT(at(frontLeft), house);
    EXPECT_GT(at(frontRight), house);
    EXPECT_GT(at(frontEdge), house) << "covered, on its front edge";
    EXPECT_EQ(at({20, 30}), 0) << "nothing moves there";
}

TEST(DrawOrder, WhoPassesALampIsHiddenByTheHouseInFrontOfHim) {
    const MapGeometry geometry(40, 80, {184, 124});
    const Cell person{8, 21};
    // The lamp stands on the person's own cell, beside the house. The person must come after the
    // lamp and still before the house, so being in front of the one must not lift him over the
    // other.
    const DrawOrder order = findDrawOrder(geometry, {{{10, 20}, {2, 2}}, {person, {1, 1}, 1}}, {person});
    const int house = order.objectRanks[0], lamp = order.objectRanks[1];
    const int rank = order.cellRanks[static_cast<std::size_t>(*geometry.getObjectMapIndexFromCell(person))];

    EXPECT_GT(rank, lamp);
    EXPECT_LT(rank, house);
}

TEST(DrawOrder, WhoeverWalksThroughAFullTownIsHiddenByWhatStandsInFront) {
    std::mt19937 chance(5);
    // Gives 1 to most, both included, so an index needs 1 taken off.
    const auto upTo = [&](int most) { return 1 + static_cast<int>(chance() % static_cast<unsigned>(most)); };
    for (int town = 0; town < 30; ++town) {
        const MapGeometry geometry(30, 60, {184, 124});
        const auto indexOf = [&](Cell cell) {
            return static_cast<std::size_t>(*geometry.getObjectMapIndexFromCell(cell));
        };
        std::vector<Ranked> objects;
        // Holds for each cell the index of the object that covers it, or -1 for open ground.
        std::vector<int> standing(static_cast<std::size_t>(geometry.cellCount()), -1);
        for (int i = 0; i < 300; ++i) {
            const Ranked object{geometry.getCellFromObjectMapIndex(upTo(geometry.cellCount()) - 1),
                                {upTo(5), upTo(5)},
                                upTo(9)};
            // The bounds are checked first, and hasRoom stops the lookup once it is false, for a
            // cell outside the map has no index to look up.
            bool hasRoom = geometry.areCellsInGridBounds(object.anchor, object.footprint);
            forEachCell(object.anchor, object.footprint,
                        [&](Cell cell) { hasRoom = hasRoom && standing[indexOf(cell)] < 0; });
            if (!hasRoom) continue;
            // The object is not in the list yet, so the size of the list is the index it is about
            // to get.
            forEachCell(object.anchor, object.footprint,
                        [&](Cell cell) { standing[indexOf(cell)] = static_cast<int>(objects.size()); });
            objects.push_back(object);
        }
        std::vector<Cell> cells;
        for (int index = 0; index < geometry.cellCount(); ++index)
            cells.push_back(geometry.getCellFromObjectMapIndex(index));
        const DrawOrder order = findDrawOrder(geometry, objects, cells);

        // The highest rank is the number of things ranked: 12 objects and 100 cells would give
        // 112.
        EXPECT_EQ(order.highestRank, static_cast<int>(objects.size() + cells.size()));
        for (const Cell cell : cells) {
            const int rank = order.cellRanks[indexOf(cell)], covering = standing[indexOf(cell)];
            // These steps lead down on the screen, to the left, straight and to the right, so next
            // is always nearer to the viewer than cell.
            for (const Cell step : {Cell{0, -1}, Cell{1, -1}, Cell{1, 0}}) {
                const Cell next = cell + step;
                if (!geometry.isCellInGridBounds(next)) continue;
                ASSERT_LT(rank, order.cellRanks[indexOf(next)]) << "nearer people hide those behind them";
                const int house = standing[indexOf(next)], nextRank = order.cellRanks[indexOf(next)];
                // Two cells under the same house are left out, because one may lie on its far side
                // and the other on its front edge, with the house's rank between them.
                if (house >= 0 && house != covering) {
                    ASSERT_LT(rank, order.objectRanks[static_cast<std::size_t>(house)]) << "behind a house";
                }
                // Who steps out from under a house onto open ground in front of it must be drawn
                // over it.
                if (covering >= 0 && house < 0) {
                    ASSERT_GT(nextRank, order.objectRanks[static_cast<std::size_t>(covering)])
                        << "in front of a house";
                }
            }
        }
        for (std::size_t a = 0; a < objects.size(); ++a) {
            for (std::size_t b = 0; b < objects.size(); ++b) {
                // Objects don't share cells in these towns, and here no pair is excused, not even
                // as part of a ring.
                if (a == b || !isBehind(objects[a], objects[b])) continue;
                ASSERT_LT(order.objectRanks[a], order.objectRanks[b]) << a << " stands behind " << b;
            }
        }
    }
}

TEST(DrawOrder, AFullTownHasNoPairInTheWrongOrder) {
    const MapGeometry geometry(120, 240, {184, 124});
    std::mt19937 chance(7);
    std::vector<Ranked> objects;
    for (int x = -40; x < 40; x += 5) {
        for (int y = 80; y < 160; y += 5) {
            const int side = 1 + static_cast<int>(chance() % 4);
            // A footprint reaches from its anchor to smaller x and greater y. With x + 4 and a
            // side of at most 4, each object stays in its own 5 by 5 square, so none overlap.
            objects.push_back({{x + 4, y}, {side, side}});
        }
    }
    const std::vector<int> rank = findDrawOrder(geometry, objects, {}).objectRanks;
    for (std::size_t a = 0; a < objects.size(); ++a) {
        for (std::size_t b = 0; b < objects.size(); ++b) {
            // Two objects may each count as behind the other; no order suits both, so such pairs
            // are skipped.
            if (a != b && isBehind(objects[a], objects[b]) && !isBehind(objects[b], objects[a])) {
                ASSERT_LT(rank[a], rank[b]) << a << " stands behind " << b;
            }
        }
    }
}

TEST(DrawOrder, OnlyMembersOfARingMayStandInTheWrongOrder) {
    const MapGeometry geometry(40, 80, {184, 124});
    constexpr int count = 9;
    std::mt19937 chance(3);
    const auto upTo = [&](int most) { return 1 + static_cast<int>(chance() % static_cast<unsigned>(most)); };
    int rings = 0;
    for (int town = 0; town < 200; ++town) {
        std::vector<Ranked> objects;
        for (int i = 0; i < count; ++i) {
            // Nine objects are thrown into a small area and may overlap, which makes rings likely.
            objects.push_back({{5 + upTo(8), 18 + upTo(8)}, {upTo(4), upTo(4)}, upTo(9)});
        }
        bool direct[count][count], leads[count][count];
        for (int a = 0; a < count; ++a) {
            for (int b = 0; b < count; ++b) {
                const Ranked &first = objects[static_cast<std::size_t>(a)],
                             &second = objects[static_cast<std::size_t>(b)];
                // Where two are behind each other, the one with the lower index counts as the one
                // behind, so a pair alone makes no ring.
                direct[a][b] = leads[a][b] =
                    a != b && isBehind(first, second) && (a < b || !isBehind(second, first));
            }
        }
        // Extends leads from direct neighbours to whole chains: from leads to to if it leads to
        // via and via leads on. The loop over via has to be the outer one, or chains through
        // several objects would be missed.
        for (int via = 0; via < count; ++via) {
            for (auto& from : leads) {
                for (int to = 0; to < count; ++to) from[to] = from[to] || (from[via] && leads[via][to]);
            }
        }
        const std::vector<int> rank = findDrawOrder(geometry, objects, {}).objectRanks;
        for (int a = 0; a < count; ++a) {
            // An object that leads to itself is part of a ring, so this counts members, not rings.
            rings += leads[a][a];
            for (int b = 0; b < count; ++b) {
                // If b also leads back to a, both are in one ring and some pair of it has to give
                // way. Pairs outside a ring get no such excuse.
                if (!direct[a][b] || leads[b][a]) continue;
                ASSERT_LT(rank[static_cast<std::size_t>(a)], rank[static_cast<std::size_t>(b)])
                    << "town " << town << ": " << a << " stands behind " << b;
            }
        }
    }
    // Without a ring in any town the exception above would go untested.
    EXPECT_GT(rings, 0);
}

}  // namespace
}  // namespace quarlo
