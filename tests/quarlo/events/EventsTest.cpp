#include "quarlo/events/Events.h"

#include "quarlo/FrameworkTest.h"

#include <functional>

namespace quarlo {
namespace {

class Listener : public EventHandler {
public:
    void handleEvent(const std::string& event, const EventValues&) override {
        heard += event;
        if (then) then();
    }
    std::string heard;
    std::function<void()> then;
};

using EventsTest = FrameworkTest;

TEST_F(EventsTest, HandlersHearWhatTheyAskedFor) {
    Listener all, onlyA, twice, nothing;
    events().addEventHandler(all);
    events().addEventHandler(onlyA, {"a"});
    events().addEventHandler(twice, {"a", "b", "a"});
    events().addEventHandler(nothing, {});
    events().fire("a");
    events().fire("b");
    EXPECT_EQ(all.heard, "ab");
    EXPECT_EQ(onlyA.heard, "a");
    EXPECT_EQ(twice.heard, "aab");
    EXPECT_EQ(nothing.heard, "");

    events().removeEventHandler(twice);
    events().fire("a");
    EXPECT_EQ(twice.heard, "aab");
}

TEST_F(EventsTest, AHandlerRemovedOnTheWayStillHearsThisEventAndNoLaterOne) {
    Listener remover, removed;
    remover.then = [&] {
        remover.then = {};
        events().removeEventHandler(removed);
        events().fire("b");
    };
    events().addEventHandler(remover);
    events().addEventHandler(removed);
    events().fire("a");
    EXPECT_EQ(remover.heard, "ab");
    EXPECT_EQ(removed.heard, "a");
}

TEST_F(EventsTest, AHandlerThatDiesOnTheWayIsNotCalled) {
    Listener killer, survivor;
    auto victim = std::make_unique<Listener>();
    killer.then = [&] { victim.reset(); };
    events().addEventHandler(killer);
    events().addEventHandler(*victim);
    events().addEventHandler(survivor);
    events().fire("a");
    events().fire("b");
    EXPECT_EQ(survivor.heard, "ab");
}

TEST_F(EventsTest, AListenerWaitsForTheEventThatItWants) {
    int calls = 0;
    events().listen({"login"}, [&](const std::string&, const EventValues& values) {
        ++calls;
        // The answer to the event may be the same event again.
        if (calls == 2) events().fire("login", "chirper");
        return values[0].text() == "chirper" ? Events::Then::stop : Events::Then::listenOn;
    });
    for (const char* network : {"facepage", "chirper", "chirper"}) events().fire("login", network);
    EXPECT_EQ(calls, 3);
}

struct House : Object {};
struct Tree : Object {};

TEST_F(EventsTest, ValuesAreAskedForByTheirKind) {
    const auto house = std::make_shared<House>();
    const EventValues values{house, 0, "fun", false};

    EXPECT_EQ(values[0].object<House>(), house);
    EXPECT_EQ(values[0].object<Tree>(), nullptr);
    EXPECT_EQ(values[1].number(), 0);
    EXPECT_EQ(values[1].text(), std::nullopt);
    EXPECT_EQ(values[2], EventValue("fun"));
    EXPECT_NE(values[3], EventValue(0)) << "false is no number";
    EXPECT_TRUE(values[4].isNone());
}

}  // namespace
}  // namespace quarlo
