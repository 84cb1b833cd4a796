/*
 * Checks that bubblePlace moves a wanted place for the buttons only as far as it must, and leaves
 * one within reach as it is.
 */
#include "vandrel/ui/hud/buildings/BuildController.h"

#include <gtest/gtest.h>

namespace vandrel {
namespace {

TEST(BubblePlace, KeepsTheButtonsInReach) {
    constexpr pelk::Size phone{1136, 640};
    constexpr double unit = 0.5;
    struct Case {
        const char* name;
        pelk::Vec2 wanted, place;
    };
    // On this phone x stays within 100 and 1036, y within 217.5 and 702.5.
    const Case cases[] = {
        {"above a tree in the middle", {568, 300}, {568, 300}},
        {"a garland would have them above the screen", {568, -140}, {568, 217.5}},
        {"dragged out to the left", {-300, 300}, {100, 300}},
        {"dragged out to the right", {1500, 300}, {1036, 300}},
        {"dragged out below", {568, 900}, {568, 702.5}},
    };
    for (const Case& c : cases) {
        const pelk::Vec2 place = bubblePlace(c.wanted, phone, unit);
        EXPECT_DOUBLE_EQ(place.x, c.place.x) << c.name;
        EXPECT_DOUBLE_EQ(place.y, c.place.y) << c.name;
    }
}

}  // namespace
}  // namespace vandrel
