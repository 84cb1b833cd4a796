#include "quarlo/map/DrawOrder.h"

#include <gtest/gtest.h>

#include <random>

namespace quarlo {
namespace {

using Object = DrawOrder::Object;

TEST(DrawOrder, TellsWhoIsBehindWhom) {
    struct Case {
        const char* name;
        Object a, b;
        bool behind;
    };
    const Case cases[] = {
        {"right behind", {{5, 5}, {1, 1}}, {{5, 4}, {1, 1}}, true},
        {"right in front", {{5, 4}, {1, 1}}, {{5, 5}, {1, 1}}, false},
        {"too far behind to be hidden", {{5, 11}, {1, 1}}, {{5, 4}, {1, 1}}, false},
        {"beside, on the screen", {{6, 5}, {1, 1}}, {{5, 4}, {1, 1}}, false},
        {"behind a tower", {{5, 11}, {1, 1}}, {{5, 4}, {1, 1}, 8}, true},
    };
    for (const Case& c : cases) EXPECT_EQ(isBehind(c.a, c.b), c.behind) << c.name;
}

/// The place of each node in the order.
std::vector<int> ranks(DrawOrder& order) {
    for (int node = 0; node < order.nodeCount(); ++node) order.addEdgesOf(node);
    const std::vector<int> sorted = order.sort();
    std::vector<int> rank(sorted.size());
    for (std::size_t i = 0; i < sorted.size(); ++i)
        rank[static_cast<std::size_t>(sorted[i])] = static_cast<int>(i);
    return rank;
}

TEST(DrawOrder, WhoWalksAroundAHouseIsHiddenBehindItOnly) {
    const MapGeometry geometry(40, 80, {184, 124});
    DrawOrder order(geometry);
    const int house = order.addObject({{10, 20}, {2, 2}});
    const int behind = order.addCell({9, 22}), left = order.addCell({8, 20});
    const int frontLeft = order.addCell({10, 19}), frontRight = order.addCell({11, 20});
    const int backCorner = order.addCell({9, 21}), frontEdge = order.addCell({10, 21});
    const std::vector<int> rank = ranks(order);
    const auto at = [&](int node) { return rank[static_cast<std::size_t>(node)]; };

    EXPECT_LT(at(behind), at(house));
    EXPECT_LT(at(left), at(house));
    EXPECT_LT(at(backCorner), at(house)) << "covered, on its far side";
    EXPECT_GT(at(frontLeft), at(house));
    EXPECT_GT(at(frontRight), at(house));
    EXPECT_GT(at(frontEdge), at(house)) << "covered, on its front edge";
}

TEST(DrawOrder, WhoPassesALampIsHiddenByTheHouseInFrontOfHim) {
    const MapGeometry geometry(40, 80, {184, 124});
    DrawOrder order(geometry);
    const int house = order.addObject({{10, 20}, {2, 2}}), lamp = order.addObject({{8, 21}, {1, 1}, 1});
    const int person = order.addCell({8, 21});
    const std::vector<int> rank = ranks(order);
    const auto at = [&](int node) { return rank[static_cast<std::size_t>(node)]; };

    EXPECT_GT(at(person), at(lamp));
    EXPECT_LT(at(person), at(house));
}

TEST(DrawOrder, AFullTownHasNoPairInTheWrongOrder) {
    const MapGeometry geometry(120, 240, {184, 124});
    DrawOrder order(geometry);
    std::mt19937 chance(7);
    std::vector<Object> objects;
    for (int x = -40; x < 40; x += 5) {
        for (int y = 80; y < 160; y += 5) {
            const int side = 1 + static_cast<int>(chance() % 4);
            objects.push_back({{x + 4, y}, {side, side}});
            order.addObject(objects.back());
        }
    }
    const std::vector<int> rank = ranks(order);
    for (std::size_t a = 0; a < objects.size(); ++a) {
        for (std::size_t b = 0; b < objects.size(); ++b) {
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
        DrawOrder order(geometry);
        std::vector<Object> objects;
        for (int i = 0; i < count; ++i) {
            objects.push_back({{5 + upTo(8), 18 + upTo(8)}, {upTo(4), upTo(4)}, upTo(9)});
            order.addObject(objects.back());
        }
        bool direct[count][count], leads[count][count];
        for (int a = 0; a < count; ++a) {
            for (int b = 0; b < count; ++b) {
                const Object &first = objects[static_cast<std::size_t>(a)],
                             &second = objects[static_cast<std::size_t>(b)];
                direct[a][b] = leads[a][b] =
                    a != b && isBehind(first, second) && (a < b || !isBehind(second, first));
            }
        }
        for (int via = 0; via < count; ++via) {
            for (auto& from : leads) {
                for (int to = 0; to < count; ++to) from[to] = from[to] || (from[via] && leads[via][to]);
            }
        }
        const std::vector<int> rank = ranks(order);
        for (int a = 0; a < count; ++a) {
            rings += leads[a][a];
            for (int b = 0; b < count; ++b) {
                if (!direct[a][b] || leads[b][a]) continue;
                ASSERT_LT(rank[static_cast<std::size_t>(a)], rank[static_cast<std::size_t>(b)])
                    << "town " << town << ": " << a << " stands behind " << b;
            }
        }
    }
    EXPECT_GT(rings, 0);
}

}  // namespace
}  // namespace quarlo
