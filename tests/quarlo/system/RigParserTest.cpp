/*
 * Looks up a slot's picture in skeleton JSON and a picture's rectangle in atlas text, where a
 * failed lookup gives an empty result.
 */
#include "quarlo/system/RigParser.h"

#include <gtest/gtest.h>

namespace quarlo {
namespace {

TEST(RigParser, FindsPicturesInSkeletonsAndAtlases) {
    const std::string skeleton = R"({"slots": [{"name": "hat", "attachment": "red hat"}, {"name": "bare"}]})";
    EXPECT_EQ(RigParser::rigGetImageFilenameBySlot(skeleton, "hat"), "red hat");
    EXPECT_FALSE(RigParser::rigGetImageFilenameBySlot(skeleton, "bare"));
    EXPECT_FALSE(RigParser::rigGetImageFilenameBySlot(skeleton, "shoe"));
    // Broken JSON is answered like an unknown slot, without an exception.
    EXPECT_FALSE(RigParser::rigGetImageFilenameBySlot("{", "hat"));

    const std::string atlas =
        "page.png\nfilter: Linear,Linear\nhat\n  rotate: false\n  xy: 2, 40\n  size: 100, 30\n"
        "shoe\n  xy: 110, 2\n  size: 20, 10\n";
    const auto hat = RigParser::atlasGetRectInfoByFilename(atlas, "hat");
    ASSERT_TRUE(hat);
    EXPECT_EQ(hat->at("xy"), (pelk::Vec2{2, 40}));
    EXPECT_EQ(hat->at("size"), (pelk::Vec2{100, 30}));
    EXPECT_FALSE(RigParser::atlasGetRectInfoByFilename(atlas, "page.png"));
    // The shoe reaches furthest right, 110 + 20 = 130, and the hat furthest down, 40 + 30 = 70.
    // The next powers of two are 256 and 128.
    EXPECT_EQ(RigParser::atlasGuessAtlasSize(atlas), (pelk::Size{256, 128}));
}

}  // namespace
}  // namespace quarlo
