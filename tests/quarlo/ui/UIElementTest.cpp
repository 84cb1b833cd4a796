/*
 * Checks where UI elements stand, how their depths add up, how they are found, touched and drawn,
 * and how lists place and release them. The usual path is to describe elements, let open() build
 * and show them on a new screen, and question the one that get() finds by its id. Touches run
 * through the touch service back to the fixture, which hands them to the screen and notes the
 * result in wasTaken. Descriptions, touches and pixels count from the upper left with y downwards,
 * but world positions count from the middle of the window with y upwards.
 */
#include "quarlo/ui/elements/UIElement.h"

#include "pelk/scene/Painter.h"
#include "quarlo/ui/UITest.h"
#include "quarlo/ui/elements/Image.h"
#include "quarlo/ui/elements/List.h"
#include "quarlo/ui/elements/Scroll.h"

namespace quarlo {
namespace {

using enum Anchor;
class Elements : public UITest {};

TEST_F(Elements, StandWhereTheirDescriptionSays) {
    struct Case {
        const char* name;
        UIPosition position;
        pelk::Size size;
        pelk::Vec2 lowerLeft;  // in the window, from its middle
    };
    // The window reaches from -200 to 200 and from -150 to 150. In the first case x is -200 + 10 =
    // -190 and y is 150 - 20 - 30 = 100, because the box hangs down from its position. An anchor
    // word aligns the same edge of the box, so `right` with a width of 50 gives 200 - 50 = 150.
    const Case cases[] = {
        {"numbers count from the upper left corner", {10, 20}, {50, 30}, {-190, 100}},
        {"a point in the middle", {center, center}, {0, 0}, {0, 0}},
        {"a box in the middle", {center, center}, {100, 50}, {-50, -25}},
        {"lower right corner", {right, bottom}, {50, 30}, {150, -150}},
        {"words and numbers", {right, 0}, {100, 100}, {100, 50}},
    };
    for (const Case& c : cases) {
        open({{.id = "box", .position = c.position, .size = c.size}});
        EXPECT_EQ(get("box").getWorldPosition(), c.lowerLeft) << c.name;
    }
    get("box").setSize({20, 20});
    // The last case left the box at {right, 0}. The anchor has to be worked out again with the new
    // size: 200 - 20 = 180 and 150 - 20 = 130.
    EXPECT_EQ(get("box").getWorldPosition(), (pelk::Vec2{180, 130})) << "still at the right";
}

TEST_F(Elements, AddUpTheDepthsOfTheirParents) {
    open({{.id = "panel",
           .depth = 100,
           .children = {{.id = "button", .depth = 5, .children = {{.id = "icon", .depth = 1}}}}}});
    // The sum is 100 + 5 + 1. It has to follow a later change higher up, so 10 + 5 + 1 is expected
    // below.
    EXPECT_EQ(get("icon").getDepth(), 106);
    get("panel").setDepth(10);
    EXPECT_EQ(get("icon").getDepth(), 16);
}

TEST_F(Elements, ComeInFrontOfTheirSiblings) {
    open({{.id = "panel", .depth = 10, .children = {{.id = "low", .depth = 1}, {.id = "high", .depth = 5}}}});
    get("low").bringToFront();
    // Each call has to overcome the lead of the other sibling, so the second one shows that an
    // overtaken element can come forward again.
    EXPECT_GT(get("low").getDepth(), get("high").getDepth());
    get("high").bringToFront();
    EXPECT_GT(get("high").getDepth(), get("low").getDepth());
}

TEST_F(Elements, StandInListsOneInFrontOfTheOther) {
    // A list gives its children depths of its own, so the 7 appears in no sum below. The 9 and -9
    // would reach beyond the row if they were simply added.
    const UIDescription row{
        .size = {50, 50}, .depth = 7, .children = {{.depth = 9, .children = {{.depth = -9}}}}};
    open({{.id = "panel",
           .depth = 100,
           .children = {{.id = "rows",
                         .depth = 10,
                         .list = ListSettings{},
                         .children = {row, row, {.list = ListSettings{}, .children = {row}}}}}}});
    const auto& rows = get("rows").getElements();
    // Panel and list make 110. The first row stands 10 above that, the next one 1 higher.
    EXPECT_EQ(rows[0]->getDepth(), 120);
    EXPECT_EQ(rows[1]->getDepth(), 121);
    // Whatever stands in a row has to fit between 120 and 121, or it would cover the next row. A
    // child must still be in front of its parent, even with a depth of -9.
    const auto inside = rows[0]->getElements()[0];
    EXPECT_GT(inside->getDepth(), 120);
    EXPECT_LT(inside->getElements()[0]->getDepth(), 121);
    EXPECT_GT(inside->getElements()[0]->getDepth(), inside->getDepth());
    EXPECT_EQ(rows[2]->getElements()[0]->getDepth(), 134) << "a list in a list";

    get("panel").setDepth(200);
    EXPECT_EQ(rows[1]->getDepth(), 221);
}

TEST_F(Elements, AreFoundByTheirIds) {
    // Three elements share one id. The one in the shop is passed over for the screen's own
    // children, and of those the later one wins.
    open({{.id = "shop", .children = {{.id = "icon"}}},
          {.id = "icon", .depth = 1},
          {.id = "icon", .depth = 2}});
    EXPECT_EQ(screen->getElementById("icon")->getDepth(), 2) << "the last child before those below others";
    EXPECT_FALSE(screen->getElementById("cart"));
    // The shop exists but is described without list settings, so a search for a List has to give
    // null.
    EXPECT_FALSE(screen->getElementById<List>("shop")) << "of another kind";
}

TEST_F(Elements, ClickWhenTheFingerIsLifted) {
    open({{.id = "panel",
           .position = {100, 100},
           .size = {100, 100},
           .touchable = true,
           .children = {{.id = "button", .size = {50, 50}, .touchable = true}}},
          {.id = "curtain", .position = {300, 0}, .size = {100, 300}, .touchable = true, .disabled = true}});
    // Each handler appends its id, so the text records the order of the clicks as well as their
    // number.
    std::string clicks;
    for (const std::string id : {"panel", "button", "curtain"}) {
        get(id).onClick = [&clicks, id](const std::shared_ptr<Touch>&) { clicks += id + " "; };
    }
    struct Case {
        const char* name;
        pelk::Vec2 place;
        const char* clicks;
        bool isTaken;
    };
    // The button stands in the panel's upper left corner and covers 100 to 150 in the window. A
    // left edge belongs to its element, while the right edge at 100 + 100 = 200 no longer does.
    const Case cases[] = {
        {"the button and the panel around it", {110, 110}, "button panel ", true},
        {"the panel alone", {180, 180}, "panel ", true},
        {"its upper left corner", {100, 101}, "button panel ", true},
        {"just beyond its right edge", {200, 150}, "", false},
        {"a curtain keeps touches away", {350, 150}, "", true},
    };
    for (const Case& c : cases) {
        clicks.clear();
        down(c.place.x, c.place.y);
        // This has to be read before lift(), whose own touch overwrites wasTaken.
        EXPECT_EQ(wasTaken, c.isTaken) << c.name;
        EXPECT_EQ(clicks, "") << c.name;
        lift();
        EXPECT_EQ(clicks, c.clicks) << c.name;
    }
}

TEST_F(Elements, MayCloseTheScreenThatTheyStandOn) {
    open({{.id = "button", .size = {50, 50}, .touchable = true}});
    get("button").onClick = [this](const std::shared_ptr<Touch>&) {
        // The handler drops the fixture's pointer while the screen is still passing the touch on,
        // so whatever the dispatch needs must stay alive until it returns.
        screen->hide();
        screen = nullptr;
    };
    tap(10, 10);
    EXPECT_FALSE(screen);
    tap(10, 10);
    EXPECT_FALSE(wasTaken);
}

TEST_F(Elements, KeepTheGlobalIdOfANewerScreen) {
    const UIDescription target{.globalId = "market"};
    const auto oldScreen = UIFactory(layer).createUI(target), newScreen = UIFactory(layer).createUI(target);
    oldScreen->show();
    newScreen->show();
    // By now the entry belongs to the newer screen, so hiding the older one must not remove it.
    oldScreen->hide();
    EXPECT_EQ(elementRegistry().find("market"), newScreen);
    newScreen->hide();
    EXPECT_FALSE(elementRegistry().find("market"));
}

TEST_F(Elements, FindTheirGlobalIdAgainOnceAnotherHasTakenAndLeftIt) {
    const auto first = UIFactory(layer).createUI({.globalId = "bikers"});
    const auto second = UIFactory(layer).createUI({.globalId = "disco"});
    // Cards that a list fills anew in another order.
    first->show();
    first->setGlobalId("disco");
    // Showing the second takes "disco" from the first, and the renaming then gives it up. The
    // first still bears that id, so the registry has to return to it instead of losing the entry.
    second->show();
    second->setGlobalId("bikers");
    EXPECT_EQ(elementRegistry().find("disco"), first);
    EXPECT_EQ(elementRegistry().find("bikers"), second);
}

TEST_F(Elements, AreMadeOneByOne) {
    writePicture("red.png", {{redPixel}});
    writePicture("blue.png", {{bluePixel}});
    const UIFactory factory(layer);
    // An unknown kind gives null. Capitals do no harm to a known one, as IMAGE shows below.
    EXPECT_FALSE(factory.createUIById("button"));
    EXPECT_TRUE(std::dynamic_pointer_cast<Scroll>(factory.createUIById("Scroll")));
    // Made from its kind alone, without a description, so showing and hiding have to cope with
    // nothing being set.
    const auto nothing = factory.createUIById("rig");
    nothing->show();
    nothing->hide();

    open({{.id = "panel", .position = {100, 100}, .size = {200, 100}}});
    UIElement& panel = get("panel");
    const auto picture = std::dynamic_pointer_cast<Image>(factory.createUIById("IMAGE"));
    ASSERT_TRUE(picture);
    picture->setSize({50, 50});
    picture->setPosition({right, top});
    picture->setTexture("red.png");
    panel.addElement(picture);
    // The panel ends at 100 + 200 = 300, so the picture covers 250 to 300 across and 100 to 150
    // down. The pixel is its middle.
    expectPixels(draw(), {{"at the right of its panel", 275, 125, redPixel}});

    panel.setSize({100, 100});
    expectPixels(draw(), {{"a panel leaves its children where they are", 275, 125, redPixel}});
    // The panel now ends at 200, which puts the picture at 150 to 200 once it is placed anew.
    picture->refresh();
    expectPixels(draw(), {{"until they look for their place", 175, 125, redPixel}});

    picture->setMultitexture({std::string("blue.png"), std::string("red.png")});
    expectPixels(draw(), {{"the first of several", 175, 125, bluePixel}});
    picture->setImage(pelk::Image{1, 1, {0, 255, 0, 255}});
    EXPECT_EQ(picture->getTexture(), "");
    expectPixels(draw(), {{"pixels without a name", 175, 125, greenPixel}});
    picture->setImage(std::nullopt);
    expectPixels(draw(), {{"none", 175, 125, blackPixel}});
}

TEST_F(Elements, DrawWhatTheyAreGiven) {
    open({{.id = "panel",
           .position = {100, 100},
           .size = {100, 100},
           .depth = 5,
           .debug = true,
           .children = {{.id = "icon", .position = {50, 0}, .size = {20, 20}}}}});
    const auto square = [](pelk::Color color) {
        return std::make_shared<pelk::Prop>(std::make_shared<pelk::CallbackDeck>(
            pelk::Rect{0, 0, 20, 20},
            [=](pelk::Painter& painter) { painter.fillRect({0, 0, 20, 20}, color); }));
    };
    get("panel").addProp(square({1, 1, 1, 1}));
    get("icon").addProp(square({0, 0, 1, 1}));
    get("panel").addProp(nullptr);
    EXPECT_EQ(get("panel").getPropCount(), 1u);
    // Props have to outlast hiding and showing, since the pixels below depend on them.
    screen->hide();
    screen->show();
    get("panel").setColor({0, 1, 0, 1});
    // A prop starts at the lower left corner of its element. For the panel that is pixel 100, 200,
    // so its square covers 100 to 120 across and 180 to 200 down. If the child took over the
    // panel's green, its blue would turn black.
    expectPixels(draw(), {{"its own colour", 110, 190, greenPixel},
                          {"its child's", 160, 110, bluePixel},
                          {"nothing between them", 130, 150, blackPixel}});
    const pelk::Image picture = draw();
    // Goes diagonally through three pixels, so it crosses upright and level lines alike and allows
    // for an outline that is one pixel off. The index points at the red byte: four bytes a pixel,
    // 400 pixels a row.
    const auto isRedNear = [&](int x, int y) {
        for (int i = -1; i <= 1; ++i) {
            if (picture.pixels[static_cast<std::size_t>(4 * (400 * (y + i) + x + i))] > 100) return true;
        }
        return false;
    };
    EXPECT_TRUE(isRedNear(100, 150) && isRedNear(200, 150) && isRedNear(150, 200)) << "the outline";

    get("panel").fade({0, 0, 0, 1}, 0.5);
    // 40 frames at 60 a second take 0.67 s, which is past the end of the fade. Unlike setColor,
    // the fade reaches the child as well.
    runFrames(40);
    expectPixels(draw(), {{"faded", 110, 190, blackPixel}, {"with its child", 160, 110, blackPixel}});
    screen->hide();
    EXPECT_TRUE(layer->getProps().empty());
}

TEST_F(Elements, LeaveListsInSeveralWays) {
    const UIDescription box{.size = {50, 50}};
    const auto openList = [&]() -> List& {
        open({{.id = "list", .size = {300, 50}, .list = ListSettings{}, .children = {box, box, box}}});
        return get<List>("list");
    };
    List& list = openList();
    const auto kept = list.getElements()[1];
    EXPECT_EQ(list.getElementPosition(*kept), 1u);
    // The boxes go at once, but the size stays 3 * 50 = 150 until addElement lays out the list
    // again with a single box.
    list.removeAll(List::Layout::withNextChild);
    EXPECT_FALSE(kept->isShowing());
    EXPECT_EQ(list.getContentSize(), 150) << "not yet laid out";
    EXPECT_FALSE(list.getElementPosition(*kept));
    list.addElement(kept);
    EXPECT_EQ(list.getContentSize(), 50);

    // Unlike removeAll above and clear below, this empties the list but leaves its element
    // showing.
    list.clearAllElements();
    EXPECT_TRUE(kept->isShowing());
    EXPECT_EQ(list.getElementsCount(), 0u);
    EXPECT_EQ(list.getContentSize(), 0);

    List& other = openList();
    const auto free = other.getElements()[2];
    other.clear();
    EXPECT_FALSE(free->isShowing());
    EXPECT_FALSE(free->getParent());
    // The third box stood at -200 + 2 * 50 = -100 and 150 - 50 = 100, and has to keep that place
    // without a parent.
    EXPECT_EQ(free->getWorldPosition(), (pelk::Vec2{-100, 100})) << "in the window, where it was in the list";
}

TEST_F(Elements, LineUpInLists) {
    struct Case {
        const char* name;
        ListSettings settings;
        pelk::Vec2 first, last;  // lower left corners in the list
    };
    // The children are 100 and 50 wide and both 50 high, so a row is 150 long and a column 100. At
    // the right the row starts at 300 - 150 = 150, and in the middle the column ends (200 - 100) /
    // 2 = 50 above the list's lower edge. A negative space counts as none.
    const Case cases[] = {
        {"a row", {.spaceBetweenItems = 10}, {0, 150}, {110, 150}},
        {"never one over the other", {.spaceBetweenItems = -10}, {0, 150}, {100, 150}},
        {"at the right", {.alignment = right}, {150, 150}, {250, 150}},
        {"around the left edge", {.alignment = center}, {-25, 150}, {75, 150}},
        {"a column", {.orientation = Orientation::vertical}, {0, 150}, {0, 100}},
        {"at the bottom", {.orientation = Orientation::vertical, .alignment = bottom}, {0, 50}, {0, 0}},
        {"in the middle", {.orientation = Orientation::vertical, .alignment = center}, {0, 100}, {0, 50}},
    };
    for (const Case& c : cases) {
        open({{.id = "list",
               .size = {300, 200},
               .list = c.settings,
               .children = {{.size = {100, 50}}, {.size = {50, 50}, .depth = -5}}}});
        List& list = get<List>("list");
        const pelk::Vec2 origin = list.getWorldPosition();
        EXPECT_EQ(list.getElements().front()->getWorldPosition() - origin, c.first) << c.name;
        EXPECT_EQ(list.getElements().back()->getWorldPosition() - origin, c.last) << c.name;
        // The last child's own depth of -5 must not matter, as the order in the list decides.
        EXPECT_GT(list.getElements().back()->getDepth(), list.getElements().front()->getDepth()) << c.name;
    }
}

}  // namespace
}  // namespace quarlo
