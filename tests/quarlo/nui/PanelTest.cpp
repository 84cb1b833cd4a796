/*
 * Checks where panels stand, how scaler, priority and visibility pass from parent to child, how
 * they clip, and who gets a touch. It then turns to pictures and skeletons within panels. Layout
 * is read from the panels themselves, while clipping and pictures are judged by single pixels of a
 * drawn frame. Places count from the middle with y upwards, but pixels from the upper left corner,
 * so the middle is pixel 400, 400.
 */
#include "quarlo/nui/NuiTest.h"

namespace quarlo::nui {
namespace {

using Panels = NuiTest;
using pelk::Size;
using pelk::Vec2;

TEST_F(Panels, StandWhereTheirAlignmentAndOffsetPutThem) {
    struct Case {
        const char* name;
        PanelDescription child;
        Vec2 loc;
        Size size;
    };
    // The parent reaches from -400 to 400. A square of 200 in the upper left corner has its middle
    // at -400 + 100 = -300, and an offset is added to that. A child wider than its parent keeps to
    // the edge all the same: -400 + 500 = 100. A panel without a size takes the largest width and
    // the largest height among its children, even from different ones, and their offsets don't
    // count. The scaler halves a size given in numbers, but not ScreenSize.
    const Case cases[] = {
        {"in the middle", {.size = {200, 200}}, {0, 0}, {200, 200}},
        {"in a corner", {.align = Align::TopLeft, .size = {200, 200}}, {-300, 300}, {200, 200}},
        {"beside it", {.align = Align::TopLeft, .pos = {10, 0}, .size = {200, 200}}, {-290, 300}, {200, 200}},
        {"wider than its parent", {.align = Align::Left, .size = {1000, 10}}, {100, 0}, {1000, 10}},
        {"left wins over right",
         {.align = Align::Left | Align::Right, .size = {200, 200}},
         {-300, 0},
         {200, 200}},
        {"empty", {.align = Align::Right}, {400, 0}, {0, 0}},
        {"as large as its largest children",
         {.children = {{.size = {100, 50}}, {.pos = {70, 7}, .size = {60, 80}}}},
         {0, 0},
         {100, 80}},
        {"width goes before size", {.size = {100, 100}, .width = 300}, {0, 0}, {300, 100}},
        {"the whole screen", {.scaler = Scaler::UI, .size = ScreenSize}, {0, 0}, {800, 600}},
        {"as many units as the screen has pixels",
         {.scaler = Scaler::UI, .size = {800, 600}},
         {0, 0},
         {400, 300}},
    };
    for (const Case& c : cases) {
        const auto parent = create({.size = {800, 800}, .children = {c.child}});
        EXPECT_EQ(parent->getChildren()[0]->getLoc(), c.loc) << c.name;
        EXPECT_EQ(parent->getChildren()[0]->getSize(), c.size) << c.name;
    }
}

TEST_F(Panels, HandTheirScalerOnToWhatIsDescribedWithThem) {
    // All are 100 wide as described, so the width they get shows their scaler: 50 under UI, else
    // 100.
    const auto square = [](std::string id, std::optional<std::string> scaler,
                           std::vector<PanelDescription> children) {
        return PanelDescription{.id = std::move(id),
                                .scaler = std::move(scaler),
                                .size = {100, 100},
                                .children = std::move(children)};
    };
    // A scaler of its own replaces the inherited one and isn't multiplied with it: UI below UI
    // stays at 50, not 25.
    open(
        square("root", Scaler::UI,
               {square("child", {}, {square("grandchild", {}, {})}),
                square("none", Scaler::None, {square("below none", {}, {}), square("again", Scaler::UI, {})}),
                square("popup", Scaler::Popup, {})}));
    // Created on its own, so there was no parent to take a scaler from, and being added later
    // doesn't change its size.
    root->add(create(square("added", {}, {})));
    const std::pair<const char*, double> sizes[] = {{"root", 50},   {"child", 50},       {"grandchild", 50},
                                                    {"none", 100},  {"below none", 100}, {"again", 50},
                                                    {"popup", 100}, {"added", 100}};
    for (const auto& [id, size] : sizes) EXPECT_EQ(get(id).getSize().width, size) << id;
}

TEST_F(Panels, AddTheirPriorityToTheParents) {
    open({.children = {{.id = "plain", .children = {{.id = "below plain"}}},
                       {.id = "absolute",
                        .flags = Flags::AbsolutePriority,
                        .priority = 10,
                        .children = {{.id = "below absolute"}}}}});
    const auto priorities = [this] {
        return std::vector{root->getPriority(), get("plain").getPriority(), get("below plain").getPriority(),
                           get("absolute").getPriority(), get("below absolute").getPriority()};
    };
    // The local priority is 1 unless set, and the parent's is added: 1, 1 + 1, 2 + 1. The absolute
    // one starts again at 10, and its child counts on from there.
    EXPECT_EQ(priorities(), (std::vector<double>{1, 2, 3, 10, 11}));
    get("plain").setLocalPriority(5);
    EXPECT_EQ(priorities(), (std::vector<double>{1, 6, 7, 10, 11}));
    get("plain").setLocalPriority();
    // Reaches all below it except the absolute panel and its child.
    root->setLocalPriority(3);
    EXPECT_EQ(priorities(), (std::vector<double>{3, 4, 5, 10, 11}));
}

TEST_F(Panels, ShowAndHideWithTheirParent) {
    open({.children = {{.id = "shown"}, {.id = "waiting", .visible = false, .children = {{.id = "below"}}}}});
    // Lists those that really show, for which the panel and its parents all have to be visible.
    const auto state = [this] {
        std::string ids;
        for (const char* id : {"shown", "waiting", "below"}) {
            if (get(id).isShowing()) ids += std::string(id) + " ";
        }
        return ids;
    };
    EXPECT_EQ(state(), "shown ");
    get("waiting").show();
    EXPECT_EQ(state(), "shown waiting below ");
    // Hides the children without touching their own setting, so showing the root again brings back
    // just what was visible before.
    root->hide();
    EXPECT_EQ(state(), "");
    root->show();
    EXPECT_EQ(state(), "shown waiting below ");

    // Held here, since the tree lets go of the panel when it is removed.
    const auto moving = root->find("waiting");
    root->remove(*moving);
    EXPECT_FALSE(moving->isShowing());
    root->add(moving);
    EXPECT_EQ(state(), "shown waiting below ");
    get("shown").hide();
    // The child that was hidden by itself stays hidden when its parent returns.
    root->hide().show();
    EXPECT_EQ(state(), "waiting below ");
    // Adding no panel is allowed and changes nothing.
    root->add(nullptr);
    root.reset();
    EXPECT_FALSE(moving->isShowing()) << "it goes with its parent, though somebody keeps it";
}

TEST_F(Panels, MoveAmongTheirSiblings) {
    open({.children = {{.id = "a"}, {.id = "b"}, {.id = "c"}, {.id = "d"}}});
    const auto order = [this] {
        std::string ids;
        for (const auto& child : root->getChildren()) ids += child->getId();
        return ids;
    };
    struct Case {
        const char* child;
        std::size_t place;
        const char* order;
    };
    // Each case starts from the order the last one left. The place counts without the moved panel:
    // "a" taken out leaves "bcd", and at place 2 it comes between "c" and "d".
    for (const Case& c : {Case{"a", 2, "bcad"}, {"d", 0, "dbca"}, {"d", 3, "bcad"}, {"c", 1, "bcad"}}) {
        root->move(get(c.child), c.place);
        EXPECT_EQ(order(), c.order);
    }
    // The root isn't among its own children, so neither call may change anything.
    root->move(*root, 0).remove(*root);
    root->insert({create({.id = "x"}), create({.id = "y"})}, 1);
    EXPECT_EQ(order(), "bxycad");
    root->removeAll();
    EXPECT_EQ(order(), "");
}

TEST_F(Panels, ClipWhatTheyHold) {
    const pelk::Color red{1, 0, 0, 1}, green{0, 1, 0, 1}, blue{0, 0, 1, 1};
    // The root covers the pixels from 200 to 600. The single one has its middle at its upper left
    // corner and covers 100 to 300, so only its lower right quarter is seen. Its first child
    // covers 100 to 200, fully outside of the root, and shows because it doesn't clip. Its second
    // child covers 250 to 350 and is cut at 300, where the single one ends.
    root = create({.size = {400, 400},
                   .clipping = true,
                   .debug = true,
                   .text = "",
                   .color = red,
                   .children = {{.id = "single",
                                 .align = Align::TopLeft,
                                 .pos = {-100, 100},
                                 .size = {200, 200},
                                 .clipping = true,
                                 .debug = true,
                                 .text = "",
                                 .color = green,
                                 .children = {{.align = Align::TopLeft,
                                               .size = {100, 100},
                                               .clipping = false,
                                               .debug = true,
                                               .text = "",
                                               .color = blue},
                                              {.align = Align::BottomRight,
                                               .pos = {50, -50},
                                               .size = {100, 100},
                                               .debug = true,
                                               .text = "",
                                               .color = blue}}}}},
                  layer);
    expectPixels(draw(), {{"the parent", 400, 400, redPixel},
                          {"within it", 220, 220, greenPixel},
                          {"cut off by it", 180, 220, blackPixel},
                          {"escaped", 150, 150, bluePixel},
                          {"within both", 280, 280, bluePixel},
                          {"cut off by the inner one", 320, 280, redPixel}});
    const auto single = root->find("single");
    root->remove(*single);
    const auto wide = create({.size = {800, 800}}, layer);
    wide->add(single);
    // In the wide parent the single one has its middle at pixel 0, 0 and reaches to 100. Its
    // second child covers 50 to 150, but is still cut off at 100.
    expectPixels(draw(), {{"no longer cut off by the old parent", 30, 30, greenPixel},
                          {"still by itself", 120, 120, blackPixel}});
}

TEST_F(Panels, GiveATouchToTheOneInFront) {
    std::string touched;
    const auto hear = [&](const std::string& id) { get(id).onTap([&touched, id] { touched = id; }); };
    // The turned panel puts its pivot, the middle of its right edge, on its place. Before the turn
    // it reaches from 100 left of there up to it; a quarter turn to the left makes that 100 below.
    // So it covers x from -350 to -250 and y from -100 to 0.
    open({.size = {200, 200},
          .children = {{.id = "first", .size = {100, 100}},
                       {.id = "second", .pos = {50, 0}, .size = {100, 100}},
                       {.id = "outside", .pos = {300, 0}, .size = {100, 100}},
                       {.id = "turned", .pos = {-300, 0}, .size = {100, 100}, .pivot = {50, 0}, .rot = 90},
                       {.id = "deaf",
                        .pos = {0, 300},
                        .size = {200, 100},
                        .touchable = false,
                        .children = {{.id = "hearing", .size = {50, 50}}}}}});
    for (const char* id : {"first", "second", "outside", "turned", "deaf", "hearing"}) hear(id);
    const auto tapped = [&](Vec2 place) {
        touched.clear();
        tap(place);
        return touched;
    };
    // The first reaches to 50 and the second begins at 0, so both lie under this place.
    EXPECT_EQ(tapped({25, 0}), "first") << "equal ones: the earlier";
    EXPECT_EQ(tapped({50, 50}), "first") << "edges belong to it";
    get("second").setLocalPriority(2);
    EXPECT_EQ(tapped({25, 0}), "second");
    // The panel is outside of its parent, which doesn't clip and so doesn't keep touches from it
    // either.
    EXPECT_EQ(tapped({300, 0}), "outside");
    EXPECT_EQ(tapped({-300, -90}), "turned") << "about its pivot";
    // On its upper edge after the turn, and edges count.
    EXPECT_EQ(tapped({-340, 0}), "turned");
    EXPECT_EQ(tapped({-300, 60}), "");
    // The parent refuses touches for itself only, so its child still gets them.
    EXPECT_EQ(tapped({0, 300}), "hearing");
    EXPECT_EQ(tapped({90, 300}), "");
}

TEST_F(Panels, TakeOnlyTheTouchesThatTheyAnswer) {
    std::string heard;
    // Takes the place of the fixture's method in this test and gives every panel the same size,
    // 100 by 100, so that one place is inside and the other beyond the edge at 50.
    const auto open = [&](PanelDescription description) -> Panel& {
        description.size = {100, 100};
        return NuiTest::open(description);
    };
    /// Down, moved, and lifted there: whether each was taken.
    const auto play = [&](Vec2 lift) {
        heard.clear();
        std::string taken;
        for (const auto& [phase, place] :
             {std::pair{Touch::Type::down, Vec2{}}, {Touch::Type::move, lift}, {Touch::Type::up, lift}}) {
            taken += touch(phase, place) ? '+' : '-';
        }
        return taken;
    };
    const Vec2 inside{10, 10}, outside{90, 90};

    open({});
    EXPECT_EQ(play(inside), "---") << "nobody hears";
    open({.flags = Flags::TouchBlock});
    EXPECT_EQ(play(inside), "+++") << "nothing gets through";
    open({}).onTouch(Touch::Type::up, [&](const auto&) {
        heard = "up";
        return true;
    });
    // Adding takes the string that was heard by reference and reads it after the touches were
    // played, so it holds what this play brought.
    EXPECT_EQ(play(inside) + heard, "--+up") << "what is behind sees the touch, too";

    Panel& button = open({});
    button.onTap([&] { heard = "tap"; });
    EXPECT_EQ(play(inside) + heard, "+++tap");
    // The button keeps the touch to the end though the finger has left it, but lifting it out
    // there is no tap.
    EXPECT_EQ(play(outside) + heard, "+++");
    button.lock(true);
    // A locked button still takes the touch, so that nothing behind it answers instead.
    EXPECT_EQ(play(inside) + heard, "+++");
    button.lock(false);
    button.clearTouch(Touch::Type::move);
    // A tap needs just the finger going down and up, so it works without the answer to moves.
    EXPECT_EQ(play(inside) + heard, "+-+tap");
    // Without a phase everything goes, the tap included.
    button.clearTouch();
    EXPECT_EQ(play(inside) + heard, "---");
}

TEST_F(Panels, MayGoWhileTheyAnswerATouch) {
    open({.size = {800, 800},
          .children = {{.id = "page", .children = {{.id = "button", .size = {100, 100}}}}}});
    int calls = 0;
    get("button").onTap([&] {
        ++calls;
        // Removes the button while its own tap is being answered; the second callback must still
        // be there to run.
        root->removeAll();
    });
    get("button").onTap([&] { ++calls; });
    tap({0, 0});
    EXPECT_TRUE(root->getChildren().empty());
    EXPECT_EQ(calls, 2) << "all callbacks of a tap run";

    root->add(create({.id = "button", .size = {100, 100}}));
    get("button").onTap([&] { root.reset(); });
    tap({0, 0});
    EXPECT_FALSE(root) << "the whole tree";

    open({.children = {{.id = "button", .size = {100, 100}}}});
    get("button").onTap([&] { ++calls; });
    touch(Touch::Type::down, {0, 0});
    get("button").hide();
    // The touch began on the button, but a hidden panel gets no tap, so the count stays at 2.
    touch(Touch::Type::up, {0, 0});
    EXPECT_EQ(calls, 2) << "gone before the finger was lifted";
}

TEST_F(Panels, FollowOneFingerAtATime) {
    std::string heard;
    open({.children = {{.id = "a", .pos = {-100, 0}, .size = {100, 100}},
                       {.id = "b", .pos = {100, 0}, .size = {100, 100}}}});
    for (const char* id : {"a", "b"}) {
        get(id).onTap([&heard, id] { heard += id; });
        get(id).onTouch(Touch::Type::cancel, [&heard, id](const auto&) {
            heard += std::string("no ") + id + " ";
            return true;
        });
    }
    // The second finger takes over: "a" hears a cancel, so lifting the first finger is no tap,
    // while lifting the second one is a tap on "b".
    touch(Touch::Type::down, {-100, 0}, 0);
    touch(Touch::Type::down, {100, 0}, 1);
    touch(Touch::Type::up, {-100, 0}, 0);
    touch(Touch::Type::up, {100, 0}, 1);
    EXPECT_EQ(heard, "no a b");

    heard.clear();
    touch(Touch::Type::down, {-100, 0}, 0);
    // No panel lies there, so the first finger keeps its touch and still makes a tap.
    touch(Touch::Type::down, {0, 300}, 1);
    touch(Touch::Type::up, {-100, 0}, 0);
    EXPECT_EQ(heard, "a") << "one beside all panels disturbs nobody";
}

TEST_F(Panels, ShowPicturesInTheirSizeOrStretched) {
    // Two pixels side by side, red and blue, so that the halves show how far the picture is
    // stretched.
    writePicture("half.png", {{redPixel, bluePixel}});
    struct Case {
        const char* name;
        Image::Settings image;
        std::vector<ExpectedPixel> pixels;
    };
    // The panel covers the pixels from 300 to 500. A picture of 100 in its middle leaves a border
    // of 50, and these places lie in it when that direction isn't stretched.
    const ExpectedPixel nothingLeft{"left", 301, 400, blackPixel},
        nothingAbove{"above", 351, 301, blackPixel};
    // In the corner the picture covers 300 to 400 and changes colour at 350. Stretched to the
    // width it covers 300 to 500 in x, but only 350 to 450 in y. With wrapping, the size is that
    // of one repetition, so the second red half begins at 400.
    const Case cases[] = {
        {"in a corner",
         {.texture = {"half.png"}, .size = {100, 100}, .align = Align::TopLeft},
         {{"its left half", 310, 310, redPixel},
          {"its right half", 390, 390, bluePixel},
          {"beside", 410, 350, blackPixel}}},
        {"as wide as the panel",
         {.texture = {"half.png"}, .size = {100, 100}, .flags = Stretch::ScaleHorizontal},
         {{"left", 301, 400, redPixel}, {"right", 498, 400, bluePixel}, nothingAbove}},
        {"as high",
         {.texture = {"half.png"}, .size = {100, 100}, .flags = Stretch::ScaleVertical},
         {{"above", 352, 301, redPixel}, nothingLeft}},
        {"without a size it fills the panel",
         {.texture = {"half.png"}, .flags = Stretch::ScaleFill},
         {{"corner", 301, 301, redPixel}, {"other corner", 498, 498, bluePixel}}},
        {"without a size there is nothing to see",
         {.texture = {"half.png"}},
         {{"middle", 400, 400, blackPixel}}},
        {"repeated",
         {.texture = {"half.png"}, .size = {100, 100}, .flags = Stretch::ScaleFill, .wrap = true},
         {{"first", 325, 350, redPixel},
          {"its other half", 375, 350, bluePixel},
          {"second", 425, 350, redPixel}}},
    };
    for (const Case& c : cases) {
        // Names the case in failures of the pixels, which carry only their own names.
        SCOPED_TRACE(c.name);
        open({.size = {200, 200}, .text = "unseen", .image = c.image});
        expectPixels(draw(), c.pixels, 4);
    }
}

TEST_F(Panels, LetASkeletonAnswerItsSlotsFirst) {
    // The plate is a square of 100 around the only bone, and the hiding animation lasts until its
    // key at time 1.
    write("button.json",
          R"({"bones": [{"name": "root"}], "animations": {"idle": {}, "hide": {"bones": {"root": {"rotate": [
                                {"time": 1, "angle": 0}]}}}},
                             "slots": [{"name": "plate", "bone": "root", "attachment": "red"}],
                             "skins": {"default": {"plate": {"red": {"width": 100, "height": 100}}}}})");
    write("button.atlas", "button.png\nred\n xy: 0, 0\n size: 1, 1\n");
    writePicture("button.png", {{redPixel}});
    const auto settings =
        rig({.file = "button.json", .atlas = "button.atlas", .extras = {.defaultHide = true}});
    open({.flags = Flags::TouchBlock, .scaler = Scaler::UI, .size = {400, 400}, .rig = settings});
    // The scaler makes the plate 50 wide, so it ends at pixel 400 + 25 = 425.
    expectPixels(draw(), {{"half as large", 424, 400, redPixel}, {"beside", 427, 400, blackPixel}});
    // The scale for this panel must not be written into the shared settings, which are used again
    // below.
    EXPECT_FALSE(settings->scale) << "others may use them";

    std::string heard;
    // The counter lives in the callback, so it would begin at 1 again if each tap ran a fresh
    // copy.
    root->getRig()->onTap("plate", "", [&heard, taps = 0](const auto&) mutable {
        heard += "slot " + std::to_string(++taps) + " ";
        return true;
    });
    root->onTap([&heard, taps = 0]() mutable { heard += "panel " + std::to_string(++taps) + " "; });
    // The panel is 200 wide and the plate 50. The middle hits the plate, which keeps the tap from
    // the panel, and 80 hits the panel alone.
    for (const double x : {0, 80, 0, 80}) tap({x, 0});
    // Locking the panel silences its slots, too.
    root->lock(true);
    tap({0, 0});
    EXPECT_EQ(heard, "slot 1 panel 1 slot 2 panel 2 ");

    root->hide();
    // Half of the hiding animation, so the skeleton has to stay in its layer until the rest is
    // played.
    play(0.5);
    EXPECT_TRUE(root->getRig()->prop().getLayer()) << "still playing";
    play(1);
    EXPECT_FALSE(root->getRig()->prop().getLayer());

    open({.size = {800, 800},
          .children = {
              {.align = Align::Right,
               .size = {200, 200},
               .children = {{.id = "inner", .scaler = Scaler::UI, .size = {100, 100}, .rig = settings}}}}});
    // Its parent is at the right edge with its middle at 400 - 100 = 300, which is pixel 700.
    auto inner = root->find("inner");
    root->getChildren()[0]->remove(*inner);
    expectPixels(draw(),
                 {{"leaves from its place", 700, 400, redPixel}, {"not from here", 400, 400, blackPixel}});
    // The last owner lets go here, yet the hiding skeleton has to be drawn on without its panel.
    inner.reset();
    expectPixels(draw(), {{"also when it is dropped", 700, 400, redPixel}});
}

}  // namespace
}  // namespace quarlo::nui
