#include "quarlo/ui/elements/Scroll.h"

#include "quarlo/ui/UITest.h"
#include "quarlo/ui/elements/ListDataAdapter.h"
#include "quarlo/ui/elements/Rig.h"

namespace quarlo {
namespace {

TEST(ScrollMotion, RestsWithinItsRangeAtAnyFrameRate) {
    struct Case {
        const char* name;
        double letGoAt, speed;  // units a second
        double least, most;     // where it rests
        double seconds;         // by when
    };
    const Case cases[] = {
        {"a throw glides on", 300, 1500, 790, 800, 2},
        {"a slow push hardly", 100, 60, 110, 120, 1},
        {"thrown beyond the end it comes back", 900, 2000, 1000, 1000, 1.2},
        {"and beyond the beginning", 50, -2000, 0, 0, 1.2},
        {"pulled beyond and let go", -80, 0, 0, 0, 0.8},
    };
    for (const Case& c : cases) {
        for (const double rate : {60, 30, 120}) {
            const double frame = 1 / rate, step = c.speed * frame;
            ScrollMotion motion;
            motion.setEnd(1000);
            motion.jumpTo(c.letGoAt - 5 * step);
            for (int i = 0; i < 5; ++i) motion.drag(step, frame);
            motion.letGo();

            double seconds = 0;
            while (motion.glide(frame) && seconds < 5) seconds += frame;
            EXPECT_GE(motion.getPosition(), c.least) << c.name << " at " << rate;
            EXPECT_LE(motion.getPosition(), c.most) << c.name << " at " << rate;
            EXPECT_LE(seconds, c.seconds) << c.name << " at " << rate;
        }
    }
}

/// Counts its taps.
class Box : public UIElement {
public:
    Box(const std::string& id, bool isLocked, std::string& taps)
        : UIElement({.id = id, .size = {100, 100}, .reorderLock = isLocked}), _taps(taps) {}
    bool handleTouch(const std::shared_ptr<Touch>& touch) override {
        if (touch->getType() == Touch::Type::up) _taps += getId();
        return true;
    }

private:
    std::string& _taps;
};

/// A row of boxes, 100 wide, in a scroll of 300 that begins at (50, 100).
class Scrolls : public UITest {
protected:
    void openRow(const std::string& ids, ScrollSettings settings = {}) {
        open({{.id = "row", .position = {50, 100}, .size = {300, 100}, .scroll = std::move(settings)}});
        for (const char id : ids)
            row().addElement(std::make_shared<Box>(std::string(1, id), id == 'X', taps));
    }
    Scroll& row() { return get<Scroll>("row"); }
    double position() { return row().getScrollPosition(); }
    [[nodiscard]] std::string order() {
        std::string ids;
        for (const auto& box : row().getElements()) ids += box->getId();
        return ids;
    }

    std::string taps;
};

TEST_F(Scrolls, FollowTheFingerWithoutAJumpAndGlideOn) {
    openRow("abcde");
    down(300, 150);
    double last = 0;
    for (int i = 1; i <= 30; ++i) {
        moveTo(300 - 4 * i, 150, 1);
        EXPECT_LE(position() - last, 10) << "in frame " << i;
        last = position();
    }
    EXPECT_NEAR(position(), 120, 1);
    lift();
    runFrames(120);
    EXPECT_GT(position(), 180);
    EXPECT_LE(position(), 200);
}

TEST_F(Scrolls, ComeBackFromBeyondTheirEnds) {
    openRow("abcde");
    down(100, 150);
    moveTo(300, 150, 12);
    EXPECT_LT(position(), -50);
    EXPECT_GT(position(), -150) << "reluctantly";
    runFrames(10);
    lift();
    runFrames(60);
    EXPECT_EQ(position(), 0);
}

TEST_F(Scrolls, LetTapsThrough) {
    struct Case {
        const char* name;
        pelk::Vec2 from, to;
        const char* taps;
    };
    const Case cases[] = {
        {"on the second box", {200, 150}, {200, 150}, "b"},
        {"a finger that slips a little", {200, 150}, {215, 160}, "b"},
        {"a drag is no tap", {200, 150}, {120, 150}, ""},
        {"beside the scroll", {200, 250}, {200, 250}, ""},
    };
    for (const Case& c : cases) {
        openRow("abc");
        taps.clear();
        down(c.from.x, c.from.y);
        moveTo(c.to.x, c.to.y);
        lift();
        EXPECT_EQ(taps, c.taps) << c.name;
    }
}

TEST_F(Scrolls, PressTheirButtonsUnderAFingerThatRests) {
    write("button.json",
          R"({"bones": [{"name": "root"}], "slots": [{"name": "plate", "bone": "root", "attachment": "red"}],
                           "skins": {"default": {"plate": {"red": {"width": 90, "height": 90}}}}, "animations": {}})");
    writePicture("red.png", {{redPixel}});
    struct Case {
        const char* name;
        int restingFrames;
        double to;
        const char* heard;
    };
    const Case cases[] = {
        {"a quick tap", 0, 0, "down up click "},
        {"a finger that rests", 20, 0, "down up click "},
        {"one that scrolls at once", 0, -100, ""},
        {"one that rests, then scrolls", 20, -100, "down "},
    };
    for (const Case& c : cases) {
        open({{.id = "row", .position = {50, 100}, .size = {300, 100}, .scroll = ScrollSettings{}}});
        const auto card = UIFactory().createUI({.size = {200, 100}, .touchable = true});
        const auto button =
            UIFactory().createUI<Rig>({.position = {50, 50}, .rig = rig({.file = "button.json"})});
        std::string heard;
        button->addTouchCallback("plate", Touch::Type::down, [&](const auto&, UIElement*) {
            heard += "down ";
            return true;
        });
        button->onTap("plate", [&] { heard += "up "; });
        card->onClick = [&](const auto&) { heard += "click "; };
        card->addElement(button);
        row().addElement(card);
        row().addElement(UIFactory().createUI({.size = {600, 100}}));
        down(100, 150);
        runFrames(c.restingFrames);
        if (c.to != 0) moveTo(100 + c.to, 150, 10);
        lift();
        runFrames(2);
        EXPECT_EQ(heard, c.heard) << c.name;
    }
}

TEST_F(Scrolls, StopUnderAFinger) {
    openRow("abcdefghij");
    down(300, 150);
    moveTo(100, 150, 5);
    lift();
    runFrames(3);
    const double caughtAt = position();
    tap(200, 150);
    runFrames(10);
    EXPECT_NEAR(position(), caughtAt, 25);
    EXPECT_EQ(taps, "");
}

TEST_F(Scrolls, LetAHeldChildBeMovedToAnotherPlace) {
    openRow("abcX", {.reorderEnableTime = 0.3});
    std::string reported;
    row().onReorderDone = [&](const std::vector<Scroll::Child>&) { reported = order(); };

    down(100, 150);
    moveTo(105, 150, 1);
    runFrames(20);
    moveTo(230, 150, 10);
    EXPECT_EQ(order(), "bacX");
    EXPECT_NEAR(row().getElements()[1]->getPosition().x, 130, 1) << "under the finger";
    runFrames(15);
    EXPECT_EQ(row().getElements()[0]->getPosition().x, 0) << "its neighbour has made room";
    lift();
    runFrames(15);
    EXPECT_EQ(reported, "bacX");
    EXPECT_EQ(row().getElements()[1]->getPosition().x, 100);

    down(300, 150);
    moveTo(305, 150, 1);
    runFrames(20);
    moveTo(390, 150, 10);
    lift();
    EXPECT_EQ(order(), "bacX") << "the last one is locked";
}

TEST_F(Scrolls, LetAChildBeDraggedOut) {
    openRow("abcde");
    std::string draggedOut;
    row().onStartDraggingOut = [&](const std::shared_ptr<Touch>&, const Scroll::Child& child) {
        draggedOut += child->getId();
    };
    down(200, 150);
    moveTo(200, 250, 20);
    moveTo(100, 280, 20);
    lift();
    EXPECT_EQ(draggedOut, "b");
    EXPECT_EQ(taps, "");
    EXPECT_EQ(position(), 0);
}

/// Rows of two heights, made of boxes.
class Messages : public ListDataAdapter {
public:
    [[nodiscard]] std::size_t getElementCount() const override { return count; }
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
    void fillElement(UIElement& element, std::size_t index) override { element.setId(std::to_string(index)); }

    std::size_t count = 1000;
    int made = 0;
};

TEST_F(Scrolls, MakeOnlyTheRowsInView) {
    const auto messages = std::make_shared<Messages>();
    open({{.id = "row",
           .position = {50, 100},
           .size = {300, 100},
           .scroll = ScrollSettings{.orientation = Orientation::vertical, .adapter = messages}}});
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
            const double start = static_cast<double>(index / 2 * 60 + index % 2 * 20);
            EXPECT_TRUE(element->getTransformation().isShown());
            EXPECT_LE(start, end + 0.01);
            end = std::max(end, start + element->getSize().height);
        }
        EXPECT_GE(end, position() + 100);
    }
    EXPECT_GT(position(), 5000);
    EXPECT_LE(messages->made, 8);

    messages->count = 2;
    messages->reportChange();
    EXPECT_EQ(order(), "01");
    EXPECT_EQ(position(), 0);
    screen->hide();
    EXPECT_EQ(order(), "");
    screen->show();
    EXPECT_EQ(order(), "01");
}

}  // namespace
}  // namespace quarlo
