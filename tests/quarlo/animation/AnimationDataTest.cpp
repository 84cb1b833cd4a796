#include "quarlo/animation/AnimationController.h"

#include "pelk/files/files.h"
#include "quarlo/FrameworkTest.h"

namespace quarlo {
namespace {

class FrameAnimationTest : public FrameworkTest {
protected:
    FrameAnimationTest() {
        config().game.bundlePath = folder + "bundle/";
        pelk::files::makeDirectories(folder + "bundle");
        const auto walk = [](int direction, const char* more) {
            return R"({"animation": {"default": {"length": 0.1)" + std::string(more) +
                   R"(}, "frame_data": {"first": 1, "last": 10, "increment": 3, "digits": 4,
                   "texture": "walk_${part}_${index}.png"}}, "meta": {"name": "walk", "direction": )" +
                   std::to_string(direction) + "}}";
        };
        const std::string file =
            "[" + walk(90, "") + "," + walk(270, R"(, "uv": [1, 1, 0, 0], "offset": [5, 0])") +
            R"(, {"animation": {"frame_data": {"first": 1, "last": 9, "increment": 0, "texture": "x"}},
                                       "meta": {"name": "endless"}}])";
        EXPECT_TRUE(pelk::files::write(folder + "bundle/peep.json", file));
        pelk::Json frames = pelk::Json::object();
        const pelk::Json place = {{"x", 0}, {"y", 0}, {"w", 9}, {"h", 9}};
        for (const std::string part : {"hair", "shirt"}) {
            for (const char* index : {"0001", "0004", "0007", "0010"})
                frames["walk_" + part + "_" + index + ".png"] = {{"frame", place}, {"sourceSize", place}};
        }
        const pelk::Json atlas = {{"frames", frames},
                                  {"meta", {{"image", "walk.png"}, {"size", {{"w", 10}, {"h", 10}}}}}};
        EXPECT_TRUE(pelk::files::write(folder + "bundle/walk.atlas", atlas.dump()));
        for (const char* index : {"0001", "0004", "0007", "0010"}) {
            const std::string name = folder + "bundle/walk_1_" + index + ".png";
            EXPECT_TRUE(pelk::writePng(pelk::Image{1, 1, {255, 0, 0, 255}}, name));
        }
        deckService().initService();
        EXPECT_TRUE(deckService().loadAtlasMetadata("walk.atlas", false));
    }

    std::shared_ptr<pelk::Layer> layer = std::make_shared<pelk::Layer>(
        std::make_shared<pelk::Viewport>(pelk::Viewport{{100, 100}, {100, 100}}));
};

TEST_F(FrameAnimationTest, AFileTellsItsSequences) {
    const NamedAnimations& animations = animationService().getNamedAnimations("peep.json");
    ASSERT_TRUE(animations.contains("walk"));
    EXPECT_FALSE(animations.contains("endless")) << "it would never come to its last frame";
    AnimationData& walk = *animations.at("walk").at(90);
    EXPECT_EQ(walk.getFrameCount(), 4u);
    const std::pair<double, std::size_t> frames[] = {{0, 0},   {0.15, 1}, {0.39, 3},
                                                     {0.4, 0}, {1.25, 0}, {-0.05, 3}};
    for (const auto& [time, frame] : frames) EXPECT_EQ(walk.getFrameIndex(time), frame) << time;
    EXPECT_TRUE(animationService().getNamedAnimations("none.json").empty());
    EXPECT_TRUE(logged("Couldn't parse json file: none.json"));
}

TEST_F(FrameAnimationTest, FilesMayBeAskedAndAddedTo) {
    AnimationService& service = animationService();
    EXPECT_FALSE(service.isLoaded("peep.json"));
    EXPECT_EQ(service.getAnimations("peep.json").size(), 2u);
    EXPECT_TRUE(service.isLoaded("peep.json"));
    EXPECT_EQ(service.getAnimation("peep.json", "walk", 270), service.getAnimations("peep.json").back());
    EXPECT_FALSE(service.getAnimation("peep.json", "walk"));

    const auto hop = std::make_shared<AnimationData>(*service.getAnimation("peep.json", "walk", 90));
    hop->name = "hop";
    hop->direction = AnimationData::noDirection;
    service.add("peep.json", hop);
    EXPECT_EQ(service.getAnimation("peep.json", "hop"), hop);
    const AnimationController figure(*layer, {.file = "peep.json", .size = {10, 10}, .animation = "hop"},
                                     {{.name = "hair"}});
    EXPECT_EQ(figure.getCurrentAnimation(), hop) << "its description names it";
}

TEST_F(FrameAnimationTest, AFigureKeepsItsPictureUntilItIsStopped) {
    AnimationController figure(*layer, {.file = "peep.json", .size = {10, 10}, .offset = {20, 0}},
                               {{.name = "hair"}});
    const pelk::Prop& hair = *layer->getProps().front();
    std::string chosen;
    figure.setObject([&chosen](const std::string& name, double direction) {
        chosen = name + std::to_string(static_cast<int>(direction));
    });
    figure.setToClosestDirection("walk", 100);
    EXPECT_EQ(chosen, "walk90");
    EXPECT_EQ(figure.getCurrentAnimation(), animationService().getAnimation("peep.json", "walk", 90));
    figure.update(0.15);
    EXPECT_EQ(figure.getTime(), 0.15);
    figure.reset();
    EXPECT_EQ(figure.getTime(), 0);

    int finished = 0;
    figure.setOnFinishCallback([&finished](AnimationController&) { ++finished; }, true);
    for (int i = 0; i < 3; ++i) figure.update(0.4);
    EXPECT_EQ(finished, 1);

    figure.set("walk", 45);
    EXPECT_FALSE(figure.getCurrentAnimation());
    EXPECT_TRUE(hair.getDeck()) << "no such direction";
    figure.stop();
    EXPECT_FALSE(hair.getDeck());
    figure.setPlayOnce(true);
    figure.set("walk", 90);
    figure.update(0.4);
    EXPECT_FALSE(hair.getDeck());
}

TEST_F(FrameAnimationTest, AFigureWithoutPartsIsOneWhosePicturesMayHaveFilesOfTheirOwn) {
    AnimationController figure(*layer, {.file = "peep.json", .size = {10, 10}}, {});
    figure.set("walk", 90);
    ASSERT_EQ(layer->getProps().size(), 1u);
    EXPECT_TRUE(layer->getProps().front()->getDeck());
}

TEST_F(FrameAnimationTest, AFigureTurnsToTheNearestDirectionAndStops) {
    AnimationController figure(*layer,
                               {.file = "peep.json", .size = {10, 10}, .offset = {20, 0}, .playOnce = true},
                               {{.name = "hair"}, {.name = "shirt"}, {.name = "a hat nobody has drawn"}});
    const auto shown = [&] {
        return std::count_if(layer->getProps().begin(), layer->getProps().end(),
                             [](auto* prop) { return prop->getDeck(); });
    };
    const auto place = [&] { return layer->getProps().front()->getWorldLoc().x; };
    EXPECT_EQ(shown(), 0);
    figure.setToClosestDirection("walk", 80);
    EXPECT_EQ(shown(), 2);
    EXPECT_EQ(place(), 20);
    figure.setToClosestDirection("walk", -100);
    EXPECT_EQ(place(), -25) << "mirrored, with its offset";

    int cycles = 0;
    figure.setOnFinishCallback([&](AnimationController&) { ++cycles; });
    figure.update(0.35);
    EXPECT_EQ(cycles, 0);
    figure.update(0.1);
    EXPECT_EQ(cycles, 1);
    figure.setOnFinishCallback(nullptr);
    figure.update(0.4);
    EXPECT_EQ(shown(), 0) << "played once";
}

}  // namespace
}  // namespace quarlo
