/*
 * Feeds touches into the touch service and checks who hears of them, in which order, and what a
 * touch then says about itself. Several tests call onTouch directly, one goes through the
 * platform's input, and the last looks at what the mouse controller makes of a mouse and a key.
 * The receivers of a test write into one shared log, so a string such as "fab" shows the order in
 * which they were asked.
 */
#include "quarlo/touches/TouchInputService.h"

#include "pelk/Platform.h"
#include "quarlo/startup/Framework.h"

#include <gtest/gtest.h>

namespace quarlo {
namespace {

using Type = Touch::Type;

/// Writes down what it is offered.
struct Receiver : TouchReceiver {
    Receiver(std::string* log, char name, bool takes = false) : log(log), name(name), takes(takes) {}
    bool handleTouch(const std::shared_ptr<Touch>& touch) override {
        *log += name;
        // Sharing the touch keeps it readable after the service has dropped it and getTouchCount()
        // is 0 again.
        last = touch;
        return takes;
    }
    std::string* log;
    char name;
    bool takes;
    std::shared_ptr<Touch> last;
};

class TouchInput : public testing::Test {
protected:
    void event(Type type, double x, double y = 0, int finger = 0) {
        service.onTouch({.phase = type, .finger = finger, .position = {x, y}});
    }

    // Members are built from top to bottom and destroyed in reverse, so the platform is there
    // before the other two and outlives them.
    pelk::Platform platform;
    Framework framework;
    TouchInputService service;
    std::string log;
};

TEST_F(TouchInput, ReceiversAreAskedInOrderUntilOneTakesTheTouch) {
    Receiver a(&log, 'a'), b(&log, 'b', true), c(&log, 'c'), first(&log, 'f');
    service.addTouchReceiver(a);
    service.addTouchReceiver(b);
    service.addTouchReceiver(c);
    service.insertTouchReceiver(first, 0);

    event(Type::move, 10);
    event(Type::up, 10);
    EXPECT_EQ(log, "") << "a finger that never went down";

    // "f" was inserted at place 0, "a" declines, "b" takes the touch, and so "c" is not asked.
    event(Type::down, 10);
    EXPECT_EQ(log, "fab");
    service.disableForLoading(true);
    a.handleDuringLoading = true;
    // While loading, "a" alone has handleDuringLoading set. It adds the last letter of "faba"; "b"
    // hears nothing of the lift although it took the touch.
    event(Type::up, 10);
    EXPECT_EQ(log, "faba");
    EXPECT_TRUE(a.last->isDismissed());
    EXPECT_EQ(service.getTouchCount(), 0u);
}

TEST_F(TouchInput, FingersGoWhenTheWindowIsLeft) {
    service.start();
    Receiver receiver(&log, 'a');
    service.addTouchReceiver(receiver);
    pelk::Input& input = platform.input;
    input.pointerButton(true);
    input.pointerMoved({50, 50});
    input.fingersLost();
    EXPECT_EQ(receiver.last->getType(), Type::cancel);
    EXPECT_EQ(receiver.last->getScreenPosition(), (pelk::Vec2{50, 50}));
    EXPECT_EQ(service.getTouchCount(), 0u);

    // The press was forgotten together with the finger, so neither the move nor the late release
    // may begin or end a touch.
    log.clear();
    input.pointerMoved({90, 90});
    input.pointerButton(false);
    EXPECT_EQ(log, "") << "the button was lifted elsewhere";
}

TEST_F(TouchInput, ADoubleTapIsCountedWhenItsLastFingerLifts) {
    Receiver receiver(&log, 'a');
    service.addTouchReceiver(receiver);
    for (const int taps : {1, 2}) {
        service.onTouch({.phase = Type::down, .taps = taps});
        EXPECT_EQ(receiver.last->getTapCount(), 0) << "nobody knows yet what it becomes";
        service.onTouch({.phase = Type::up, .taps = taps});
        EXPECT_EQ(receiver.last->getTapCount(), taps);
    }
}

TEST_F(TouchInput, AFingerIsADragSoonerThanItStopsBeingATap) {
    Receiver receiver(&log, 'a');
    service.addTouchReceiver(receiver);
    const double width = system().getScreenSize().width;
    struct Case {
        const char* name;
        double way;
        bool moved, tap;
    };
    // The limits lie between the cases: a touch has moved somewhere between 0.005 and 0.05 of the
    // width, and is no tap any more somewhere between 0.05 and 0.2.
    const Case cases[] = {
        {"a still finger", 0.005 * width, false, true},
        {"a slip on a button", 0.05 * width, true, true},
        {"a swipe", 0.2 * width, true, false},
    };
    for (const Case& c : cases) {
        event(Type::down, 100);
        event(Type::move, 100 + c.way / 2);
        event(Type::move, 100);  // there and back counts as the way it went
        EXPECT_EQ(receiver.last->hasMoved(), c.moved) << c.name;
        EXPECT_EQ(receiver.last->canTouchUI(), c.tap) << c.name;
        event(Type::up, 100);
    }
}

TEST_F(TouchInput, TheTutorialLimitsWhatMayBeTouched) {
    const auto labels = [](std::vector<std::string> list) {
        return std::make_shared<const std::vector<std::string>>(std::move(list));
    };
    EXPECT_TRUE(service.canTouchLabel("build"));
    // Lists are kept by the address of whoever sets them, here the test itself.
    service.setFilterLabels(this, labels({"build", "quests"}));
    service.setLabelBlacklist(this, labels({"quests"}));
    EXPECT_TRUE(service.canTouchLabel("build"));
    EXPECT_FALSE(service.canTouchLabel("quests")) << "on both lists";
    EXPECT_FALSE(service.canTouchLabel("settings"));
    const int explanation = 0;
    // Allowed labels of several owners add up, so "build" stays open beside "settings". Passing
    // nullptr later takes back the list of that owner alone.
    service.setFilterLabels(&explanation, labels({"settings"}));
    EXPECT_TRUE(service.canTouchLabel("settings")) << "somebody else waits for it";
    EXPECT_TRUE(service.canTouchLabel("build"));
    service.setFilterLabels(&explanation, nullptr);
    EXPECT_FALSE(service.canTouchLabel("settings"));
    service.setFilterLabels(this, nullptr);
    EXPECT_TRUE(service.canTouchLabel("settings"));
}

TEST_F(TouchInput, TabMakesASecondFingerForPinching) {
    std::string events;
    MouseInputController mouse(
        [&](const pelk::TouchEvent& event) {
            // The phase is the index into "dmu", which works as long as down, move and up have the
            // values 0, 1 and 2.
            events += "dmu"[static_cast<int>(event.phase)] + std::to_string(event.finger) + "@" +
                      std::to_string(static_cast<int>(event.position.x)) + " ";
        },
        {100, 100});
    // With tab held, a second finger mirrors the mouse about (100, 100): 90 gives 110 and 80 gives
    // 120. Letting tab go lifts it at 120, and the next move is that of finger 0 alone.
    platform.input.key("tab", true);
    mouse.onMouseLeftClick(true, {90, 100});
    mouse.onMouseMove({80, 100});
    platform.input.key("tab", false);
    mouse.onMouseMove({70, 100});
    EXPECT_EQ(events, "d0@90 d1@110 m0@80 m1@120 u1@120 m0@70 ");
}

}  // namespace
}  // namespace quarlo
