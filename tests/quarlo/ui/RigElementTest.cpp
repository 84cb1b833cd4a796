/*
 * Opens small rigs on a screen and judges them by the pixels they draw, the taps they report and
 * the mistakes they log. The skeletons and one-pixel pictures are written to files first, and a
 * rig then loads them by name when it is opened. The card is centred on (200, 150), so its plate
 * covers x from 160 to 240, its icon 180 to 220 and its dot 195 to 205; the places that are tapped
 * or looked at follow from this. Tests with animations also let frames pass, since what a rig
 * shows depends on how long it has been playing.
 */
#include "quarlo/base/strings.h"
#include "quarlo/ui/UITest.h"
#include "quarlo/ui/elements/Rig.h"
#include "quarlo/ui/elements/Scroll.h"

namespace quarlo {
namespace {

using enum Anchor;

/// A red plate with a frame for icons, and a green dot above both.
const char* const cardSkeleton = R"({
    "bones": [{"name": "root"}],
    "slots": [{"name": "plate", "bone": "root", "attachment": "red"}, {"name": "icon", "bone": "root", "attachment": "red"},
              {"name": "dot", "bone": "root", "attachment": "green"}],
    "skins": {"default": {"plate": {"red": {"width": 80, "height": 80}}, "icon": {"red": {"width": 40, "height": 40}},
                          "dot": {"green": {"width": 10, "height": 10}}}},
    "animations": {"idle": {"bones": {"root": {"translate": [{"time": 0}]}}}, "leave": {"bones": {"root": {"translate": [{"time": 0}, {"time": 0.5, "x": 100}]}}}}
})";

// Two squares of one colour, 40 and 20 wide, with the smaller in front. Nothing but a colour set
// on one of the slots tells them apart in a drawing.
const char* const iconSkeleton = R"({
    "bones": [{"name": "root"}],
    "slots": [{"name": "back", "bone": "root", "attachment": "blue"}, {"name": "front", "bone": "root", "attachment": "blue"}],
    "skins": {"default": {"back": {"blue": {"width": 40, "height": 40}}, "front": {"blue": {"width": 20, "height": 20}}}},
    "animations": {"idle": {}}
})";

class RigElements : public UITest {
protected:
    // The files have to exist before a rig is opened. The pictures are single pixels, which the
    // skeletons stretch to the width and height they give.
    RigElements() {
        write("card.json", cardSkeleton);
        write("icon.json", iconSkeleton);
        writePicture("red.png", {{redPixel}});
        writePicture("green.png", {{greenPixel}});
        writePicture("blue.png", {{bluePixel}});
    }
    // Settings that are passed replace the default as a whole, so a caller who wants an animation
    // has to name the file again.
    void openCard(RigSettings settings = {.file = "card.json"}) {
        open({{.id = "card", .position = {center, center}, .rig = rig(std::move(settings))}});
    }
};

TEST_F(RigElements, TellOfTapsOnTheirSlots) {
    struct Case {
        const char* name;
        pelk::Vec2 from, over;
        const char* allowed;
        const char* heard;
    };
    // The plate begins at x 160 and the icon at 180, so 170 hits the plate alone and 100 misses
    // the card. The drag goes about 68 away and back again, and ends where it began without being
    // a tap. In the last case "plate" is allowed but "card" is not: the label of the slot does not
    // suffice without that of its element.
    const Case cases[] = {
        {"on the plate", {170, 150}, {175, 150}, "card plate", "tap touch_slot:plate touch_element:card "},
        {"beside it", {100, 150}, {100, 150}, "card plate", ""},
        {"a drag, there and back", {170, 150}, {225, 190}, "card plate", ""},
        {"while the tutorial allows others only", {170, 150}, {170, 150}, "shop plate", ""},
    };
    std::string heard;
    framework.events.listen({"touch_slot", "touch_element"}, [&](const Event& event) {
        heard += std::string(event.getName()) + ":" + std::get<std::string>(event.getArgument()) + " ";
        // The listener is registered once, before the loop, and has to stay for the cases that
        // follow.
        return Events::Then::listenOn;
    });
    for (const Case& c : cases) {
        openCard();
        get<Rig>("card").onTap("plate", [&] { heard += "tap "; });
        // Set under the same owner in each round, so the new list takes the place of the last one.
        framework.touchInputService.setFilterLabels(
            this, std::make_shared<const std::vector<std::string>>(explodeAtSpaces(c.allowed)));
        heard.clear();
        down(c.from.x, c.from.y);
        moveTo(c.over.x, c.over.y, 2);
        moveTo(c.from.x, c.from.y, 2);
        lift();
        EXPECT_EQ(heard, c.heard) << c.name;
    }
}

TEST_F(RigElements, OfThePictureRuntimeHearOfTouchesWhereverTheyAre) {
    // The atlas has one region, "red", which is the single pixel of red.png.
    write("card.atlas", "red.png\nred\n xy: 0, 0\n size: 1, 1\n");
    const auto card = UIFactory(layer).createUI<Rig>(
        {.position = {center, center},
         .rig = rig({.file = "card.json", .atlas = "card.atlas", .runtime = RigRuntime::native})});
    int taps = 0;
    card->setAllActions({.touchUpInside = [&](const std::shared_ptr<Touch>&) { ++taps; }});
    open({});
    screen->addElement(card);
    // The first tap is on the plate and the second beside it, so one of the two is counted as a
    // lift inside.
    tap(170, 150);
    tap(100, 150);
    EXPECT_EQ(taps, 1);
}

TEST_F(RigElements, HoldOthersInTheirSlots) {
    openCard();
    // The depth of 500 has no say inside a slot: the dot belongs to a later slot of the card and
    // still covers the icon.
    const auto icon = UIFactory().createUI({.depth = 500, .rig = rig({.file = "icon.json"})});
    get<Rig>("card").setAttachment("icon", "red", icon);
    const std::vector<ExpectedPixel> card = {{"the plate", 165, 150, redPixel},
                                             {"the icon", 185, 150, bluePixel},
                                             {"the dot above both", 200, 150, greenPixel}};
    expectPixels(draw(), card);

    // A guest comes and goes with its host. It keeps its place in the slot meanwhile, so showing
    // the screen again is enough to bring it back.
    screen->hide();
    EXPECT_FALSE(icon->isShowing());
    expectPixels(draw(), {{"nothing is left", 185, 150, blackPixel}});
    screen->show();
    expectPixels(draw(), card);

    get<Rig>("card").setAttachment("icon", "red", "");
    EXPECT_FALSE(icon->isShowing());
    // The plate behind the slot is red too, so this pixel tells that the blue guest has gone and
    // no more.
    expectPixels(draw(), {{"an empty slot", 185, 150, redPixel}});
}

TEST_F(RigElements, TakeColoursOnceTheyShow) {
    openCard();
    const auto icon = UIFactory().createUI<Rig>({.depth = 500, .rig = rig({.file = "icon.json"})});
    // Set before the icon is shown, this colour is lost: the front square, seen at x 192, stays
    // blue.
    icon->setSlotColor("front", pelk::Color{0, 0, 0, 1});
    // The callback runs when the icon is shown, and its colour holds. Black multiplies the blue
    // away, which is seen at x 185, outside the front square that begins at 190.
    icon->addStateCallback(Rig::StateType::show, [](SkeletonObject& skeleton) {
        skeleton.setSlotColor("back", pelk::Color{0, 0, 0, 1});
    });
    get<Rig>("card").setAttachment("icon", "red", icon);
    expectPixels(draw(), {{"coloured when it was shown", 185, 150, blackPixel},
                          {"coloured too early", 192, 150, bluePixel}});
}

TEST_F(RigElements, BecomeOthersTheNextTimeThatTheyAreShown) {
    openCard();
    Rig& card = get<Rig>("card");
    ASSERT_TRUE(card.getAttachment("icon", "red"));
    EXPECT_EQ(card.getAttachment("icon", "red")->width, 40);
    EXPECT_EQ(card.findSlot("icon")->attachment, card.getAttachment("icon", "red"));
    EXPECT_FALSE(card.getAttachment("icon", "blue"));
    EXPECT_FALSE(card.findSlot("front"));

    // By one of its own buttons, which must not pull the ground from under itself.
    card.onTap("plate", [&] { card.setRig({.rig = rig({.file = "icon.json"})}); });
    // The tap runs setRig from within the card's own callback. The old slots are gone right after
    // it, while the new ones do not come until the card is shown again; in between there is
    // nothing to hit.
    tap(170, 150);
    EXPECT_FALSE(card.findSlot("icon"));
    tap(170, 150);
    EXPECT_FALSE(wasTaken) << "nothing is there";
    screen->hide();
    screen->show();
    EXPECT_TRUE(card.findSlot("front"));
    // The new rig is 40 wide instead of 80, so x 170 lies outside it.
    expectPixels(draw(), {{"the icon", 185, 150, bluePixel}, {"no plate around it", 170, 150, blackPixel}});
}

TEST_F(RigElements, PlayTheirLastAnimationWhenTheScreenIsDropped) {
    openCard({.file = "card.json", .animations = {{"hide", "leave"}}});
    get<Rig>("card").initDefaultHide();
    screen->hide();
    // The test lets go of its screen in the middle of the animation. The rig has to stay alive and
    // drawn until "leave" is over.
    screen = nullptr;
    // "leave" moves the card by 100 in 0.5 seconds. At 60 frames a second 27 frames take 0.45
    // seconds, which is a way of 90: the plate now covers 250 to 330.
    runFrames(27);
    expectPixels(draw(), {{"on its way", 280, 150, redPixel}, {"no longer here", 200, 150, blackPixel}});
    runFrames(10);
    // A card that merely stood still at the end of its way would cover 260 to 340 and still be
    // seen here.
    expectPixels(draw(), {{"gone", 290, 150, blackPixel}});
}

TEST_F(RigElements, StayWhenTheyAreShownAgainWhileTheyLeave) {
    openCard({.file = "card.json", .animations = {{"hide", "leave"}}});
    get<Rig>("card").initDefaultHide();
    screen->hide();
    // After 10 frames the card is about 33 to the right and no longer covers x 170, so red there
    // at the end means that it has come back.
    runFrames(10);
    screen->show();
    // Longer than the whole of "leave", so a hide that was still pending would have taken effect
    // by now.
    runFrames(60);
    expectPixels(draw(), {{"still here", 170, 150, redPixel}});
}

TEST_F(RigElements, StandUprightInSlots) {
    // Two rows, green above blue, so a picture that stands on its head shows at once.
    writePicture("flag.png", {{greenPixel}, {bluePixel}});
    write("flag.json",
          R"({"bones": [{"name": "root"}], "slots": [{"name": "cloth", "bone": "root", "attachment": "flag"}],
        "skins": {"default": {"cloth": {"flag": {"width": 40, "height": 40}}}}, "animations": {"idle": {}}})");
    // The same flag as a plain picture and as a rig. Both cover y from 130 to 170 in the slot,
    // with the border between the colours at 150.
    const UIDescription guests[] = {{.size = {40, 40}, .image = ImageSettings{.texture = "flag.png"}},
                                    {.rig = rig({.file = "flag.json"})}};
    for (const UIDescription& guest : guests) {
        openCard();
        get<Rig>("card").setAttachment("icon", "red", UIFactory().createUI(guest));
        runFrames(1);
        expectPixels(draw(), {{"its upper half", 185, 135, greenPixel},
                              {"its lower half", 185, 165, bluePixel},
                              {"the plate around it", 175, 135, redPixel}});
        screen->hide();
    }
}

TEST_F(RigElements, CallNobodyWhoHasGone) {
    int calls = 0;
    // Stands for whoever the callbacks belong to. The screen must not keep it alive, or resetting
    // this pointer would change nothing.
    auto owner = std::make_shared<int>();
    screen = UIFactory(layer).createUI(
        {.size = {400, 300},
         .children = {{.id = "ground", .size = {400, 300}, .touchable = true},
                      {.id = "card",
                       .position = {center, center},
                       .comesAndGoes = true,
                       .rig = rig({.file = "card.json", .animations = {{"hide", "leave"}}})}}});
    screen->setOwner(owner);
    screen->show();
    get("ground").onClick = [&](const auto&) { ++calls; };
    get<Rig>("card").addAnimationCallback("hide", [&] { ++calls; });
    // The finger goes down on the ground, away from the card, while the owner still lives. The
    // lift and the end of "leave" both come after the owner has gone, and neither may call back.
    down(10, 10);
    screen->hide();
    owner = nullptr;
    lift();
    runFrames(40);
    EXPECT_EQ(calls, 0);
    expectPixels(draw(), {{"it has left all the same", 290, 150, blackPixel}});
}

TEST_F(RigElements, GoOnAfterWhatCannotBePlayed) {
    // The card has no animation "dance", and the other file was never written. The end must be
    // reported in both cases, as code that waits for it would otherwise wait forever.
    for (const std::string file : {"card.json", "nowhere.json"}) {
        bool hasEnded = false;
        openCard({.file = file, .animations = {{"show", "dance"}}});
        get<Rig>("card").switchAnimation("show", Playing::once, [&] { hasEnded = true; });
        runFrames(2);
        EXPECT_TRUE(hasEnded) << file;
    }
}

TEST_F(RigElements, NameTheMistakesOfTheirScreen) {
    std::string log;
    // Set before the screen is opened, so that mistakes found while opening are caught as well.
    framework.logging.setOutput([&](const std::string& line) { log += line + "\n"; });
    write(
        "sign.json",
        R"({"bones": [{"name": "root"}], "slots": [{"name": "_text-TITLE-l", "bone": "root", "attachment": "red"},
                 {"name": "board", "bone": "root", "attachment": "wood"}],
              "skins": {"default": {"_text-TITLE-l": {"red": {"width": 80, "height": 20}}, "board": {"wood": {"width": 9, "height": 9}}}},
              "animations": {}})");
    // The names are misspelt on purpose. A wrong text name is reported from both sides: "TITEL"
    // has no slot, and the slot of "TITLE" has no words. The board wants a picture "wood", for
    // which there is no file.
    open({{.id = "sign",
           .rig = rig({.file = "sign.json",
                       .animations = {{"idle", "swing"}},
                       .strings = {{"TITEL", "Shop"}},
                       .highlighting = {{.tappable = {"bord"}}}})},
          {.id = "picture", .size = {9, 9}, .image = ImageSettings{.texture = "nothing.png"}}});
    screen->analyticsScreen = "Shop Screen";
    get<Rig>("sign").onTap("buton", [] {});
    runFrames(2);
    EXPECT_FALSE(screen->getElementById("sing"));
    EXPECT_FALSE(screen->getElementById<Scroll>("sign")) << "of another kind";
    for (const std::string mistake :
         {"animation swing", "text TITEL", "words for the text TITLE", "slot bord", "slot buton",
          "picture wood", "nothing.png", "found: sing", "found: sign"}) {
        // A part of the message is enough, so the wording around the name may change.
        EXPECT_NE(log.find(mistake), std::string::npos) << mistake;
    }
}

}  // namespace
}  // namespace quarlo
