#include "quarlo/events/Events.h"

#include "quarlo/FrameworkTest.h"

#include <functional>

namespace quarlo {
namespace {

class Listener : public EventHandler {
public:
    void handleEvent(const Event& event) override {
        heard += event.getName();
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

struct Login {
    static constexpr const char* name = "login";
    std::string network;
    [[nodiscard]] EventArgument argument() const { return network; }
};
struct Logout {
    static constexpr const char* name = "logout";
    int minutes;
};

TEST_F(EventsTest, AListenerWaitsForTheEventThatItWants) {
    int calls = 0;
    events().listen<Login>([&](const Login& login) {
        ++calls;
        // The answer to the event may be the same event again.
        if (calls == 2) events().fire(Login{"chirper"});
        return login.network == "chirper" ? Events::Then::stop : Events::Then::listenOn;
    });
    events().fire("login");  // by somebody who doesn't know what belongs to it
    for (const char* network : {"facepage", "chirper", "chirper"}) events().fire(Login{network});
    EXPECT_EQ(calls, 3);
}

TEST_F(EventsTest, WithoutNamesAListenerHearsAllUntilItOrItsOwnerEnds) {
    std::string heard;
    const auto upTo = [&heard](std::string_view last) {
        return [&heard, last](const Event& event) {
            heard += event.getName();
            return event == last ? Events::Then::stop : Events::Then::listenOn;
        };
    };
    events().listen(upTo("b"));
    for (const char* name : {"a", "b", "c"}) events().fire(name);
    EXPECT_EQ(heard, "ab");
    {
        const SingleEventHandler owned({"c", "d"}, upTo("d"));
        events().fire("a");
        events().fire("c");
    }
    events().fire("d");
    EXPECT_EQ(heard, "abc");
}

TEST_F(EventsTest, OneHandlerTellsThemApart) {
    struct Diary : EventHandler {
        void handleEvent(const Event& event) override {
            if (const auto* login = event.as<Login>()) {
                text += "in " + login->network;
            } else if (const auto* logout = event.as<Logout>()) {
                text += ", out after " + std::to_string(logout->minutes);
            } else {
                text += event == "night" ? ", good night" : "?";
            }
        }
        std::string text;
    } diary;
    events().addEventHandler(diary);
    events().fire(Login{"chirper"});
    events().fire(Logout{5});
    events().fire("night");
    EXPECT_EQ(diary.text, "in chirper, out after 5, good night");
}

}  // namespace
}  // namespace quarlo
