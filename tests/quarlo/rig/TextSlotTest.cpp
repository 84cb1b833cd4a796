/*
 * Turns slot names into tag, size, spacing, alignment and shadow, and checks the box laid out for
 * a slot's text. There is one reader for screens, whose names join their parts with hyphens, and
 * one for props, which use underscores. Each gives an empty optional for the name of the other
 * kind that it is tried with. The layout is tested apart from the readers, with plain numbers
 * passed in.
 */
#include "quarlo/rig/TextSlot.h"

#include <gtest/gtest.h>

namespace quarlo {
namespace {

using pelk::HAlign, pelk::VAlign;

TEST(TextSlot, TheNameTellsHowTheTextLooks) {
    struct Case {
        const char* name;
        std::optional<TextSlot> (*read)(std::string_view);
        const char* tag;
        std::optional<double> size, lineSpacing;
        HAlign horizontal;
        VAlign vertical;
    };
    const auto screen = TextSlot::ofScreen, prop = TextSlot::ofProp;
    // A screen's font size comes out doubled, fs_24 as 48, while a prop's fs_40 stays 40 and the
    // line spacing -4 is kept as written. The letter b puts a screen's text at the top but a
    // prop's at the bottom.
    const Case cases[] = {
        {"_text-TITLE[fs_24]-lt", screen, "TITLE", 48, {}, HAlign::left, VAlign::top},
        {"_text-TITLE[ls_-4][fs_24]-rd", screen, "TITLE", 48, -4, HAlign::right, VAlign::bottom},
        {"_text-B-b", screen, "B", {}, {}, HAlign::center, VAlign::top},
        {"_text-PRICE[s_2_1_-1_000000][fs_10]-c", screen, "PRICE", 20, {}, HAlign::center, VAlign::center},
        {"_text_TITLE[fs_40][a_lb]", prop, "TITLE", 40, {}, HAlign::left, VAlign::bottom},
        {"_text_TITLE", prop, "TITLE", {}, {}, HAlign::center, VAlign::center},
    };
    for (const Case& c : cases) {
        const auto slot = c.read(c.name);
        // Stops the test at an empty result, which the lines below would dereference.
        ASSERT_TRUE(slot) << c.name;
        EXPECT_EQ(slot->tag, c.tag) << c.name;
        EXPECT_EQ(slot->size, c.size) << c.name;
        EXPECT_EQ(slot->lineSpacing, c.lineSpacing) << c.name;
        EXPECT_EQ(slot->horizontal, c.horizontal) << c.name;
        EXPECT_EQ(slot->vertical, c.vertical) << c.name;
    }
    EXPECT_FALSE(TextSlot::ofScreen("_text_TITLE"));
    EXPECT_FALSE(TextSlot::ofProp("_text-TITLE-c"));
    EXPECT_FALSE(TextSlot::ofScreen("text"));
}

TEST(TextSlot, ShadowsHaveAColour) {
    // The shadow lists stroke, x, y and colour. Its last two hex digits are the alpha, 0x80 / 255
    // = 0.502, and full red is multiplied by that. Six digits, as in the last check, mean an
    // opaque colour.
    const auto half = TextSlot::ofScreen("_text-A[s_2_1_-3_FF000080]-c")->shadow;
    ASSERT_TRUE(half);
    EXPECT_EQ(half->stroke, 2);
    EXPECT_EQ(half->offset, (pelk::Vec2{1, -3}));
    EXPECT_NEAR(half->color.a, 0.5, 0.01);
    EXPECT_NEAR(half->color.r, 0.5, 0.01) << "premultiplied";
    EXPECT_EQ(TextSlot::ofScreen("_text-A[s_2_1_1_00ff00]-c")->shadow->color, (pelk::Color{0, 1, 0, 1}));
}

TEST(TextSlot, BoxesLeaveRoomForLongTexts) {
    struct Case {
        const char* name;
        HAlign align;
        std::optional<double> size;
        pelk::Vec2 factors;
        pelk::Rect rect;
        double textSize;
    };
    // The slot is 100 by 20 around the origin, so its edges lie at x = -50 and 50. The centred box
    // is 600 wide, and the factor 0.2 makes that 120, from -60 to 60. Where a size is given, the
    // height is that size plus 20: 48 + 20 = 68, and (20 + 20) * 4 = 160.
    const Case cases[] = {
        {"from the slot's left edge", HAlign::left, 48, {1, 1}, {-50, -24, 150, 44}, 48},
        {"around the slot", HAlign::center, {}, {1, 1}, {-300, -3, 300, 24}, 27},
        {"up to the slot's right edge", HAlign::right, {}, {1, 1}, {-350, -3, 50, 24}, 27},
        {"narrower and higher", HAlign::center, 20, {0.2, 4}, {-60, -70, 60, 90}, 20},
    };
    for (const Case& c : cases) {
        const TextSlotBox box = layOutTextSlot(c.align, {100, 20}, c.size, 1, {}, c.factors);
        EXPECT_EQ(box.rect, c.rect) << c.name << ": " << box.rect.xMin << " " << box.rect.yMin << " "
                                    << box.rect.xMax << " " << box.rect.yMax;
        EXPECT_DOUBLE_EQ(box.textSize, c.textSize) << c.name;
    }
}

}  // namespace
}  // namespace quarlo
