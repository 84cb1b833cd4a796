#include "atelier/ui/TextSlot.h"

#include <gtest/gtest.h>

using namespace atelier;

namespace {

// Where the game lays out the text box of a region: wider and higher by factors, and half a region lower.
Rect boxOf(const Rect& region, const TextStyle& style) {
    const double letters = 2.0 * style.size, factor = 2 * style.boxScaleX;
    const double height = (region.height + letters) * style.boxScaleY;
    const double y = region.y - style.offset.y - region.height / 2;
    if (style.horizontal == Side::middle)
        return {region.x + style.offset.x, y, 3 * region.width * factor, height};
    const bool isLeft = style.horizontal == Side::start;
    const double width = region.width * factor * (isLeft ? 1 : 2);
    const double edge = region.x + style.offset.x + (isLeft ? -1 : 1) * region.width / 2;
    return {edge + (isLeft ? 1 : -1) * width / 2, y, width, height};
}

}  // namespace

TEST(TextSlot, LandsWhereTheLayoutPutsIt) {
    struct Case {
        const char* name;
        TextStyle style;
    };
    const Case cases[] = {
        {"a title", {.tag = "TITLE", .size = 34}},
        {"left", {.tag = "NAME", .size = 20, .horizontal = Side::start}},
        {"right", {.tag = "NAME", .size = 20, .horizontal = Side::end}},
        {"scaled and shifted by the code",
         {.tag = "TEXT", .size = 26, .boxScaleX = 0.2, .boxScaleY = 4, .offset = {0, -100}}},
        {"left, scaled and shifted",
         {.tag = "TEXT",
          .size = 18,
          .horizontal = Side::start,
          .boxScaleX = 1.6,
          .boxScaleY = 2,
          .offset = {-15, -10}}},
    };
    for (const Case& c : cases) {
        const LayoutItem item{
            .slot = c.style.tag, .place = {40, -70}, .width = 600, .height = 240, .text = c.style};
        const Rect box = boxOf(textRegion(item), c.style);
        EXPECT_NEAR(box.x, 40, 0.01) << c.name;
        EXPECT_NEAR(box.y, -70, 0.01) << c.name;
        EXPECT_NEAR(box.width, 600, 0.01) << c.name;
        EXPECT_NEAR(box.height, 240, 0.01) << c.name;
    }
}

TEST(TextSlot, NamesItsStyle) {
    EXPECT_EQ(textSlotName({.tag = "NAME", .size = 20}), "_text-NAME[fs_20]-c");
    EXPECT_EQ(textSlotName({.tag = "NAME",
                            .size = 34,
                            .edge = Colour{0, 0, 0},
                            .horizontal = Side::start,
                            .vertical = Side::start}),
              "_text-NAME[fs_34][s_5_0_0_000000]-lt");
}
