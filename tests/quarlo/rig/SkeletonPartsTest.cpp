/*
 * Checks the pieces beneath the skeleton objects one at a time: skin data, poses, cached
 * animations, the way from one pose to another, drawn bones and pictures from an atlas page. The
 * first three tests call the pelk types directly and compare values; the others put a Skeleton or
 * a single picture on the layer and compare pixels. The arm's red picture covers 40 to 59 both
 * ways at rest.
 */
#include "pelk/skeleton/AnimationState.h"
#include "pelk/skeleton/AttachmentLoader.h"
#include "quarlo/rig/RigSettings.h"
#include "quarlo/rig/RigTest.h"
#include "quarlo/rig/Skeleton.h"

namespace quarlo {
namespace {

const char* const armSkeleton = R"({
    "bones": [{"name": "root"}, {"name": "arm", "parent": "root", "length": 30}],
    "slots": [{"name": "hand", "bone": "arm", "attachment": "red"}],
    "skins": {"default": {"hand": {"red": {"width": 20, "height": 20}}}},
    "animations": {"reach": {"bones": {"arm": {"translate": [{"time": 0}, {"time": 1, "x": 40}]}}}}
})";

class Parts : public RigTest {
protected:
    Parts() {
        write("arm.json", armSkeleton);
        writePicture("red.png", {{redPixel}});
    }
    std::shared_ptr<const pelk::SkeletonData> arm() { return framework.skeletonFiles.load("arm.json", 1); }
};

TEST_F(Parts, SkinsTellWhatTheyHaveForASlot) {
    pelk::SkeletonData data;
    data.bones.push_back({.name = "root"});
    data.slots = {{.name = "hand"}, {.name = "hat"}};
    pelk::Skin& skin = data.skins.emplace_back(pelk::Skin{.name = "party"});
    // Both pictures go in under straw for slot 1, the hat, so the second replaces the first and
    // keeps its place before felt.
    for (const char* picture : {"old", "new"}) data.addAttachment(skin, 1, "straw", {.name = picture});
    data.addAttachment(skin, 1, "felt", {.name = "grey"});

    EXPECT_EQ(data.findNamesForSlot(skin, 1), (std::vector<std::string>{"straw", "felt"}));
    ASSERT_EQ(data.findAttachmentsForSlot(skin, 1).size(), 2U);
    EXPECT_EQ(data.findAttachmentsForSlot(skin, 1).front()->name, "new") << "in place of the old one";
    EXPECT_TRUE(data.findNamesForSlot(skin, 0).empty());
}

TEST_F(Parts, SlotsKnowSinceWhenTheyShowSomething) {
    pelk::SkeletonPose pose(arm());
    pose.update(2);
    EXPECT_EQ(pose.getAttachmentTime(0), 2);
    // Setting a picture starts the slot's clock anew, even with the one its setup names: 0.5 is
    // counted, not 2.5.
    pose.setAttachment(0, pose.getAttachment("hand", "red"));
    pose.update(0.5);
    EXPECT_EQ(pose.getAttachmentTime(0), 0.5);
    EXPECT_FALSE(pose.getAttachment("hand", "blue"));
    EXPECT_FALSE(pose.getAttachment("foot", "red"));
}

TEST_F(Parts, CachedAnimationsLookAsTheyDidTheFirstTime) {
    const auto data = arm();
    pelk::AnimationState state(data);
    state.setCachePerSecond(10);
    ASSERT_TRUE(state.setAnimation("reach", pelk::Playing::inLoop));
    pelk::SkeletonPose pose(data);
    const auto placeAt = [&](double seconds) {
        state.setStartTime(seconds);
        state.apply(pose);
        return pose.bones()[1].x;
    };
    // Reach moves the arm by 40 in a second, so 0.22 gives 8.8. With ten cached poses a second,
    // 0.28 and the looped 1.25 fall into the same tenth and get the pose computed there first, not
    // 11.2 or 10. The order of these calls therefore matters.
    EXPECT_NEAR(placeAt(0.22), 8.8, 0.01);
    EXPECT_NEAR(placeAt(0.28), 8.8, 0.01);
    EXPECT_NEAR(placeAt(1.25), 8.8, 0.01) << "a pass later";
    EXPECT_NEAR(placeAt(0.5), 20, 0.01);
}

TEST_F(Parts, GoToAPoseOverATime) {
    Skeleton skeleton(arm(), layer, rig({.file = "arm.json"}), 1);
    skeleton.update();
    skeleton.getPose().getRootBone()->x = 30;
    // From here the skeleton takes a second to reach the new pose. Half way the root is about 15
    // to the right and the picture covers 55 to 74; at the end it covers 70 to 89.
    skeleton.update(1);
    expectPixels(draw(), {{"where it was", 42, 50, redPixel}});
    play(0.5);
    expectPixels(draw(), {{"on its way", 65, 50, redPixel}, {"has left", 42, 50, blackPixel}});
    play(0.7);
    expectPixels(draw(), {{"there", 88, 50, redPixel}, {"no longer on its way", 65, 50, blackPixel}});
}

TEST_F(Parts, ShowTheirBones) {
    Skeleton skeleton(arm(), layer, rig({.file = "arm.json", .debugBones = true}), 1);
    skeleton.update();
    expectPixels(draw(), {{"joint", 50, 50, greenPixel}, {"hand", 45, 45, redPixel}});
    // The marks of the bones are drawn in addition to the pictures, and they have to leave the
    // layer together with them.
    skeleton.removeFromLayer();
    expectPixels(draw(), {{"gone with it", 50, 50, blackPixel}});
}

TEST_F(Parts, APageShowsItsPictures) {
    const pelk::Atlas atlas =
        pelk::Atlas::read("page.png\nred\n xy: 0, 0\n size: 2, 1\nblue\n xy: 2, 0\n size: 2, 1\n");
    const pelk::AtlasAttachmentLoader loader(atlas, textureOf({{redPixel, redPixel, bluePixel, bluePixel}}),
                                             layer);
    auto attachment = loader.newAttachment("region", "blue");
    ASSERT_TRUE(attachment);
    attachment->width = attachment->height = 20;
    const auto prop = loader.createImage(*attachment);
    expectPixels(draw(), {{"its middle", 50, 50, bluePixel}, {"its size", 62, 50, blackPixel}});
    EXPECT_FALSE(loader.createImage({.name = "green"}));
    // Blue is on the page, but the loader makes nothing of it when a mesh is asked for.
    EXPECT_FALSE(loader.newAttachment("mesh", "blue"));
}

TEST_F(Parts, APageTellsHowItIsDrawn) {
    const pelk::Atlas atlas = pelk::Atlas::read(
        "page.png\nsize: 4,1\nfilter: MipMapLinearNearest,Nearest\nedge\n size: 2, 1\n xy: 1, 0\n"
        "edge\n xy: 0, 0\n size: 1, 1\n");
    EXPECT_EQ(atlas.minFilter, pelk::Filter::linear);
    const pelk::AtlasAttachmentLoader loader(atlas, textureOf({{redPixel, redPixel, bluePixel, bluePixel}}),
                                             layer);
    // Two regions are called edge, and the first counts: pixels 1 and 2, one red and one blue.
    // Stretched to 40, each is 20 wide and they meet at column 50. The nearest filter keeps 48 and
    // 52 pure, where a linear one would mix them.
    const auto prop = loader.createImage({.name = "edge", .width = 40, .height = 40});
    expectPixels(draw(), {{"the first one of a name", 32, 50, redPixel},
                          {"not blurred where it is larger", 48, 50, redPixel},
                          {"its other half", 52, 50, bluePixel}});
}

}  // namespace
}  // namespace quarlo
