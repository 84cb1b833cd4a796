#include "vandrel/ui/hud/parade/SnakeController.h"

#include <gtest/gtest.h>

namespace vandrel {
namespace {

TEST(Swipe, OnlyClearDiagonalsSteer) {
    struct Case {
        const char* name;
        pelk::Vec2 way;
        double densityFactor;
        std::optional<int> direction;
    };
    const Case cases[] = {
        {"to the upper right", {60, -60}, 2, 1},
        {"to the lower right", {26, 26}, 1, 2},
        {"to the lower left", {-300, 26}, 1, 3},
        {"to the upper left", {-76, -76}, 3, 4},
        {"too flat for this screen", {60, -40}, 2, std::nullopt},
        {"straight up", {0, -300}, 1, std::nullopt},
        {"exactly the threshold", {25, 25}, 1, std::nullopt},
    };
    for (const Case& c : cases) EXPECT_EQ(directionOfSwipe(c.way, c.densityFactor), c.direction) << c.name;
}

}  // namespace
}  // namespace vandrel
