/*
 * Reads texture atlases and draws frames from them as if each were a picture of its own.
 * AtlasTable turns JSON into frames with edges from 0 to 1 on their page, and ImageDeck maps a
 * wanted rectangle and texture section onto such a frame. That includes turned frames, frames
 * whose empty borders were cut off, and frames whose repeated columns and rows are held only once.
 * The last test draws a folded frame beside the full picture and compares the pixels.
 */
#include "quarlo/system/AtlasTable.h"
#include "quarlo/system/ImageDeck.h"
#include "support/Stage.h"
#include "support/pixels.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <vector>

namespace quarlo {
namespace {

// The scale is written as text here and still has to come out as the number 0.5. The broken frame
// has no source size, so it is left out without harm to the others.
const char* const atlasText = R"({
  "frames": {
    "hat.png": {"frame": {"x": 10, "y": 20, "w": 100, "h": 50}, "rotated": false, "trimmed": false,
                "spriteSourceSize": {"x": 0, "y": 0, "w": 100, "h": 50}, "sourceSize": {"w": 100, "h": 50}},
    "turned.png": {"frame": {"x": 10, "y": 20, "w": 100, "h": 50}, "rotated": true, "trimmed": false,
                "spriteSourceSize": {"x": 0, "y": 0, "w": 100, "h": 50}, "sourceSize": {"w": 100, "h": 50}},
    "cut.png": {"frame": {"x": 0, "y": 0, "w": 20, "h": 40}, "rotated": false, "trimmed": true,
                "spriteSourceSize": {"x": 10, "y": 0, "w": 20, "h": 40}, "sourceSize": {"w": 100, "h": 80}},
    "broken.png": {"frame": {"x": 0, "y": 0, "w": 20, "h": 40}}
  },
  "meta": {"image": "ui/page.png", "size": {"w": 1000, "h": 500}, "scale": "0.5"}
})";

class Atlas : public testing::Test {
protected:
    Atlas() { table.add(*pelk::parseJson(atlasText)); }

    AtlasTable table;
};

// Compares edge by edge with a small tolerance, as the divisions by the page size needn't be
// exact.
void expectRect(const pelk::Rect& actual, const pelk::Rect& wanted, const char* name) {
    EXPECT_NEAR(actual.xMin, wanted.xMin, 1e-9) << name;
    EXPECT_NEAR(actual.yMin, wanted.yMin, 1e-9) << name;
    EXPECT_NEAR(actual.xMax, wanted.xMax, 1e-9) << name;
    EXPECT_NEAR(actual.yMax, wanted.yMax, 1e-9) << name;
}

TEST_F(Atlas, FramesLieWhereThePageHoldsThem) {
    const auto hat = table.find("ui/hat.png"), turned = table.find("ui/turned.png");
    ASSERT_TRUE(hat && turned);
    // Pixels over page size: 10 / 1000 = 0.01 and 110 / 1000 = 0.11 across, 20 / 500 = 0.04 and 70
    // / 500 = 0.14 down.
    expectRect({hat->left, hat->top, hat->right, hat->bottom}, {0.01, 0.04, 0.11, 0.14}, "upright");
    // Turned frames take up their height across and their width down, so the right edge is (10 +
    // 50) / 1000 = 0.06 and the bottom (20 + 100) / 500 = 0.24.
    expectRect({turned->left, turned->top, turned->right, turned->bottom}, {0.01, 0.04, 0.06, 0.24},
               "turned");
    EXPECT_EQ(hat->image, "ui/page.png");
    EXPECT_EQ(hat->scale, 0.5);
    EXPECT_EQ(table.find("ui/broken.png"), nullptr) << "sizes are missing";
    EXPECT_EQ(table.find("hat.png"), nullptr) << "names count from the bundle";

    // Without the page's size no edge can be worked out, so the whole atlas is refused.
    EXPECT_EQ(table.add(*pelk::parseJson(R"({"frames": {}, "meta": {"image": "x.png"}})")), std::nullopt);

    AtlasTable newer;
    // The frame has no position and no trimmed area, yet it is taken: unlike the broken one it has
    // a source size.
    newer.add(*pelk::parseJson(R"({
        "frames": {"hat.png": {"frame": {"w": 9, "h": 9}, "sourceSize": {"w": 9, "h": 9}}},
        "meta": {"image": "ui/new.png", "size": {"w": 10, "h": 10}}})"));
    table.add(std::move(newer));
    EXPECT_EQ(table.find("ui/hat.png")->image, "ui/new.png");
    EXPECT_EQ(table.find("ui/turned.png"), turned) << "the others stay";
}

TEST_F(Atlas, ADeckShowsTheFrameAsIfItWereTheWholePicture) {
    ImageDeck upright(table.find("ui/hat.png"));
    EXPECT_NEAR(upright.getUVQuad()[0].x, 0.01, 1e-9);
    EXPECT_NEAR(upright.getUVQuad()[0].y, 0.04, 1e-9) << "its upper left corner";
    // With xMin and xMax swapped, the first corner comes from the frame's right edge.
    upright.setUVRect({1, 1, 0, 0});
    EXPECT_NEAR(upright.getUVQuad()[0].x, 0.11, 1e-9) << "mirrored";

    ImageDeck cut(table.find("ui/cut.png"));
    cut.setRect(pelk::Rect::centered({100, 80}));
    // The whole picture spans -50 to 50 and -40 to 40. The part that is left starts 10 from the
    // left and is 20 wide, so it spans -40 to -20. It begins at the top and is 40 high, which
    // gives 0 to 40 as y points up.
    expectRect(cut.getRect(), {-40, 0, -20, 40}, "borders were cut on three sides");
    cut.flipRectOffsetX = true;
    cut.setRect(pelk::Rect::centered({100, 80}));
    // The gap of 10 is now on the right, so the part spans 50 - 30 = 20 to 50 - 10 = 40.
    expectRect(cut.getRect(), {20, 0, 40, 40}, "mirrored");

    ImageDeck plain;
    plain.setUVRect({0, 0, 1, 1});
    // Without a frame the section is used as given, with the corners running from xMin, yMax
    // around to xMin, yMin.
    EXPECT_EQ(plain.getUVQuad(), (pelk::UVQuad{{{0, 1}, {1, 1}, {1, 0}, {0, 0}}}));
}

/// Its columns get redder and its rows greener; those given are equal to the first of them.
std::shared_ptr<pelk::Texture> picture(int width, int height, int equalColumns, int equalRows) {
    // With first 3 and equal 31, columns 0 to 2 get 0, 12 and 24, columns 3 to 33 all get 36, and
    // column 34 goes on with 48. With equal 1 each column has its own shade, so the narrow picture
    // holds the same steps as the wide one.
    const auto shade = [](int at, int first, int equal) {
        return 12 * (at < first ? at : std::max(first, at - equal + 1));
    };
    std::vector<std::vector<Pixel>> rows(static_cast<std::size_t>(height));
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            rows[static_cast<std::size_t>(y)].push_back(
                {shade(x, 3, equalColumns), shade(y, 2, equalRows), 0, 255});
        }
    }
    return textureOf(rows);
}

TEST(FoldedAtlas, RepeatedColumnsAndRowsAreDrawnFromTheOneThatThePageHolds) {
    Stage stage({100, 100});
    AtlasTable table;
    // The counts are those left out beyond the one that is held: 8 + 30 = 38 columns and 6 + 19 =
    // 25 rows. The full picture below therefore has 31 equal columns and 20 equal rows.
    table.add(*pelk::parseJson(R"({
        "frames": {"field.png": {"frame": {"x": 0, "y": 0, "w": 8, "h": 6},
                                 "spriteSourceSize": {"x": 0, "y": 0, "w": 38, "h": 25},
                                 "sourceSize": {"w": 38, "h": 25},
                                 "repeated": {"x": 3, "columns": 30, "y": 2, "rows": 19}}},
        "meta": {"image": "page.png", "size": {"w": 8, "h": 6}}})"));
    ImageDeck whole, folded(table.find("field.png"));
    whole.setTexture(picture(38, 25, 31, 20));
    folded.setTexture(picture(8, 6, 1, 1));

    struct Case {
        const char* name;
        pelk::Rect rect, uv;
    };
    // The large rectangle is 76 by 50, twice the picture's size. The half bar halves both the
    // rectangle and the section, so its scale stays the same.
    const Case cases[] = {
        {"upright", {-38, -25, 38, 25}, {0, 1, 1, 0}},
        {"mirrored", {-38, -25, 38, 25}, {1, 1, 0, 0}},
        {"a bar that is half full", {-38, -25, 0, 25}, {0, 1, 0.5, 0}},
        {"only what repeats", {-38, -25, 38, 25}, {0.3, 0.6, 0.6, 0.3}},
        {"smaller than drawn", {-9, -7, 9, 7}, {0, 1, 1, 0}},
    };
    for (const Case& c : cases) {
        const auto draw = [&](ImageDeck& deck) {
            deck.setRect(c.rect);
            deck.setUVRect(c.uv);
            // The deck lives on the test's stack, so the shared pointer gets a deleter that does
            // nothing.
            pelk::Prop prop(std::shared_ptr<pelk::Deck>(&deck, [](pelk::Deck*) {}));
            pelk::Layer layer(stage.viewport());
            layer.insert(prop);
            return stage.draw({&layer}).pixels;
        };
        const auto wanted = draw(whole), shown = draw(folded);
        int farthest = 0;
        // Takes the largest difference in any one value of the two images, so a single wrong pixel
        // is enough to fail.
        for (std::size_t i = 0; i < wanted.size(); ++i)
            farthest = std::max(farthest, std::abs(wanted[i] - shown[i]));
        EXPECT_LE(farthest, 1) << c.name;
    }
}

}  // namespace
}  // namespace quarlo
