#include "pelk/skeleton/AnimationState.h"
#include "pelk/skeleton/SkeletonReader.h"

#include "pelk/base/Log.h"

#include <gtest/gtest.h>

namespace pelk {
namespace {

std::shared_ptr<const SkeletonData> read(const std::string& text, double scale = 1) {
    return readSkeletonData("test.json", parseJson(text).value(), scale);
}

/// An arm: the hand sits 10 units out on it. The hat can be swapped.
const std::string arm = R"({
    "bones": [{"name": "root"}, {"name": "arm", "parent": "root", "x": 100, "rotation": 90},
              {"name": "hand", "parent": "arm", "x": 10}],
    "slots": [{"name": "hat", "bone": "hand", "attachment": "straw", "color": "ff000080"},
              {"name": "glow", "bone": "arm", "blend": "additive"}],
    "skins": {
        "party": {"hat": {"straw": {"name": "hats/party", "width": 8, "height": 4}}},
        "default": {"hat": {"straw": {"width": 30, "height": 20, "x": 3},
                            "green": {"width": 30, "height": 20, "color": "00ff00ff"}}}
    },
    "animations": {
        "turn": {"bones": {"arm": {"rotate": [{"time": 0, "angle": 170}, {"time": 1, "angle": -170},
                                              {"time": 2, "angle": -170}]}}},
        "slide": {"bones": {"arm": {"translate": [{"time": 1, "x": 5}, {"time": 3, "x": 15, "y": 4}],
                                    "scale": [{"time": 0, "x": 1.5, "y": 1}]}}},
        "jump": {"bones": {"arm": {"translate": [{"time": 0, "curve": "stepped"}, {"time": 1, "x": 8}]}}},
        "ease": {"bones": {"arm": {"translate": [{"time": 0, "curve": [0.5, 0, 0.5, 1]},
                                                 {"time": 1, "x": 1}]}}},
        "blush": {"slots": {"hat": {"color": [{"time": 0, "color": "00000000"}, {"time": 0.1, "color": "ff0000ff"}]}}},
        "dress": {"slots": {"hat": {"attachment": [{"time": 0, "name": "green"}, {"time": 1, "name": null}]},
                            "nowhere": {"color": [{"time": 0, "color": "ffffffff"}]}}}
    }
})";

TEST(Skeleton, ScalesLengthsAndNothingElse) {
    const auto data = read(arm, 2);
    ASSERT_TRUE(data);
    EXPECT_EQ(data->findBone("arm")->x, 200);
    EXPECT_EQ(data->bones[1].rotation, 90);
    EXPECT_EQ(data->findAnimation("slide")->translations[0].keys[0].value[0], 10);
    EXPECT_EQ(data->findAnimation("slide")->scales[0].keys[0].value[0], 1.5f);
    EXPECT_EQ(data->attachments[1].width, 60);
    EXPECT_EQ(data->defaultSkin->attachments.at(*data->findLook(0, "straw"))->width, 60);
    EXPECT_EQ(data->findSkin("party")->attachments.at(*data->findLook(0, "straw"))->width, 16);
    EXPECT_TRUE(data->findSlot("glow")->additive);
    EXPECT_FALSE(data->slots[0].additive);
}

TEST(Skeleton, RefusesFilesWithErrorsAndNamesThem) {
    struct Case {
        const char* file;
        const char* complaint;
    };
    const Case cases[] = {
        {R"({})", "bones"},
        {R"({"bones": [{"name": "a", "parent": "b"}, {"name": "b"}]})", "Parent bone not found: b"},
        {R"({"bones": [], "slots": [{"name": "s", "bone": "b"}]})", "Slot bone not found: b"},
        {R"({"bones": [{"name": "b"}], "slots": [{"name": "s", "bone": "b"}],
             "skins": {"default": {"s": {"a": {"type": "mesh", "width": 1, "height": 1}}}}})",
         "Unknown attachment type: mesh (a)"},
        {R"({"bones": [{"name": "b"}], "slots": [{"name": "s", "bone": "b"}],
             "skins": {"default": {"s": {"a": {"width": 1}}}}})",
         "height"},
        {R"({"bones": [], "animations": {"idle": {"bones": {"b": {}}}}})", "Bone not found: b"},
        {R"({"bones": [{"name": "b"}], "animations": {"idle": {"bones": {"b": {"shear": []}}}}})",
         "Invalid timeline type for a bone: shear (b)"},
        {R"({"bones": [], "animations": {"idle": {"slots": {"s": {"flip": []}}}}})",
         "Invalid frame type for a slot: flip (s)"},
        {R"({"bones": [{"name": "b"}], "slots": [{"name": "s", "bone": "b", "color": "red"}]})", "red"},
    };
    std::string logged;
    setLogSink([&](Severity, std::string_view, std::string_view line) { logged = line; });
    for (const Case& c : cases) {
        logged.clear();
        EXPECT_FALSE(read(c.file)) << c.complaint;
        EXPECT_NE(logged.find(c.complaint), std::string::npos) << logged;
    }
    setLogSink({});
}

TEST(Skeleton, MovesBonesBetweenKeys) {
    struct Case {
        const char* name;
        const char* animation;
        double time;
        Playing playing;
        float x, rotation;
    };
    const Case cases[] = {
        {"the short way round", "turn", 0.5, Playing::once, 100, 270},
        {"at a key, exactly that key", "turn", 1, Playing::once, 100, 280},
        {"a loop starts over", "turn", 4.5, Playing::inLoop, 100, 270},
        {"a single pass stays at its end", "slide", 9, Playing::once, 115, 90},
        {"before the first key nothing moves", "slide", 0.5, Playing::once, 100, 90},
        {"half way", "slide", 2, Playing::once, 110, 90},
        {"a stepped key holds", "jump", 0.99, Playing::once, 100, 90},
        {"and then jumps", "jump", 1, Playing::once, 108, 90},
        {"an S curve is half way at half time", "ease", 0.5, Playing::once, 100.5, 90},
    };
    const auto data = read(arm);
    for (const Case& c : cases) {
        SkeletonPose pose(data);
        data->findAnimation(c.animation)->apply(pose, c.time, c.playing);
        EXPECT_NEAR(pose.bones()[1].x, c.x, 1e-4) << c.name;
        EXPECT_NEAR(shortestTurn(pose.bones()[1].rotation - c.rotation), 0, 1e-3) << c.name;
    }
}

TEST(Skeleton, EasesSlowlyAtTheBeginOfAnSCurve) {
    const KeyCurve curve = KeyCurve::bezier(0.5f, 0, 0.5f, 1);
    EXPECT_LT(curve(0.2f), 0.1f);
    EXPECT_NEAR(curve(0.2f) + curve(0.8f), 1, 1e-4);
    EXPECT_NEAR(KeyCurve::bezier(0, 0, 1, 1)(0.3f), 0.3f, 1e-5);
    EXPECT_EQ(curve(1), 1);
}

TEST(Skeleton, BonesFollowTheirParents) {
    SkeletonPose pose(read(arm));
    const auto& hand = pose.placedBones()[2];
    EXPECT_NEAR(hand.x, 100, 1e-4);
    EXPECT_NEAR(hand.y, 10, 1e-4);
    EXPECT_EQ(hand.rotation, 90);
}

TEST(Skeleton, WearsWhatTheSkinHasAndNothingElse) {
    const auto data = read(arm);
    SkeletonPose pose(data);
    const auto& hat = pose.slots()[0];
    EXPECT_EQ(hat.attachment->name, "straw");

    EXPECT_TRUE(pose.setSkin("party"));
    EXPECT_EQ(hat.attachment->name, "hats/party");
    data->findAnimation("dress")->apply(pose, 0, Playing::once);
    EXPECT_EQ(hat.attachment, nullptr) << "the party skin has no green hat";

    EXPECT_FALSE(pose.setSkin("beach"));
    EXPECT_TRUE(pose.setSkin("default"));
    data->findAnimation("dress")->apply(pose, 0, Playing::once);
    EXPECT_EQ(hat.color, (SlotColor{0, 1, 0, 1})) << "a coloured attachment colours its slot";
    data->findAnimation("dress")->apply(pose, 1, Playing::once);
    EXPECT_EQ(hat.attachment, nullptr);
    EXPECT_EQ(hat.color, SlotColor{}) << "and its colour leaves with it";
}

TEST(Skeleton, FadesFromOneAnimationToTheNext) {
    const auto data = read(arm);
    SkeletonPose pose(data);
    AnimationState state(data);
    EXPECT_TRUE(state.setMix("slide", "jump", 0.2));
    EXPECT_FALSE(state.setMix("slide", "fly", 0.2));
    state.setAnimation("slide", Playing::once);
    state.update(3);
    state.apply(pose);
    EXPECT_NEAR(pose.bones()[1].x, 115, 1e-4);

    state.setAnimation("jump", Playing::once);
    state.update(0.1);
    state.apply(pose);
    EXPECT_NEAR(pose.bones()[1].x, 107.5, 1e-3);
    state.update(0.1);
    state.apply(pose);
    EXPECT_NEAR(pose.bones()[1].x, 100, 1e-3);

    EXPECT_FALSE(state.setAnimation("fly", Playing::once));
    EXPECT_EQ(state.current()->name, "jump");

    EXPECT_TRUE(state.setMix("jump", "slide", 4));
    state.setAnimation("slide", Playing::once);
    state.update(4);
    state.setStartTime(2);
    state.apply(pose);
    EXPECT_NEAR(pose.bones()[1].x, 110, 1e-3) << "what has faded doesn't come back";

    EXPECT_TRUE(state.setMix("slide", "blush", 1));
    state.setAnimation("blush", Playing::once);
    state.update(0.2);
    state.apply(pose);
    EXPECT_EQ(pose.slots()[0].color, (SlotColor{1, 0, 0, 1})) << "the last colour holds at once";
}

}  // namespace
}  // namespace pelk
