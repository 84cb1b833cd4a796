/*
 * Checks SkeletonObject from its settings and callbacks to the drawn pixels: masks, replaced
 * pictures, highlights, taps, animations, texts, pooling and placeholders. show() wraps the
 * settings, builds the object through PropFactory and starts it; press() and lift() then drive one
 * Touch through handleTouch, and play() lets animations, easings and timed callbacks run. The
 * window is 100 by 100 with the root in its middle, so a bone at x -25 is seen at column 25.
 */
#include "quarlo/rig/SkeletonObject.h"

#include "quarlo/rig/RigTest.h"
#include "quarlo/rig/Skeleton.h"
#include "quarlo/rig/SlotTextBox.h"
#include "quarlo/rig/SlotTouches.h"
#include "quarlo/shaders/GrayscaleShader.h"
#include "quarlo/shaders/HSVShader.h"
#include "quarlo/system/PropFactory.h"

#include <filesystem>

namespace quarlo {
namespace {

/// A red button at the left with a glow of the same size, a blue bar at the right whose mask covers its left
/// half, and a text.
const char* const panelSkeleton = R"({
    "bones": [{"name": "root"}, {"name": "left", "parent": "root", "x": -25}, {"name": "right", "parent": "root", "x": 25},
              {"name": "mask", "parent": "right", "x": -5}],
    "slots": [{"name": "button", "bone": "left", "attachment": "red"},
              {"name": "glow", "bone": "left", "attachment": "blue", "additive": true, "color": "ffffff00"},
              {"name": "bar", "bone": "right", "attachment": "blue"},
              {"name": "mask", "bone": "mask", "attachment": "red"},
              {"name": "_text-TITLE[fs_8]-c", "bone": "root", "attachment": "text"}],
    "skins": {"default": {"button": {"red": {"width": 20, "height": 20}, "blue": {"width": 20, "height": 20}},
                          "glow": {"blue": {"width": 20, "height": 20}}, "bar": {"blue": {"width": 20, "height": 20}},
                          "mask": {"red": {"width": 10, "height": 20}},
                          "_text-TITLE[fs_8]-c": {"text": {"width": 30, "height": 8}}}},
    "animations": {"idle": {"bones": {"root": {"translate": [{"time": 0}, {"time": 1}]}}},
                   "jump": {"bones": {"root": {"translate": [{"time": 0, "y": 20}, {"time": 0.5, "y": 20}]}}},
                   "fill": {"bones": {"mask": {"translate": [{"time": 0}, {"time": 1, "x": 5}],
                                               "scale": [{"time": 0, "x": 1, "y": 1}, {"time": 1, "x": 2, "y": 1}]}}}}
})";

/// A house of one picture.
const char* const houseSkeleton = R"({
    "bones": [{"name": "root"}], "slots": [{"name": "wall", "bone": "root", "attachment": "wall"}],
    "skins": {"default": {"wall": {"wall": {"width": 40, "height": 40}}},
              "painted": {"wall": {"wall": {"name": "painted", "width": 40, "height": 40}}}},
    "animations": {"idle": {}, "open": {}}
})";
// The picture is eight pixels wide: wall is its left half and painted its right half, so one
// picture serves both skins.
const char* const houseAtlas =
    "house.png\nformat: RGBA8888\nfilter: Linear,Linear\nrepeat: none\n"
    "wall\n xy: 0, 0\n size: 4, 1\npainted\n xy: 4, 0\n size: 4, 1\n";

// The pictures are single pixels that attachments stretch to their own size. Without an atlas, an
// attachment called red is taken from red.png.
class Puppets : public RigTest {
protected:
    Puppets() {
        write("panel.json", panelSkeleton);
        writePicture("red.png", {{redPixel}});
        writePicture("blue.png", {{bluePixel}});
        writePicture("green.png", {{greenPixel}});
    }

    std::unique_ptr<SkeletonObject> show(RigSettings settings, RigCallbacks callbacks = {}) {
        shown = rig(std::move(settings));
        auto skeleton =
            PropFactory::skeletonObject<SkeletonObject>(layer, {.rig = shown}, std::move(callbacks));
        skeleton->start();
        return skeleton;
    }
    // Returns the touch because lift() has to go on with the same one. Both leave the answer in
    // lastAnswer, so after a nested lift(press()) it is the answer to the lift.
    std::shared_ptr<Touch> press(SkeletonObject& skeleton, pelk::Vec2 place) {
        auto touch = std::make_shared<Touch>(0, place);
        lastAnswer = skeleton.handleTouch(touch, nullptr);
        return touch;
    }
    void lift(SkeletonObject& skeleton, const std::shared_ptr<Touch>& touch, pelk::Vec2 place) {
        touch->update({.phase = pelk::TouchPhase::up, .finger = 0, .position = place});
        lastAnswer = skeleton.handleTouch(touch, nullptr);
    }

    std::shared_ptr<RigSettings> shown;
    bool lastAnswer = false;
};

TEST_F(Puppets, ShowTheirSlotsAlsoInAMirror) {
    const RigSettings panel{.file = "panel.json", .strings = {{"TITLE", ""}}};
    const auto plain = show(panel);
    expectPixels(draw(),
                 {{"button", 25, 50, redPixel}, {"bar", 80, 50, bluePixel}, {"between", 50, 50, blackPixel}});
    // The mirror turns about the root at column 50: the button goes from 25 to 75 and the bar from
    // 75 to 25, where column 20 is still inside its 20 pixels.
    plain->setFlip(true, false);
    stage.platform.step(0.1);
    expectPixels(draw(), {{"bar", 20, 50, bluePixel}, {"button", 75, 50, redPixel}});

    plain->switchAnimation("jump", Playing::inLoop);
    expectPixels(draw(), {{"jumped", 75, 30, redPixel}, {"from here", 75, 62, blackPixel}});
    plain->setFlip(false, true);
    stage.platform.step(0.1);
    expectPixels(draw(), {{"downwards", 25, 70, redPixel}, {"from here", 25, 38, blackPixel}});
}

TEST_F(Puppets, CutABarOffAtItsMask) {
    // The bar covers columns 65 to 84 and the mask 65 to 74, so column 74 is full. The middle of
    // column 75 lies half a pixel past the edge, which gives half of 255, about 128, and column 76
    // lies beyond the fade.
    const auto panel = show({.file = "panel.json",
                             .strings = {{"TITLE", ""}},
                             .attachmentOverride = {{"mask", ""}, {"bar", MaskedBy{"mask"}}}});
    expectPixels(draw(), {{"filled half", 70, 50, bluePixel},
                          {"the last pixel", 74, 50, bluePixel},
                          {"fades over one pixel", 75, 50, {0, 0, 128, 255}},
                          {"empty half", 76, 50, blackPixel}});
    // A red tint multiplied into the blue bar would leave black, so blue here means that the
    // masked bar keeps its own colours.
    panel->setSlotColor("bar", pelk::Color{1, 0, 0, 1});
    expectPixels(draw(), {{"whatever colour the bar has", 70, 50, bluePixel}});
    // Turned by 90 degrees and halved, the bar stands 12.5 above the middle and covers rows 32.5
    // to 42.5. The mask lies on the side of the root, so the part from 37.5 to 42.5 is filled: row
    // 40 is blue and row 35 black.
    panel->getMainProp().setRot(90);
    panel->getMainProp().setScl(0.5);
    expectPixels(draw(), {{"filled half of a small one that stands", 50, 40, bluePixel},
                          {"its empty half", 50, 35, blackPixel}});
    panel->getMainProp().setRot(0);
    panel->getMainProp().setScl(1);

    // At its end fill has moved the mask by 5 and doubled its width to 20, so it covers the whole
    // bar. The bar is still full when that end has passed.
    panel->switchAnimation("fill", Playing::once);
    play(1.2);
    expectPixels(draw(), {{"full", 80, 50, bluePixel}});
    panel->setFlip(true, false);
    // Started again, fill is back at time 0 with half a bar. The mirrored bar covers columns 15 to
    // 34, and the filled half is still the one towards the root, 25 to 34.
    panel->switchAnimation("fill", Playing::once);
    expectPixels(draw(), {{"filled half in the mirror", 30, 50, bluePixel},
                          {"empty half in the mirror", 20, 50, blackPixel}});
}

TEST_F(Puppets, SwapPicturesForAsLongAsTheirSettingsLive) {
    const auto panel = show({.file = "panel.json", .strings = {{"TITLE", ""}}});
    EXPECT_TRUE(panel->setAttachment("button", "red", "green.png"));
    expectPixels(draw(), {{"another picture", 25, 50, greenPixel}});
    EXPECT_TRUE(panel->setAttachment("button", "blue", std::nullopt));
    expectPixels(draw(), {{"its own other one", 25, 50, bluePixel}});
    EXPECT_FALSE(panel->setAttachment("button", "purple", "green.png"));
    // The map must be empty here: going back to the skin's own picture leaves no entry for the
    // button, and the refused name adds none.
    EXPECT_TRUE(shown->attachmentOverride.empty()) << "the skin has none of that name";
    EXPECT_FALSE(panel->setAttachment("nowhere", "red", std::nullopt));

    panel->setShader(hsvShader().getShader());
    panel->setShader(nullptr);
    // The shader taken off above was that of the whole skeleton. The mask brings one of its own,
    // which the earlier nullptr must not wipe from the new prop.
    const pelk::Prop* masked = panel->setAttachment("bar", "blue", MaskedBy{"mask"});
    ASSERT_TRUE(masked);
    EXPECT_TRUE(masked->getShader()) << "what was taken off takes no other along";
    panel->getMainProp().setColor({0, 0, 0, 1});
    panel->setColor(std::nullopt);
    expectPixels(draw(), {{"without its tint", 25, 50, bluePixel}});
    EXPECT_TRUE(panel->setAttachment("bar", "blue", std::nullopt));

    panel->destroy();
    // While the skeleton is destroyed there is no prop to return, but the choice is kept: the
    // later show() applies it to the button.
    EXPECT_FALSE(panel->setAttachment("button", "red", "")) << "nothing to see while hidden";
    expectPixels(draw(), {{"hidden", 25, 50, blackPixel}, {"all of it", 75, 50, blackPixel}});
    panel->show(layer);
    expectPixels(draw(), {{"still blank", 25, 50, blackPixel}, {"back", 75, 50, bluePixel}});
}

TEST_F(Puppets, GlowAndGrowUnderAFinger) {
    const auto panel =
        show({.file = "panel.json",
              .strings = {{"TITLE", ""}},
              .highlighting = {{.tappable = {"button"}, .highlight = {"glow"}, .zoom = {"button"}}}});
    // The glow is additive and has alpha 0 at rest. Under the finger half of its blue is added to
    // the button's red, which makes {255, 0, 128}. The button covers columns 15 to 34, so column
    // 14 is red only while it is grown.
    const auto touch = press(*panel, {25, 50});
    play(0.3);
    expectPixels(draw(), {{"glowing", 25, 50, {255, 0, 128, 255}}, {"grown", 14, 50, redPixel}}, 4);
    lift(*panel, touch, {25, 50});
    play(0.5);
    expectPixels(draw(), {{"as before", 25, 50, redPixel}, {"shrunk back", 14, 50, blackPixel}});

    press(*panel, {25, 50});
    play(1.5);
    expectPixels(draw(), {{"a resting finger is forgotten", 25, 50, redPixel}});
}

TEST_F(Puppets, LetGoOfWhatWasPressedInAnotherSkin) {
    write("house.json", houseSkeleton);
    writePicture("wall.png", {{redPixel}});
    writePicture("painted.png", {{bluePixel}});
    const auto house =
        show({.file = "house.json", .highlighting = {{.tappable = {"wall"}, .zoom = {"wall"}}}});
    press(*house, {50, 50});
    play(0.3);
    expectPixels(draw(), {{"grown", 28, 50, redPixel}});
    // The skin changes while the wall is pressed and grown, and the press runs out under the other
    // skin. The wall of the default skin must still come back at its own size, columns 30 to 69,
    // so 28 has to be black.
    house->setSkin("painted");
    play(1.2);
    house->setSkin("default");
    expectPixels(draw(), {{"itself", 50, 50, redPixel}, {"shrunk back", 28, 50, blackPixel}});
}

TEST_F(Puppets, TellWhichSlotWasTapped) {
    int taps = 0;
    std::vector<std::string> tapped;
    framework.events.listen<TouchedSlot>([&](const TouchedSlot& tap) {
        tapped.push_back(tap.slot);
        return Events::Then::listenOn;
    });
    const auto actions = std::make_shared<SlotActions>();
    (*actions)["button"][Touch::Type::up] = [&](const std::shared_ptr<Touch>&, UIElement*) {
        ++taps;
        return true;
    };
    const auto panel = show({.file = "panel.json", .strings = {{"TITLE", ""}}}, {.touches = actions});

    lift(*panel, press(*panel, {25, 50}), {26, 50});
    EXPECT_TRUE(lastAnswer);
    EXPECT_EQ(taps, 1);
    EXPECT_EQ(tapped, std::vector<std::string>{"button"});

    press(*panel, {75, 50});
    EXPECT_FALSE(lastAnswer) << "nothing to do there";
    press(*panel, {50, 90});
    EXPECT_FALSE(lastAnswer) << "nothing there";
    EXPECT_FALSE(panel->isAtPoint({50, 90}));
    // The nearest corner of the button, at (35, 60), is about 34 pixels away, so a reach of 50
    // finds it while the bare point hits nothing.
    EXPECT_TRUE(panel->isAtPoint({50, 90}, 50)) << "near enough to grab it";

    const auto slipped = press(*panel, {25, 50});
    // The moves jump between columns 0 and 90, more than 800 pixels in sum, and the finger is
    // lifted where it came down. The way between counts, not how near the two ends are.
    for (int i = 0; i < 10; ++i)
        slipped->update({.phase = pelk::TouchPhase::move, .position = {i % 2 * 90.0, 50}});
    lift(*panel, slipped, {25, 50});
    EXPECT_EQ(taps, 1) << "the finger went for a walk";

    const auto dragging = press(*panel, {50, 90});
    dragging->onlyDrags = true;
    lift(*panel, dragging, {25, 50});
    EXPECT_EQ(taps, 1) << "it may press nothing";

    // The list has one entry, button. A blocked slot still answers true, but its callback is not
    // run.
    framework.touchInputService.setLabelBlacklist(this,
                                                  std::make_shared<std::vector<std::string>>(1, "button"));
    lift(*panel, press(*panel, {25, 50}), {25, 50});
    EXPECT_TRUE(lastAnswer) << "nobody behind it gets the touch";
    EXPECT_EQ(taps, 1);
}

TEST_F(Puppets, HearATapDuringWhichTheButtonChangesItsSkin) {
    write("house.json", houseSkeleton);
    writePicture("wall.png", {{redPixel}});
    writePicture("painted.png", {{bluePixel}});
    int taps = 0;
    const auto actions = std::make_shared<SlotActions>();
    (*actions)["wall"][Touch::Type::up] = [&](const std::shared_ptr<Touch>&, UIElement*) {
        ++taps;
        return true;
    };
    const auto house = show({.file = "house.json"}, {.touches = actions});
    const auto touch = press(*house, {50, 50});
    // Between press and lift the slot gets the picture of another skin, so the tap cannot be
    // matched by the pressed picture alone.
    house->setSkin("painted");
    play(0.1);
    lift(*house, touch, {50, 50});
    EXPECT_EQ(taps, 1);
}

TEST_F(Puppets, GoBackToTheirLoopAfterASinglePass) {
    std::vector<std::string> ended;
    const auto callbacks = std::make_shared<AnimationCallbacks>();
    (*callbacks)["show"] = [&] { ended.push_back("owner"); };
    const auto panel =
        show({.file = "panel.json", .animations = {{"show", "jump"}}}, {.animations = callbacks});
    // Show is only another name for jump here: the callbacks are found under the name that was
    // asked for, while getCurrentAnimation tells the animation behind it. The owner hears of the
    // end before the caller does.
    panel->switchAnimation("show", Playing::once, [&] { ended.push_back("caller"); });
    EXPECT_EQ(panel->getCurrentAnimation(), "jump");
    play(1);
    EXPECT_EQ(ended, (std::vector<std::string>{"owner", "caller"}));
    EXPECT_EQ(panel->getCurrentAnimation(), "idle");

    // Jump ends after 0.5 seconds and its callback starts fill, which lasts a second. At 0.7 fill
    // must still run, so the usual return to idle may not come after the callback and replace it.
    panel->switchAnimation("show", Playing::once, [&] { panel->switchAnimation("fill", Playing::once); });
    play(0.7);
    EXPECT_EQ(panel->getCurrentAnimation(), "fill") << "the callback has the last word";
}

TEST_F(Puppets, PlayToItsEndWhatATimedCallbackPicks) {
    const auto panel = show({.file = "panel.json", .strings = {{"TITLE", ""}}});
    bool hasEnded = false;
    panel->setAnimationCallback("middle", "jump", 0.2, [&] {
        // This switches animations from inside the update that plays jump. Fill starts at about
        // 0.2, and the end callback belongs to fill alone: jump being cut off must not set it off.
        panel->switchAnimation("fill", Playing::once, [&] { hasEnded = true; });
    });
    panel->switchAnimation("jump", Playing::once);
    play(0.4);
    EXPECT_EQ(panel->getCurrentAnimation(), "fill");
    EXPECT_FALSE(hasEnded) << "it takes a second";
    play(1);
    EXPECT_TRUE(hasEnded);
}

TEST_F(Puppets, TellOfEachPass) {
    const auto panel = show({.file = "panel.json", .strings = {{"TITLE", ""}}});
    int soon = 0;
    panel->setAnimationCallback("soon", "jump", 0.01, [&] { ++soon; });
    for (int pass = 1; pass <= 2; ++pass) {
        panel->switchAnimation("jump", Playing::once);
        play(0.4);
        EXPECT_EQ(soon, pass);
    }
    // Two passes were counted above. In 1.4 seconds a loop of 0.5 comes by the callback at 0.01,
    // 0.51 and 1.01, which makes 2 + 3 = 5.
    panel->switchAnimation("jump", Playing::inLoop);
    play(1.4);
    EXPECT_EQ(soon, 5) << "it takes half a second";
}

TEST_F(Puppets, WriteIntoEverySlotOfATag) {
    write("card.json", R"({
        "bones": [{"name": "root"}, {"name": "top", "parent": "root", "y": 25}, {"name": "foot", "parent": "root", "y": -25}],
        "slots": [{"name": "_text-PRICE[fs_20]-c", "bone": "top", "attachment": "text"},
                  {"name": "_text-PRICE[fs_20]-l", "bone": "foot", "attachment": "text"}],
        "skins": {"default": {"_text-PRICE[fs_20]-c": {"text": {"width": 90, "height": 20}},
                              "_text-PRICE[fs_20]-l": {"text": {"width": 90, "height": 20}}}},
        "animations": {"idle": {}}})");
    const auto card = show({.file = "card.json", .strings = {{"PRICE", ""}}});
    card->setString("PRICE", "HHHHHHHH");
    const pelk::Image picture = draw();
    // Both slots carry the tag PRICE and differ only in what follows it. Their bones at y 25 and
    // -25 put them in rows 25 and 75, and one setString has to reach both.
    for (const int row : {25, 75}) {
        int bright = 0;
        for (int x = 5; x < 95; ++x) bright += pixelAt(picture, x, row)[1] > 200;
        EXPECT_GT(bright, 10) << row;
    }
    const auto grey = grayscaleShader().getShader();
    card->setShader("PRICE", grey);
    EXPECT_EQ(card->getTextBox("PRICE")->getShader(), grey->text);
}

TEST_F(Puppets, MoveTheHeldTime) {
    const auto panel = show({.file = "panel.json",
                             .animations = {{"idle", "fill"}},
                             .strings = {{"TITLE", ""}},
                             .attachmentOverride = {{"mask", ""}, {"bar", MaskedBy{"mask"}}}});
    int half = 0;
    panel->setAnimationCallback("half", "fill", 0.5, [&] { ++half; });
    // The idle loop is mapped to fill, so holding time 0 keeps the bar at its half, and 3 seconds
    // of play neither fill it nor reach the callback at 0.5.
    panel->setForceTime(0);
    play(3);
    expectPixels(draw(), {{"held", 80, 50, blackPixel}});
    EXPECT_EQ(half, 0);
    // The held time itself travels from 0 to 0.99 within half a second and passes 0.5 once. At
    // 0.99 the mask reaches to about column 85, so column 80 is filled.
    panel->animateToTime(0.99, 0.5);
    play(1);
    expectPixels(draw(), {{"driven", 80, 50, bluePixel}});
    EXPECT_EQ(half, 1) << "on the way";

    panel->setForceTime(0);
    panel->animateToTime(0.9, 0.9);
    play(0.2);
    // Only 0.2 of the 0.9 seconds have gone by when the aim changes back to 0, so the held time
    // turns round before it reaches 0.5.
    panel->animateToTime(0, 0.2);
    play(0.5);
    EXPECT_EQ(half, 1) << "it has turned before";

    panel->switchAnimation("idle", Playing::once);
    panel->setForceTime(0);
    // elasticOut overshoots its aim before it settles, so the held time runs past the end of a
    // single pass. The bar must still be full afterwards.
    panel->animateToTime(1, 0.5, pelk::ease::elasticOut);
    play(1);
    expectPixels(draw(), {{"it swung over its end and back", 80, 50, bluePixel}});
}

TEST_F(Puppets, SpeakTheCurrentLanguage) {
    const auto panel = show({.file = "panel.json", .strings = {{"TITLE", tr("hello", "Hello")}}});
    EXPECT_EQ(panel->getTextBox("TITLE")->getString(), "Hello");
    framework.localization.setLanguage({{"hello", "Hallo"}});
    EXPECT_EQ(panel->getTextBox("TITLE")->getString(), "Hallo");
    // A plain value replaces the translated one, so the next change of language must not bring the
    // greeting back.
    panel->setString("TITLE", 42);
    framework.localization.setLanguage({{"hello", "Hei"}});
    EXPECT_EQ(panel->getTextBox("TITLE")->getString(), "42");
}

TEST_F(Puppets, WithoutAFileDoNothing) {
    const auto nobody = show({.file = "nobody.json"});
    nobody->switchAnimation("show", Playing::once);
    nobody->setString("TITLE", "x");
    nobody->setSkin("x");
    play(0.2);
    EXPECT_FALSE(nobody->getPropBySlot("button"));
    expectPixels(draw(), {{"nothing", 50, 50, blackPixel}});
}

TEST_F(Puppets, ComeFromMemoryOnceTheirFolderWasReadAhead) {
    for (const char* file : {"ahead/panel.json", "ahead/deeper/panel.json", "elsewhere/panel.json"}) {
        write(file, panelSkeleton);
    }
    SkeletonFiles& files = framework.skeletonFiles;
    files.readAhead({"ahead"});
    // The reading has to be over and its results taken over before the folders go; the step of no
    // length lets no time pass.
    stage.platform.pictureReader.finish();
    stage.platform.step(0);
    for (const char* folder : {"ahead", "elsewhere"}) {
        std::filesystem::remove_all(deckService().pathForBundleFile(folder));
    }

    EXPECT_TRUE(files.load("ahead/panel.json", 1));
    // The second argument scales the data: at 2 the same attachment is twice as wide as at 1. With
    // the folder removed, both can only come from what was read ahead, which includes the
    // subfolder.
    EXPECT_EQ(files.load("ahead/deeper/panel.json", 2)->findSkin("default")->attachments.front()->width,
              2 * files.load("ahead/deeper/panel.json", 1)->findSkin("default")->attachments.front()->width);
    EXPECT_FALSE(files.load("elsewhere/panel.json", 1));
    system().freeMemory(MemoryNeed::urgent);
    // Scale 3 was not asked for before, so no earlier result at 1 or 2 can answer in place of the
    // text that was given up.
    EXPECT_FALSE(files.load("ahead/deeper/panel.json", 3)) << "memory was needed";
}

TEST_F(Puppets, ComeFromThePoolWithWhatTheyShowed) {
    const auto settings = rig({.file = "panel.json", .strings = {{"TITLE", ""}}});
    SkeletonFiles& files = framework.skeletonFiles;
    auto used = std::make_unique<Skeleton>(files.load("panel.json", 1), layer, settings, 1);
    used->update();
    // The address of this prop is the mark by which the pooled skeleton is known again.
    const pelk::Prop* button = &used->findProp("button")->prop();
    files.queueSkeleton(std::move(used));
    expectPixels(draw(), {{"nobody shows it", 25, 50, blackPixel}});

    const auto panel = show({.file = "panel.json"});
    EXPECT_EQ(panel->getPropBySlot("button"), button);
    // The first object still holds the pooled skeleton, so this show() has to build another, which
    // is gone again at the end of the statement.
    EXPECT_NE(show({.file = "panel.json"})->getPropBySlot("button"), button) << "it was the only one";
    expectPixels(draw(), {{"shown again", 25, 50, redPixel}});
}

TEST_F(Puppets, OfThePictureRuntimeTellWhereAFingerCameFrom) {
    write("house.json", houseSkeleton);
    write("house.atlas", houseAtlas);
    writePicture("house.png", {std::vector<Pixel>(8, redPixel)});
    std::string told;
    const auto tell = [&told](const char* what) {
        return [&told, what](const std::shared_ptr<Touch>&) { told += what; };
    };
    const auto actions = std::make_shared<SkeletonTouches>(SkeletonTouches{.touchDown = tell("down "),
                                                                           .touchUpInside = tell("inside "),
                                                                           .touchUp = tell("up "),
                                                                           .touchMoved = {}});
    const RigSettings settings{.file = "house.json",
                               .atlas = "house.atlas",
                               .runtime = RigRuntime::native,
                               .needsAnimationCallback = true};
    const auto house = show(settings, {.allActions = actions});

    // The house covers 30 to 69 both ways. A touch that begins on it reports down, inside and up;
    // the one from (5, 5) reports up alone, even though it ends on the house.
    lift(*house, press(*house, {50, 50}), {51, 50});
    EXPECT_EQ(std::exchange(told, ""), "down inside up ");
    lift(*house, press(*house, {5, 5}), {50, 50});
    EXPECT_EQ(told, "up ") << "it went down elsewhere";
    EXPECT_TRUE(lastAnswer);

    std::string playing;
    // Open has no keys and so no length. The callback asks for the current animation while it runs
    // and must already find the loop.
    house->switchAnimation("open", Playing::once, [&] { playing = house->getCurrentAnimation(); });
    play(0.5);
    EXPECT_EQ(playing, "idle") << "the loop is back when the end is told";
}

TEST_F(Puppets, ShowAPlaceholderUntilTheirAtlasArrives) {
    write("house.json", houseSkeleton);
    write("waiting.json",
          R"({"bones": [{"name": "b"}], "slots": [{"name": "s", "bone": "b", "attachment": "wall"}],
        "skins": {"default": {"s": {"wall": {"width": 20, "height": 20}}}}, "animations": {"idle": {}}})");
    write("waiting.atlas", "waiting.png\nwall\n xy: 0, 0\n size: 1, 1\n");
    writePicture("waiting.png", {{greenPixel}});
    framework.skeletonFiles.setPlaceholderOverride({"waiting.json", "waiting.atlas"});

    // The atlas does not exist yet, so the waiting skeleton is shown. The skin and the animation
    // asked for now must be kept for the house, although waiting.json has neither of them.
    const auto house = show(
        {.file = "house.json", .atlas = "house.atlas", .runtime = RigRuntime::native, .skin = "painted"});
    house->switchAnimation("open", Playing::once);
    EXPECT_TRUE(house->isPlaceholder());
    EXPECT_EQ(house->getCurrentAnimation(), "open");
    EXPECT_FALSE(house->updatePlaceholder());
    // The placeholder covers columns 40 to 59 and the house 30 to 69, so column 35 tells them
    // apart.
    expectPixels(draw(), {{"waiting", 50, 50, greenPixel}, {"small", 35, 50, blackPixel}});

    writePicture("house.png",
                 {{redPixel, redPixel, redPixel, redPixel, bluePixel, bluePixel, bluePixel, bluePixel}});
    write("house.atlas", houseAtlas);
    EXPECT_TRUE(house->updatePlaceholder());
    EXPECT_FALSE(house->isPlaceholder());
    house->start();
    expectPixels(draw(), {{"the painted house", 35, 50, bluePixel}});
    EXPECT_EQ(house->getCurrentAnimation(), "open");
}

}  // namespace
}  // namespace quarlo
