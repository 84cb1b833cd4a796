#include "atelier/bake/Atlas.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include <filesystem>

namespace atelier {
namespace {

class AtlasTest : public testing::Test {
protected:
    AtlasTest() : _bundle(std::filesystem::path(testing::TempDir()) / "atlas_test") {}
    ~AtlasTest() override { std::filesystem::remove_all(_bundle); }

    std::filesystem::path _bundle;
};

TEST_F(AtlasTest, TrimmedFramesKeepTheirPlaceInTheWholePicture) {
    // A block of 10 x 20 pixels, 6 from the left and 8 from the top of a picture of 40 x 50.
    const Picture picture{
        "ui/block.png", {0, 0, 80, 100}, [](Pen& pen) { pen.rect(12, 16, 20, 40).fill(cherry); }};
    BundleWriter bundle(_bundle, {standardClass, largeClass});
    bakeAtlas(bundle, "ui/ui.atlas", AtlasFormat::frames, {picture});

    const auto file = nlohmann::json::parse(readWhole(_bundle / "ui/ui.atlas"));
    const auto& frame = file["frames"]["block.png"];
    EXPECT_EQ(frame["trimmed"], true);
    EXPECT_EQ(frame["spriteSourceSize"], nlohmann::json({{"x", 6}, {"y", 8}, {"w", 10}, {"h", 20}}));
    EXPECT_EQ(frame["sourceSize"], nlohmann::json({{"w", 40}, {"h", 50}}));
    EXPECT_EQ(file["meta"]["image"], "ui/ui_page.png");

    const auto large = nlohmann::json::parse(readWhole(_bundle / "ui/ui--large.atlas"));
    EXPECT_EQ(large["frames"]["block.png"]["sourceSize"], nlohmann::json({{"w", 80}, {"h", 100}}));
    EXPECT_EQ(large["meta"]["scale"], 1);
}

TEST_F(AtlasTest, WhatRepeatsLiesOnThePageOnce) {
    // 200 x 100 pixels with an edge of 5, and another one of that look.
    const auto drawField = [](Pen& pen) {
        pen.rect(0, 0, 400, 200).fill(cherry);
        pen.rect(10, 10, 380, 180).fill(snow);
    };
    const Rect room{0, 0, 400, 200};
    BundleWriter bundle(_bundle, {standardClass});
    bakeAtlas(bundle, "ui/ui.atlas", AtlasFormat::frames,
              {{"ui/field.png", room, drawField}, {"ui/twin.png", room, drawField}});

    const auto file = nlohmann::json::parse(readWhole(_bundle / "ui/ui.atlas"));
    const auto &field = file["frames"]["field.png"], &twin = file["frames"]["twin.png"];
    EXPECT_EQ(field["repeated"], nlohmann::json({{"x", 5}, {"columns", 189}, {"y", 5}, {"rows", 89}}));
    EXPECT_EQ(field["frame"]["w"], 11) << "both edges and one column between them";
    EXPECT_EQ(field["frame"]["h"], 11);
    EXPECT_EQ(field["spriteSourceSize"], nlohmann::json({{"x", 0}, {"y", 0}, {"w", 200}, {"h", 100}}));
    EXPECT_EQ(field["frame"], twin["frame"]);
}

TEST_F(AtlasTest, FittedRoomsHoldExactlyTheVisiblePart) {
    const Picture picture{
        "block", {-50, -50, 100, 100}, [](Pen& pen) { pen.rect(-10, 4, 20, 30).fill(cherry); }};
    const Picture tight = fitted(picture, standardPixels);
    EXPECT_EQ(tight.room.x, -10);
    EXPECT_EQ(tight.room.y, 4);
    EXPECT_EQ(tight.room.width, 20);
    EXPECT_EQ(tight.room.height, 30);
}

TEST_F(AtlasTest, RefusesTwoPicturesOfOneName) {
    const Picture picture{"block", {0, 0, 10, 10}, [](Pen&) {}};
    BundleWriter bundle(_bundle, {standardClass});
    EXPECT_THROW(bakeAtlas(bundle, "a.atlas", AtlasFormat::regions, {picture, picture}), std::runtime_error);
}

}  // namespace
}  // namespace atelier
