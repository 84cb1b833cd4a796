#include "pelk/skeleton/SkeletonProp.h"

#include "pelk/skeleton/SkeletonReader.h"
#include "support/Stage.h"
#include "support/pixels.h"

#include <gtest/gtest.h>

using namespace pelk;

namespace {

/// A red body with a blue arm that points up to the right.
const char* const puppetSkeleton = R"({
    "bones": [{"name": "body", "x": 5}, {"name": "arm", "parent": "body", "x": 5, "y": 5, "rotation": 30}],
    "slots": [{"name": "body", "bone": "body", "attachment": "red"},
              {"name": "arm", "bone": "arm", "attachment": "blue"}],
    "skins": {"default": {"body": {"red": {"width": 10, "height": 20}},
                          "arm": {"blue": {"width": 20, "height": 4, "x": 10, "rotation": 10}}}},
    "animations": {"idle": {},
                   "wave": {"bones": {"arm": {"rotate": [{"time": 0, "angle": 0}, {"time": 1, "angle": 90}]}}},
                   "vanish": {"slots": {"arm": {"attachment": [{"time": 0, "name": null}]}}}}
})";

std::shared_ptr<const SkeletonModel> puppet() {
    const char* const atlas =
        "page.png\nformat: RGBA8888\nfilter: Linear,Linear\nrepeat: none\n"
        "red\n  rotate: false\n  xy: 0, 0\n  size: 1, 1\n"
        "blue\n  rotate: false\n  xy: 1, 0\n  size: 1, 1\n";
    const auto page = textureOf({{redPixel, bluePixel}});
    page->setFilter(Filter::nearest);
    return std::make_shared<SkeletonModel>(readSkeletonData("puppet", *parseJson(puppetSkeleton)),
                                           Atlas::read(atlas), page);
}

struct Theatre {
    Stage stage;
    Layer layer{stage.viewport()};
    SkeletonProp skeleton;

    Theatre() {
        skeleton.init(puppet());
        layer.insert(skeleton);
    }
    Image draw() { return stage.draw({&layer}); }
};

Image mirrored(const Image& image, bool x, bool y) {
    Image other = image;
    for (int row = 0; row < image.height; ++row) {
        for (int column = 0; column < image.width; ++column) {
            const int fromRow = y ? image.height - 1 - row : row;
            const int fromColumn = x ? image.width - 1 - column : column;
            std::copy_n(&image.pixels[(fromRow * image.width + fromColumn) * 4], 4,
                        &other.pixels[(row * image.width + column) * 4]);
        }
    }
    return other;
}

int differentPixels(const Image& a, const Image& b) {
    int count = 0;
    for (std::size_t i = 0; i < a.pixels.size(); i += 4) {
        count += !std::equal(&a.pixels[i], &a.pixels[i] + 4, &b.pixels[i]);
    }
    return count;
}

}  // namespace

TEST(SkeletonProp, FlipsAreMirrorImages) {
    Theatre theatre;
    const Image plain = theatre.draw();
    expectPixels(plain,
                 {{"body", 55, 50, redPixel}, {"arm", 74, 36, bluePixel}, {"beside", 40, 50, blackPixel}});

    for (const auto& [x, y] : {std::pair{true, false}, {false, true}, {true, true}}) {
        theatre.skeleton.setFlip(x, y);
        // Edges that run through the middle of a pixel may fall to either side.
        EXPECT_LT(differentPixels(theatre.draw(), mirrored(plain, x, y)), 8) << x << y;
    }
}

TEST(SkeletonProp, PlaysWithTheClockWhileItRuns) {
    Theatre theatre;
    EXPECT_TRUE(theatre.skeleton.setAnimation("wave", Playing::once));
    EXPECT_FALSE(theatre.skeleton.setAnimation("fly", Playing::once));
    theatre.stage.platform.step(0.5);
    EXPECT_EQ(theatre.skeleton.attachmentOn(1)->name, "blue");
    expectPixels(theatre.draw(), {{"not started yet", 74, 36, bluePixel}});

    theatre.skeleton.start();
    theatre.stage.platform.step(1);
    expectPixels(theatre.draw(), {{"the arm has left", 74, 36, blackPixel},
                                  {"and points up to the left", 50, 31, bluePixel}});

    theatre.skeleton.setForcedTime(0);
    theatre.stage.platform.step(1);
    expectPixels(theatre.draw(), {{"held at the begin", 74, 36, bluePixel}});
}

TEST(SkeletonProp, KeepsWhatAnUnseenAnimationLeftBehind) {
    Theatre theatre;
    theatre.skeleton.start();
    theatre.skeleton.setAnimation("vanish", Playing::once);
    theatre.stage.platform.step(1);
    theatre.skeleton.setAnimation("idle", Playing::inLoop);
    expectPixels(theatre.draw(), {{"no arm", 74, 36, blackPixel}});
}

TEST(SkeletonProp, TellsTheEndOfEachPass) {
    Theatre theatre;
    std::vector<int> passes;
    theatre.skeleton.setOnComplete([&](std::size_t, int pass) { passes.push_back(pass); });
    theatre.skeleton.setAnimation("wave", Playing::once);
    theatre.stage.platform.step(2);
    EXPECT_TRUE(passes.empty()) << "it stands still";

    theatre.skeleton.start();
    for (int i = 0; i < 5; ++i) theatre.stage.platform.step(0.45);
    EXPECT_EQ(passes, std::vector{1});

    // Begun within a frame, its timer runs ahead of the clock by that frame.
    performAfterDelay(0, [&] { theatre.skeleton.setAnimation("wave", Playing::inLoop); });
    for (int i = 0; i < 6; ++i) theatre.stage.platform.step(0.45);
    EXPECT_EQ(passes, (std::vector{1, 1, 2}));

    passes.clear();
    theatre.stage.platform.step(3600);
    for (int i = 0; i < 10; ++i) theatre.stage.platform.step(0.01);
    EXPECT_LE(passes.size(), 2u) << "an hour asleep is not made up for";
}
