/*
 * Builds pictures, skeletons and sizes through the factory and the unpacker and checks what comes
 * out. Pictures are judged by the pixels of a drawn layer, for which the fixture writes a
 * one-pixel red file beforehand. Skeletons are driven only through AnySkeleton, so that the same
 * calls must work for each runtime.
 */
#include "quarlo/system/PropFactory.h"

#include "quarlo/rig/RigTest.h"
#include "quarlo/system/Unpacker.h"

namespace quarlo {
namespace {

class PropFactoryTest : public RigTest {
protected:
    PropFactoryTest() { writePicture("red.png", {{redPixel}}); }
    Pixel at(int x, int y) { return pixelAt(draw(), x, y); }
};

TEST_F(PropFactoryTest, APictureStandsInItsLayerAsDescribed) {
    const auto picture = PropFactory::imageObject(layer, {.textures = {"red.png"},
                                                          .size = {10, 20},
                                                          .scale = 2,
                                                          .offset = {20, 0},
                                                          .color = pelk::Color{0.5f, 0.5f, 0.5f, 1},
                                                          .name = "door"});
    // A width of 10 at scale 2 gives 20, and the offset moves the middle from 50 to 70, so the
    // picture covers 60 to 80. Half of a full red is 127.5, rounded to 128.
    EXPECT_EQ(at(62, 50)[0], 128) << "20 wide, around 70";
    EXPECT_EQ(at(58, 50)[0], 0);
    EXPECT_EQ(picture->getName(), "door");
    // Without a layer the object is still made; it just stands in none.
    EXPECT_FALSE(PropFactory::imageObject(nullptr, {.textures = {"red.png"}})->getLayer());
}

TEST_F(PropFactoryTest, SkeletonsOfAllRuntimesAnswerTheSame) {
    for (const RigRuntime runtime : {RigRuntime::script, RigRuntime::native, RigRuntime::extended}) {
        const auto settings =
            rig({.file = "none.json", .runtime = runtime, .animations = {{"idle", "rest"}}});
        const std::unique_ptr<AnySkeleton> skeleton = PropFactory::skeletonObject(layer, {.rig = settings});
        skeleton->start();
        skeleton->update(0.1);
        skeleton->getMainProp().setLoc(10, 0);
        EXPECT_EQ(skeleton->getMainProp().getLoc().x, 10);
        skeleton->hide();
        skeleton->show(layer);
    }
}

TEST_F(PropFactoryTest, SizesFollowOtherMethodsWhereTheyAreGiven) {
    unpacker().initFunctions({{"double", [] { return 2.0; }}});
    const std::map<std::string, double> gaps = {{"a", 10}, {"b", 2.5}};
    EXPECT_EQ(unpacker().unpackDict("double", gaps), (std::map<std::string, double>{{"a", 20}, {"b", 5}}));
    // Doubling gives 20 by 8, laid evenly around the origin.
    EXPECT_EQ(unpacker().unpackToRect("double", {10, 4}), (pelk::Rect{-10, -4, 10, 4}));
    EXPECT_EQ(unpacker().multiplier("ui"), 1) << "the configuration's are out of force";
}

}  // namespace
}  // namespace quarlo
