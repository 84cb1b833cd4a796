/*
 * Checks how a scroll follows a finger, glides, returns into its range, passes taps to its
 * children, reorders them and fills itself from an adapter. The first test drives the bare motion
 * with numbers; the others send touches through a whole screen, let frames pass and then read the
 * position, the order of the children and what the boxes heard. A touch first belongs to the
 * scroll, which decides whether it becomes a scroll, a move of a child or a tap. The row begins at
 * x 50, so a finger at x is over the content at x - 50 + position.
 */
#include "quarlo/ui/elements/Scroll.h"

#include "quarlo/ui/UITest.h"
#include "quarlo/ui/elements/ListDataAdapter.h"
#include "quarlo/ui/elements/Rig.h"

namespace quarlo {
namespace {

TEST(ScrollMotion, TakesOverAFifthOfTheFingersSpeedAndComesBackIntoItsRange) {
    using enum ScrollMotion::Rest;
    constexpr double frame = 1.0 / 60;
    struct Case {
        const char* name;
        ScrollMotion::Rest rest;
        double end, from, step;
        double letGoAt, home;
    };
    const Case cases[] = {
        {"a flick glides a little", atBeginning, 1000, 300, 30, 450, 484.6},
        {"a slow push stops at once", atBeginning, 1000, 100, 0.2, 101, 101},
        {"beyond the end it follows reluctantly", atBeginning, 1000, 1010, 10, 1030, 1000},
        {"and beyond the beginning", atBeginning, 1000, -10, -10, -30, 0},
        {"a short row goes to its beginning", atBeginning, -200, 1, 10, 21, 0},
        {"a short column, too", atEnd, -200, 1, 10, 21, 0},
    };
    for (const Case& c : cases) {
        ScrollMotion motion(c.rest);
        motion.setEnd(c.end);
        motion.jumpTo(c.from);
        // Within the range the finger is followed fully: 300 + 5 * 30 = 450. Beyond it 0.4 of the
        // way counts: 1010 + 5 * 10 * 0.4 = 1030.
        for (int i = 0; i < 5; ++i) motion.drag(c.step, frame);
        EXPECT_NEAR(motion.getPosition(), c.letGoAt, 0.01) << c.name;
        motion.letGo();
        // The limit of 600 keeps a motion that never comes to rest from hanging the test; it then
        // fails the check for fewer than 300.
        int frames = 0;
        while (motion.glide(frame) && frames < 600) ++frames;
        EXPECT_NEAR(motion.getPosition(), c.home, 0.1) << c.name;
        EXPECT_LT(frames, 300) << c.name;
        EXPECT_TRUE(motion.isAtRest()) << c.name;
    }

    ScrollMotion halted(atBeginning);
    halted.setEnd(1000);
    // A step of 30 in a sixtieth of a second is a speed of 1800, of which a fifth, 360, is taken
    // over. The frame of 0.7 seconds would carry that 252 further, but the expected 36 is what it
    // covers in 0.1 seconds.
    for (int i = 0; i < 5; ++i) halted.drag(30, frame);
    halted.letGo();
    while (halted.glide(0.7)) {
    }
    EXPECT_NEAR(halted.getPosition(), 150 + 36, 0.1) << "no leap when the phone halts";
}

/// Tells what it hears, and whether it might be paid for.
class Box : public UIElement {
public:
    Box(const std::string& id, bool isLocked, std::string& taps)
        : UIElement({.id = id, .size = {100, 100}, .reorderLock = isLocked}), _taps(taps) {}
    bool handleTouch(const std::shared_ptr<Touch>& touch) override {
        // Whatever is not a lift leaves a "?", so an expected "b$" also proves that the box heard
        // of no down, move or cancel.
        _taps += touch->getType() == Touch::Type::up ? getId() : "?";
        // The "$" stands for a touch that may still click, which is what a purchase would ask for.
        if (touch->canClick) _taps += "$";
        return true;
    }

private:
    std::string& _taps;
};

/// A row of boxes, 100 wide, in a scroll of 300 that begins at (50, 100).
class Scrolls : public UITest {
protected:
    // Every letter becomes a box with that id, and "X" is one that is locked in its place. At rest
    // the boxes begin at x 50, 150, 250 and so on.
    void openRow(const std::string& ids, ScrollSettings settings = {}) {
        open({{.id = "row", .position = {50, 100}, .size = {300, 100}, .scroll = std::move(settings)}});
        for (const char id : ids)
            row().addElement(std::make_shared<Box>(std::string(1, id), id == 'X', taps));
    }
    // Looked up anew at each call, because a test may open several rows one after the other.
    Scroll& row() { return get<Scroll>("row"); }
    double position() { return row().getScrollPosition(); }
    [[nodiscard]] std::string order() {
        std::string ids;
        for (const auto& box : row().getElements()) ids += box->getId();
        return ids;
    }

    std::string taps;
};

TEST_F(Scrolls, FollowTheFingerAndComeBackFromBeyondTheirEnds) {
    openRow("abcde");
    down(300, 150);
    // 19 is not yet a scroll. Once it is one, at 30, the 19 are not lost.
    moveTo(281, 150, 1);
    EXPECT_EQ(position(), 0) << "it may still be a tap";
    moveTo(270, 150, 1);
    EXPECT_EQ(position(), 30) << "the whole way at once";
    moveTo(180, 150, 3);
    EXPECT_NEAR(position(), 120, 0.01);
    // The finger rests before it lifts, which takes the speed away, so nothing glides on.
    runFrames(10);
    lift();
    runFrames(30);
    EXPECT_NEAR(position(), 120, 0.01) << "the finger had stopped";

    down(100, 150);
    // The way of 200 first uses up the 120 to the beginning. Of the other 80 about 0.4 counts,
    // which leads to about -32.
    moveTo(300, 150, 20);
    EXPECT_LT(position(), -20);
    EXPECT_GT(position(), -50) << "reluctantly";
    lift();
    runFrames(300);
    EXPECT_EQ(position(), 0);

    down(100, 150);
    moveTo(300, 150, 20);
    // The row is hidden while it is pulled beyond its beginning, and the lift comes while it is
    // away. Shown again, it must still find its way back. The layer is fetched first because show
    // needs it.
    const auto layer = row().getLayer();
    row().hide();
    lift();
    row().show(layer);
    runFrames(300);
    EXPECT_EQ(position(), 0) << "also when something has covered them meanwhile";
}

TEST_F(Scrolls, FollowAFingerThatIsFasterThanTheFrames) {
    struct Case {
        const char* name;
        int restingFrames;
        pelk::Vec2 from, to;
        double way;
        const char *draggedOut, *reordered;
    };
    // The row covers y from 100 to 200. A child pulled down to 250 is therefore out, and one at
    // 195 is not. The case that rests for 20 frames holds its child longer than the 0.05 seconds
    // after which it can be moved; from 100 to 310 it passes two neighbours and comes third.
    const Case cases[] = {
        {"a swipe", 0, {300, 150}, {150, 150}, 150, "", ""},
        {"a slanted one", 0, {300, 190}, {150, 120}, 150, "", ""},
        {"a child is dragged out", 0, {200, 150}, {200, 250}, 0, "b", ""},
        {"a child is moved to another place", 20, {100, 150}, {310, 150}, 0, "", "bcadefghij"},
        {"a child is pulled, but not out", 0, {100, 130}, {100, 195}, 0, "", ""},
        {"a tap", 0, {100, 150}, {101, 150}, 0, "", ""},
    };
    for (const Case& c : cases) {
        openRow("abcdefghij", {.reorderable = true, .reorderEnableTime = 0.05});
        std::string draggedOut, reordered;
        row().onStartDraggingOut = [&](const std::shared_ptr<Touch>&, const Scroll::Child& child) {
            draggedOut += child->getId();
        };
        row().onReorderDone = [&](const auto&) { reordered = order(); };
        const auto touch = [this](Touch::Type phase, pelk::Vec2 place) {
            framework.touchInputService.onTouch({.phase = phase, .position = place});
        };
        touch(Touch::Type::down, c.from);
        touch(Touch::Type::move, c.from);
        runFrames(c.restingFrames);
        // No frame passes between these events, and the second half of the way comes with the lift
        // itself. A scroll that looked at the finger once a frame, or at moves alone, would miss
        // it.
        touch(Touch::Type::move, (c.from + c.to) * 0.5);
        touch(Touch::Type::up, c.to);
        // One long frame. A swipe may already glide in it, so the position is at least the way of
        // the finger, not exactly that.
        stage.platform.step(0.06);
        const double letGoAt = position();
        EXPECT_GE(letGoAt, c.way) << c.name;
        EXPECT_EQ(draggedOut, c.draggedOut) << c.name;
        EXPECT_EQ(reordered, c.reordered) << c.name;
        runFrames(30);
        EXPECT_EQ(position() > letGoAt, c.way > 0) << c.name << ": only swipes glide on";
    }
    // The taps are not cleared between the cases: over all six there is one lift that pays nothing
    // and then the real tap.
    EXPECT_EQ(taps, "aa$") << "only the last one may cost something";
}

TEST_F(Scrolls, StandAfterAnotherScreenAsBefore) {
    open({{.id = "row",
           .position = {50, 100},
           .size = {100, 150},
           .scroll = ScrollSettings{.orientation = Orientation::vertical}}});
    row().addElement(std::make_shared<Box>("a", false, taps));
    const double rest = position();
    EXPECT_LT(rest, 0) << "a short column stands at the bottom";
    // Takes the row away and puts it back on the same layer, as another screen on top would do.
    const auto cover = [this] {
        const auto layer = row().getLayer();
        row().hide();
        row().show(layer);
        runFrames(60);
    };
    cover();
    EXPECT_EQ(position(), rest);

    openRow("abcX", {.reorderable = true});
    std::string reported;
    row().onReorderDone = [&](const std::vector<Scroll::Child>&) { reported = order(); };
    down(100, 150);
    moveTo(105, 150, 1);
    runFrames(10);
    moveTo(230, 150, 10);
    // The finger is never lifted here, so hiding the row has to finish the move, report it and let
    // the child settle at its place.
    cover();
    EXPECT_EQ(reported, "bacX") << "what the finger held has its new place";
    EXPECT_EQ(row().getElements()[1]->getPosition().x, 100);
}

TEST_F(Scrolls, TellTheirChildrenOfLiftsAlone) {
    struct Case {
        const char* name;
        pelk::Vec2 from, to;
        const char* heard;
    };
    // In the third case the row scrolls by 55. The finger at 165 is then over 165 - 50 + 55 = 170,
    // which is still the second box.
    const Case cases[] = {
        {"on the second box", {200, 150}, {200, 150}, "b$"},
        {"a finger that slips a little", {200, 150}, {215, 160}, "b$"},
        {"after a short scroll it still taps, but pays nothing", {220, 150}, {165, 150}, "b"},
        {"a drag is no tap", {200, 150}, {120, 150}, ""},
        {"beside the scroll", {200, 250}, {200, 250}, ""},
    };
    for (const Case& c : cases) {
        openRow("abcdef");
        taps.clear();
        down(c.from.x, c.from.y);
        runFrames(20);
        moveTo(c.to.x, c.to.y);
        lift();
        EXPECT_EQ(taps, c.heard) << c.name;
    }

    openRow("abcdef");
    taps.clear();
    down(100, 150);
    // The box that was touched is gone before the lift. The one now in its place hears of it, but
    // the touch has lost its right to click.
    row().removeAll();
    row().addElement(std::make_shared<Box>("z", false, taps));
    lift();
    EXPECT_EQ(taps, "z") << "another box has come under the finger, which pays nothing";

    openRow("abcdef");
    // Without scrolling, the box under the lift is told even after a way of 100: "a", though the
    // finger went down on "b".
    row().setScrollable(false);
    taps.clear();
    down(200, 150);
    moveTo(100, 150, 5);
    lift();
    EXPECT_EQ(position(), 0);
    EXPECT_EQ(taps, "a") << "wherever the finger is lifted";
}

TEST_F(Scrolls, StopUnderAFingerWhichThenPaysNothing) {
    openRow("abcdefghij");
    down(300, 150);
    moveTo(100, 150, 5);
    // The row is let go at about 200 and glides on. The tap at 200 stops it there, over the
    // content at 350 or a little more, which is "d".
    lift();
    runFrames(3);
    const double caughtAt = position();
    taps.clear();
    tap(200, 150);
    runFrames(10);
    EXPECT_NEAR(position(), caughtAt, 10);
    EXPECT_EQ(taps, "d");
}

TEST_F(Scrolls, SellWhileTheyCreepBackFromBeyondTheirEnds) {
    openRow("abcdefghij");
    down(100, 150);
    // Pulled 200 beyond the beginning, the row gives way by about 80, so the finger at 200 is over
    // the content at about 70, the box "a".
    moveTo(300, 150, 5);
    lift();
    runFrames(3);
    taps.clear();
    tap(200, 150);
    EXPECT_EQ(taps, "a") << "it still moves";
    // The row has not quite arrived, but it is slow enough for a tap to count in full. From -50
    // upwards the box under the finger is "b".
    runFrames(40);
    EXPECT_LT(position(), 0);
    taps.clear();
    tap(200, 150);
    EXPECT_EQ(taps, "b$");
}

TEST_F(Scrolls, ShowTheEndOfAColumnThatIsFilledWhileItShows) {
    open({{.id = "row",
           .position = {50, 100},
           .size = {100, 150},
           .scroll = ScrollSettings{.orientation = Orientation::vertical}}});
    row().addElement(std::make_shared<Box>("a", false, taps));
    // The box comes after the row was shown and is shorter than it, and still has to stand at the
    // end of the column.
    EXPECT_EQ(row().getElements()[0]->getWorldPosition().y, row().getWorldPosition().y);
}

TEST_F(Scrolls, LetAHeldChildBeMovedToAnotherPlace) {
    openRow("abcX", {.reorderable = true, .reorderEnableTime = 0.3});
    std::string reported;
    row().onReorderDone = [&](const std::vector<Scroll::Child>&) { reported = order(); };

    down(100, 150);
    moveTo(105, 150, 1);
    // At 60 frames a second this is about 0.33 seconds, just over the 0.3 after which a child can
    // be moved.
    runFrames(20);
    moveTo(230, 150, 10);
    EXPECT_EQ(order(), "bacX");
    // The child goes with the finger from where it was held, from 105 to 230, and so 125 from its
    // old place at 0.
    EXPECT_NEAR(row().getElements()[1]->getPosition().x, 125, 1) << "under the finger";
    runFrames(15);
    EXPECT_EQ(row().getElements()[0]->getPosition().x, 0) << "its neighbour has made room";
    lift();
    runFrames(15);
    EXPECT_EQ(reported, "bacX");
    EXPECT_EQ(row().getElements()[1]->getPosition().x, 100);

    // This takes hold of "c", the third, and pulls it over "X". The end of the move is reported
    // even though the order is the same as before.
    down(300, 150);
    moveTo(305, 150, 1);
    runFrames(20);
    reported.clear();
    moveTo(390, 150, 10);
    // The row is 400 long and could scroll by 100, but a finger that holds a child does not scroll
    // it.
    EXPECT_EQ(position(), 0);
    lift();
    runFrames(2);
    EXPECT_EQ(reported, "bacX") << "the last one is locked";
}

TEST_F(Scrolls, LetAChildBeDraggedOut) {
    openRow("abcde");
    std::string draggedOut;
    row().onStartDraggingOut = [&](const std::shared_ptr<Touch>&, const Scroll::Child& child) {
        draggedOut += child->getId();
    };
    down(200, 150);
    moveTo(200, 250, 20);
    // Once the child is out, a way to the side neither scrolls the row nor reports the child a
    // second time.
    moveTo(100, 280, 20);
    lift();
    EXPECT_EQ(draggedOut, "b");
    EXPECT_EQ(taps, "");
    EXPECT_EQ(position(), 0);
}

TEST_F(Scrolls, TakeAChildToAnotherPlaceThatWasNearlyDraggedOut) {
    openRow("abcde", {.reorderable = true, .reorderEnableTime = 0.3});
    // FAIL returns from the function around it, so this lambda must return nothing.
    row().onStartDraggingOut = [](const std::shared_ptr<Touch>&, const Scroll::Child&) { FAIL(); };
    down(100, 110);
    moveTo(100, 180, 5);  // before it is held for long
    moveTo(140, 180, 20);
    moveTo(140, 120, 10);
    moveTo(260, 120, 10);
    lift();
    EXPECT_EQ(order(), "bacde");
    EXPECT_EQ(position(), 0);
}

/// Rows of two heights, made of boxes.
class Messages : public ListDataAdapter {
public:
    // Has to agree with the heights that createElement gives, since the test works out the place
    // of a row from both.
    [[nodiscard]] double getElementLength(std::size_t index) const override {
        return index % 2 == 0 ? 20 : 40;
    }
    [[nodiscard]] std::string getElementKind(std::size_t index) const override {
        return index % 2 == 0 ? "short" : "long";
    }
    std::shared_ptr<UIElement> createElement(const std::string& kind) override {
        ++made;
        return UIFactory().createUI({.size = {300, kind == "short" ? 20.0 : 40.0}});
    }
    // A row that is used again gets the number of its new item, so the ids tell which items are in
    // view.
    void fillElement(UIElement& element, std::size_t index) override { element.setId(std::to_string(index)); }

    int made = 0;
};

TEST_F(Scrolls, MakeOnlyTheRowsInView) {
    const auto messages = std::make_shared<Messages>();
    messages->count = 1000;
    open({{.id = "row",
           .position = {50, 100},
           .size = {300, 100},
           .scroll = ScrollSettings{.orientation = Orientation::vertical, .adapter = messages}}});
    // The rows begin at 0, 20, 60 and 80. The fourth is cut off at 100, and the fifth would begin
    // at 120.
    EXPECT_EQ(order(), "0123");

    for (int flick = 0; flick < 20; ++flick) {
        down(200, 190);
        moveTo(200, 110, 3);
        lift();
        runFrames(30);
        // Whatever is in view is covered by rows without a gap.
        double end = position();
        for (const auto& element : row().getElements()) {
            const std::size_t index = std::stoul(element->getId());
            // Two rows together are 60 high. Row 3, for example, begins at 3 / 2 * 60 + 20 = 80,
            // as the division drops the rest.
            const double start = static_cast<double>(index / 2 * 60 + index % 2 * 20);
            EXPECT_TRUE(element->getTransformation().isShown());
            EXPECT_LE(start, end + 0.01);
            end = std::max(end, start + element->getSize().height);
        }
        EXPECT_GE(end, position() + 100);
    }
    EXPECT_GT(position(), 2000);
    // More than 60 rows have gone by at this point. They are made of a few elements, which are
    // filled again and again.
    EXPECT_LE(messages->made, 8);

    down(200, 190);
    moveTo(200, 150, 3);
    // The report arrives under a finger that is still down. The row jumps to its beginning, and
    // the finger then counts from there: 150 to 110 makes 40.
    messages->reportChange();
    EXPECT_EQ(position(), 0);
    moveTo(200, 110, 3);
    EXPECT_NEAR(position(), 40, 0.01) << "the finger goes on";
    lift();
    runFrames(30);

    messages->count = 2;
    messages->reportChange();
    EXPECT_EQ(order(), "01");
    EXPECT_EQ(position(), 0);
    // Hiding gives the rows back, and showing fetches them again from the adapter.
    screen->hide();
    EXPECT_EQ(order(), "");
    screen->show();
    EXPECT_EQ(order(), "01");
}

TEST_F(Scrolls, MakeRoomWhereItemsHaveGrown) {
    class Growing : public ListDataAdapter {
    public:
        std::shared_ptr<UIElement> createElement(const std::string&) override {
            return UIFactory().createUI({.size = {100, 100}});
        }
    };
    const auto growing = std::make_shared<Growing>();
    growing->count = 9, growing->width = 100;
    openRow("", {.adapter = growing});
    // Item 0 ends at 100 and is out of view, so the first element from here on is item 1.
    row().scrollToPosition(150);
    growing->width = 120;
    row().updateContent(UIElement::Placing::gliding);
    EXPECT_EQ(position(), 150) << "it stays where it was";
    const auto second = row().getFirstValidElement();
    // Item 1 now belongs at 120 but glides there from its old place, which is why it is checked
    // again some frames later.
    EXPECT_EQ(second->getPosition().x, 100);
    runFrames(15);
    EXPECT_EQ(second->getPosition().x, 120);

    // Nine items of 40 are 360 long, which leaves 360 - 300 = 60 as the last position. The row has
    // to come back from 150.
    growing->width = 40;
    row().updateContent();
    runFrames(300);
    EXPECT_NEAR(position(), 60, 0.5) << "nothing is left beyond the last one";
}

/// Keeps its cards itself, each with a name that it was given when it was made.
class Cards : public ListDataAdapter {
public:
    std::shared_ptr<UIElement> getElement(std::size_t index) override {
        // A free card is taken before a new one is made. The letter stays with the card, so the
        // order shows which cards are used again.
        return _shown[index] = getCachedItem(_free, [this] {
                   return UIFactory().createUI({.id = std::string(1, _nextName++), .size = getElementSize()});
               });
    }
    std::shared_ptr<UIElement> dismissElement(std::size_t index) override {
        // Empties the entry as well, so a card is not listed as shown while it waits among the
        // free ones.
        const auto card = std::exchange(_shown[index], nullptr);
        cacheItem(_free, card);
        return card;
    }
    void postInsertion(std::size_t index, std::size_t place, UIElement& card) override {
        // The number of the item, its place among the children, and the card: "3@2a" is item 3 at
        // place 2 on card "a".
        inserted += std::to_string(index) + "@" + std::to_string(place) + card.getId() + " ";
    }

    std::string inserted;

private:
    std::map<std::size_t, std::shared_ptr<UIElement>> _shown;
    Cache _free;
    char _nextName = 'a';
};

TEST_F(Scrolls, TakeElementsThatTheirAdapterKeepsItself) {
    openRow("");
    const auto cards = std::make_shared<Cards>();
    row().setAdapter(std::make_shared<ListDataAdapter>());
    row().refreshItems();
    EXPECT_EQ(row().getFirstValidElement(), nullptr) << "an adapter has no items of its own";

    cards->count = 9, cards->width = 130, cards->height = 100;
    row().setAdapter(cards);
    EXPECT_EQ(order(), "") << "until it reports them";
    cards->reportChange();
    EXPECT_EQ(order(), "abc");
    EXPECT_EQ(std::exchange(cards->inserted, ""), "0@0a 1@1b 2@2c ");

    // Cards are 130 wide, so the first ends at 130 and goes out of view. It is used again for item
    // 3, which begins at 3 * 130 = 390.
    row().scrollToPosition(140);
    EXPECT_EQ(order(), "bca") << "the first card stands for the fourth item";
    EXPECT_EQ(row().getLastValidElement()->getPosition().x, 390);
    EXPECT_EQ(cards->inserted, "3@2a ");
    // The target lies far beyond the end at 9 * 130 - 300 = 870. After 15 frames, about half of
    // the 0.5 seconds, the row is still on its way.
    row().scrollToPosition(5000, 0.5);
    runFrames(15);
    EXPECT_GT(position(), 140);
    EXPECT_LT(position(), 870);
    runFrames(30);
    EXPECT_EQ(position(), 870) << "not beyond the end";
}

TEST_F(Scrolls, LetItemsBeMovedWhichTheirAdapterThenReports) {
    openRow("", {.reorderable = true});
    const auto cards = std::make_shared<Cards>();
    cards->count = 3, cards->width = cards->height = 100;
    row().setAdapter(cards);
    row().refreshItems();
    const auto badge = std::make_shared<Box>("!", false, taps);
    // The badge is a child of the row but no item: it does not count as the last valid element, is
    // not in the reported order and outlives a change of the items.
    badge->ignoredByAdapter = true;
    badge->setPosition({20, 30});
    row().addElement(badge);
    EXPECT_EQ(order(), "abc!");
    EXPECT_EQ(row().getLastValidElement()->getId(), "c");

    std::string reported;
    row().onReorderDone = [&](const std::vector<Scroll::Child>& children) {
        for (const auto& child : children) reported += child->getId();
    };
    down(100, 150);
    moveTo(105, 150, 1);
    runFrames(10);
    moveTo(230, 150, 10);
    // The moved child is still the first valid element: the children keep the order of the items,
    // and what changes is where they stand.
    EXPECT_NEAR(row().getFirstValidElement()->getPosition().x, 125, 1) << "under the finger";
    runFrames(15);
    EXPECT_EQ(row().getElements()[1]->getPosition().x, 0) << "its neighbour has made room";
    lift();
    runFrames(15);
    EXPECT_EQ(reported, "bac");
    // A move does not touch the adapter's data. Until the adapter reports another order, the
    // children go back to the places of the old one.
    EXPECT_EQ(row().getFirstValidElement()->getPosition().x, 0) << "the adapter has the old order still";

    cards->count = 1;
    cards->reportChange();
    EXPECT_EQ(row().getElementsCount(), 2u) << "the badge stays";
    EXPECT_EQ(badge->getPosition(), (pelk::Vec2{20, -30}));
}

}  // namespace
}  // namespace quarlo
