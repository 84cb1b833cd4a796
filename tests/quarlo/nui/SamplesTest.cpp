/*
 * Opens the sample screens one by one and checks how they answer to touches. A test calls
 * openSample first, which looks a sample up by name and puts its panel on a fresh root; the
 * helpers then find panels by id, tap their middles and read their debug texts. Expected values
 * are read back from the panels rather than from the samples' own state. The two tests about the
 * menu go another way: they build the menu itself and count the props on its layer to see whether
 * a sample has come or gone.
 */
#include "quarlo/nui/samples/samples.h"

#include "quarlo/nui/NuiTest.h"
#include "quarlo/nui/samples/Test.h"

#include "quarlo/nui/samples/parts.h"
#include "quarlo/system/RenderService.h"

#include <cmath>

namespace quarlo::nui {
namespace {

/// A sample on a root of its own, as in the menu.
class Samples : public NuiTest {
protected:
    // An unknown name adds nothing, so the check after the loop fails and names it. ASSERT_FALSE
    // returns from this helper only; the calling test runs on, and its lookups by id then have no
    // sample to find.
    void openSample(const std::string& name) {
        for (const samples::Sample& sample : samples::inMenuOrder()) {
            if (sample.name == name) open({}).add(sample.build());
        }
        ASSERT_FALSE(root->getChildren().empty()) << "no sample " << name;
    }
    void tapOn(const std::string& id) { tap(middleOf(id)); }
    // Maps the origin of the panel's own space to the world, so the place is right however deep
    // the panel is nested and however its parents are moved or scaled.
    pelk::Vec2 middleOf(const std::string& id) { return get(id).getNode().modelToWorld({}); }
    const std::string& textOf(const std::string& id) { return get(id).getDebug()->getText(); }
};

TEST_F(Samples, OpenOneAfterTheOtherWhereverAFingerGoes) {
    nui::Test menu(layer);
    // One Touch object serves all events and is updated in place, so the menu sees a single finger
    // going through down, move and up.
    const auto finger = std::make_shared<Touch>(0, pelk::Vec2{});
    const auto touch = [&](Touch::Type phase, pelk::Vec2 place) {
        finger->update({.phase = phase, .finger = 0, .position = place});
        menu.getRoot().handleTouch(finger);
        stage.platform.step(1.0 / 60);
    };
    // Counted before a sample is opened. Going back has to bring the layer to exactly this number,
    // or props of the closed sample are left behind.
    const std::size_t shown = layer->getProps().size();
    for (const samples::Sample& sample : samples::inMenuOrder()) {
        SCOPED_TRACE(sample.name);
        menu.open(sample);
        // The grid has 13 rows and 11 columns, 143 gestures for each sample. What they hit doesn't
        // matter; nothing may crash or outlive goBack.
        for (double y = 10; y < 800; y += 65) {
            for (double x = 5; x < 720; x += 65) {
                touch(Touch::Type::down, {x, y});
                touch(Touch::Type::move, {x + 30, y + 20});
                // The step of 65 makes x odd and even in turn. From x = 5 the finger returns to
                // where it went down, while from x = 70 it is lifted at 100, so both endings are
                // tried in each row.
                touch(Touch::Type::up, {x + (static_cast<int>(x) % 2 ? 0 : 30), y});
            }
        }
        menu.goBack();
        EXPECT_EQ(layer->getProps().size(), shown) << "something stayed on the screen";
    }
}

TEST_F(Samples, OneCallOpensTheMenuAboveEverything) {
    renderService().createWindow({800, 800});
    struct City : TouchReceiver {
        // Claims whatever reaches it, since the count is above zero after the increment. A touch
        // that got here ahead of the menu would therefore be counted and taken from it.
        bool handleTouch(const std::shared_ptr<Touch>&) override { return ++touches > 0; }
        int touches = 0;
    } city;
    // Registered before the menu opens, so the menu has to get in front of a receiver that is
    // already there.
    touchInputService().addTouchReceiver(city);
    test();
    const auto menu = renderService().getLayer("HUD");
    ASSERT_TRUE(menu);
    const std::size_t shown = menu->getProps().size();
    EXPECT_GT(shown, 24u);

    // The buttons stand around the middle, four in a row.
    for (const Touch::Type phase : {Touch::Type::down, Touch::Type::up}) {
        // In the window of 800 by 800 this is 55 units left of the middle and 13 off it in height,
        // which has to lie on a button. The step after each phase gives the menu a frame to act
        // in.
        touchInputService().onTouch({.phase = phase, .finger = 0, .position = {345, 387}});
        stage.platform.step(0.1);
    }
    EXPECT_NE(menu->getProps().size(), shown) << "a sample has opened";
    EXPECT_EQ(city.touches, 0);
    // The city is a local variable handed over by reference, so the service has to let go of it
    // before the test returns.
    touchInputService().clearTouchReceivers();
}

// The first number stays 3 above the one in brackets: one tap up gives 5 and 2, two taps down give
// 3 and 0. A change of the panel's own priority thus moves both by the same amount.
TEST_F(Samples, PrioritiesAreCountedWithTheParents) {
    openSample("priority");
    tapOn("+1 red");
    EXPECT_EQ(textOf("red"), "5( 2)");
    tapOn("-1 red");
    tapOn("-1 red");
    EXPECT_EQ(textOf("red"), "3( 0)");
}

TEST_F(Samples, TouchesAreToldByTheInnermostPanel) {
    openSample("touches");
    // The second place lies off the panels under test, so a touch that begins on one of them and
    // is lifted there ends as a cancel instead of a release.
    const pelk::Vec2 child = middleOf("child"), outside{0, -350};
    tap(child);
    EXPECT_EQ(textOf("child"), "release");
    EXPECT_EQ(textOf("parent"), "parent");
    touch(Touch::Type::down, child);
    touch(Touch::Type::up, outside);
    EXPECT_EQ(textOf("child"), "cancel");
    tap(child);
    tapOn("lock/unlock parent");
    tap(child);
    EXPECT_EQ(textOf("child"), "cancel") << "locked";
    // The same button locks and unlocks, so this second tap undoes the first and the child reports
    // a release again.
    tapOn("lock/unlock parent");
    tap(child);
    EXPECT_EQ(textOf("child"), "release");

    // This panel's label changes on a cancel alone: a full tap leaves it as it was, and only
    // lifting the finger outside writes a number.
    const pelk::Vec2 innermost = middleOf("only cancel");
    tap(innermost);
    EXPECT_EQ(textOf("only cancel"), "only cancel");
    touch(Touch::Type::down, innermost);
    touch(Touch::Type::up, outside);
    EXPECT_EQ(textOf("only cancel"), "0");
    // At 60 units from the innermost middle the tap leaves the label of "only up" alone; at 40
    // units it reaches that panel and the label becomes a number.
    tap(innermost + pelk::Vec2{0, 60});
    EXPECT_EQ(textOf("only up"), "only up") << "that one hears moves";
    tap(innermost + pelk::Vec2{0, 40});
    EXPECT_EQ(textOf("only up"), "1");
}

TEST_F(Samples, AHiddenParentTakesItsChildAlong) {
    openSample("visibility");
    // Pairs what the parent and the child show. The child starts hidden under a shown parent, and
    // toggling the parent twice must not reveal it. At the end the child is not showing although
    // its own button was not tapped again, so isShowing takes the parent into account.
    const auto state = [this] { return std::pair(get("parent").isShowing(), get("child").isShowing()); };
    EXPECT_EQ(state(), std::pair(true, false));
    tapOn("toggle parent");
    tapOn("toggle parent");
    EXPECT_EQ(state(), std::pair(true, false));
    tapOn("toggle child");
    EXPECT_EQ(state(), std::pair(true, true));
    tapOn("toggle parent");
    EXPECT_EQ(state(), std::pair(false, false));
}

TEST_F(Samples, ListsGrowAndShrinkFromNothing) {
    openSample("listdynamic");
    // Removing from an empty list is tried at both ends of the sequence and has to leave it at 0.
    // The first entry spells out std::pair because the element type is deduced from it; the bare
    // braces after it rely on that.
    for (const auto& [button, count] : {std::pair{"remove item", 0U},
                                        {"add item", 1U},
                                        {"add item", 2U},
                                        {"remove item", 1U},
                                        {"remove item", 0U},
                                        {"remove item", 0U}}) {
        tapOn(button);
        for (const char* id : samples::sixListIds) EXPECT_EQ(get(id).getChildren().size(), count) << id;
    }
}

TEST_F(Samples, AnItemMovesRoundItsList) {
    openSample("listmove");
    // Looks the item up anew on each call, since its index is what the buttons change. One step
    // back from 0 leads to 9, the last of ten places, and two steps forward lead over 0 to 1.
    const auto place = [this] { return get("brl").getIndex(*get("brl").find("x")); };
    EXPECT_EQ(place(), 0U);
    tapOn("-1");
    EXPECT_EQ(place(), 9U);
    tapOn("+1");
    tapOn("+1");
    EXPECT_EQ(place(), 1U);
}

TEST_F(Samples, ScrolledItemsGrowLighterFromBlack) {
    openSample("scrollerdynamic");
    // Each child of the two panels is a scroll whose first child is the list, eight lists in all.
    const auto lists = [this] {
        std::vector<Panel*> lists;
        for (const char* id : {"ui_1", "ui_2"}) {
            for (const auto& scroll : get(id).getChildren())
                lists.push_back(scroll->getChildren().front().get());
        }
        return lists;
    };
    ASSERT_EQ(lists().size(), 8U);
    // After the first removal the lists hold 0, 1, 2, 1, 0 and 1 items, and the tap below makes it
    // 2. Four items have been added by then, yet the reds must be 0 and 0.1, so the shade follows
    // the place in the list and not the number of additions.
    for (const char* button :
         {"remove item", "add item", "add item", "remove item", "remove item", "add item"}) {
        tapOn(button);
    }
    tapOn("add item");
    for (const Panel* list : lists()) {
        ASSERT_EQ(list->getChildren().size(), 2U);
        EXPECT_FLOAT_EQ(list->getChildren()[0]->getDebug()->getColor().r, 0);
        EXPECT_FLOAT_EQ(list->getChildren()[1]->getDebug()->getColor().r, 0.1f);
    }
}

TEST_F(Samples, ButtonsMoveEachScrollToItsEnds) {
    openSample("scrollermove");
    // Where the first and the last of twenty cells stand, from the middle of a view 800 units long.
    const auto cells = [this](const char* id) {
        const auto& items = get(id).find("content")->getChildren();
        const auto place = [&](const auto& item) {
            // The sample is drawn at half size, so dividing by 0.5 turns world distances back into
            // the view's own units. Rounding afterwards allows exact comparisons.
            return (item->getNode().modelToWorld({}) - get(id).getNode().modelToWorld({})).x / 0.5;
        };
        return std::pair(std::round(place(items.front())), std::round(place(items.back())));
    };
    // Lets 1.1 seconds pass in two steps, by which time the movement has to be over and the cells
    // at rest.
    const auto press = [this](const char* button) {
        tapOn(button);
        stage.platform.step(0.5);
        stage.platform.step(0.6);
    };
    press("move end");
    // The view reaches 400 units from its middle, so a cell 100 wide that touches the edge has its
    // middle at 350.
    EXPECT_EQ(cells("scroll_1").second, 350) << "the end doesn't leave the view's end";
    EXPECT_EQ(cells("scroll_2").first, 350) << "this one begins at the right";
    press("move mid");
    // With the strip in the middle, the first and the last cell stand equally far from it on
    // opposite sides.
    EXPECT_EQ(cells("scroll_1").first, -cells("scroll_1").second);
    press("move start");
    EXPECT_EQ(cells("scroll_1").first, -350);
}

TEST_F(Samples, AnAnchorPinsTheStrip) {
    openSample("scrolleranchor");
    // Returns the change and not the offset itself, so each drag is judged alone wherever the one
    // before left the strip. No time passes in between, so no glide gets into the result.
    const auto dragged = [this] {
        const pelk::Vec2 before = get<Scroll>("scroll").getOffset();
        touch(Touch::Type::down, {0, 0});
        touch(Touch::Type::move, {-30, 0});
        touch(Touch::Type::up, {-30, 0});
        return get<Scroll>("scroll").getOffset().x - before.x;
    };
    EXPECT_EQ(dragged(), -30);
    tapOn("toggle anchor");
    EXPECT_EQ(dragged(), 0);
    tapOn("toggle anchor");
    EXPECT_EQ(dragged(), -30);
}

}  // namespace
}  // namespace quarlo::nui
