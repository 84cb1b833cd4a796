#include "quarlo/ui/elements/UIElement.h"

#include "quarlo/ui/UITest.h"
#include "quarlo/ui/elements/List.h"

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
    EXPECT_EQ(get("box").getWorldPosition(), (pelk::Vec2{180, 130})) << "still at the right";
}

TEST_F(Elements, AddUpTheDepthsOfTheirParents) {
    open({{.id = "panel",
           .depth = 100,
           .children = {{.id = "button", .depth = 5, .children = {{.id = "icon", .depth = 1}}}}}});
    EXPECT_EQ(get("icon").getDepth(), 106);
    get("panel").setDepth(10);
    EXPECT_EQ(get("icon").getDepth(), 16);
}

TEST_F(Elements, AreFoundByTheirIds) {
    open({{.id = "shop", .children = {{.id = "icon"}}},
          {.id = "icon", .depth = 1},
          {.id = "icon", .depth = 2}});
    EXPECT_EQ(screen->getElementById("icon")->getDepth(), 2) << "the last child before those below others";
    EXPECT_FALSE(screen->getElementById("cart"));
    EXPECT_FALSE(screen->getElementById<List>("shop")) << "of another kind";
}

TEST_F(Elements, ClickWhenTheFingerIsLifted) {
    open({{.id = "panel",
           .position = {100, 100},
           .size = {100, 100},
           .touchable = true,
           .children = {{.id = "button", .size = {50, 50}, .touchable = true}}},
          {.id = "curtain", .position = {300, 0}, .size = {100, 300}, .touchable = true, .disabled = true}});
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
        EXPECT_EQ(wasTaken, c.isTaken) << c.name;
        EXPECT_EQ(clicks, "") << c.name;
        lift();
        EXPECT_EQ(clicks, c.clicks) << c.name;
    }
}

TEST_F(Elements, MayCloseTheScreenThatTheyStandOn) {
    open({{.id = "button", .size = {50, 50}, .touchable = true}});
    get("button").onClick = [this](const std::shared_ptr<Touch>&) {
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
    second->show();
    second->setGlobalId("bikers");
    EXPECT_EQ(elementRegistry().find("disco"), first);
    EXPECT_EQ(elementRegistry().find("bikers"), second);
}

TEST_F(Elements, LineUpInLists) {
    struct Case {
        const char* name;
        ListSettings settings;
        pelk::Vec2 first, last;  // lower left corners in the list
    };
    const Case cases[] = {
        {"a row", {.spaceBetweenItems = 10}, {0, 150}, {110, 150}},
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
        EXPECT_GT(list.getElements().back()->getDepth(), list.getElements().front()->getDepth()) << c.name;
    }
}

}  // namespace
}  // namespace quarlo
