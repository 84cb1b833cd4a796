#include "pelk/base/guard.h"
#include "pelk/time/Move.h"
#include "pelk/time/Task.h"
#include "pelk/time/Timer.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <string>

namespace pelk {
namespace {

/// Appends to its text when it dies, as a service held by a task would notice.
struct Witness {
    std::string* log;
    ~Witness() { *log += "~"; }
};

Task inner(std::string* log) {
    *log += "b";
    co_await nextFrame();
    *log += "c";
}

Task outer(std::string* log) {
    const Witness witness{log};
    *log += "a";
    co_await inner(log);
    *log += "d";
    co_await nextFrame();
    *log += "e";
}

Task failing() {
    co_await nextFrame();
    throw std::runtime_error("lost");
}

Task awaitsFailing(std::string* log) {
    try {
        co_await failing();
    } catch (const std::runtime_error& error) {
        *log += error.what();
    }
}

TEST(Scheduler, ATaskContinuesFrameByFrameThroughTasksItAwaits) {
    Scheduler scheduler;
    std::string log;
    const TaskHandle handle = scheduler.start(outer(&log));
    EXPECT_EQ(log, "ab");
    scheduler.step();
    EXPECT_EQ(log, "abcd");
    EXPECT_TRUE(handle.isRunning());
    scheduler.step();
    EXPECT_EQ(log, "abcde~");
    EXPECT_FALSE(handle.isRunning());
}

TEST(Scheduler, StoppingEndsATaskAtOnceAndFreesWhatItHeld) {
    Scheduler scheduler;
    std::string log;
    TaskHandle handle = scheduler.start(outer(&log));
    handle.stop();
    EXPECT_EQ(log, "ab~");
    scheduler.step();
    EXPECT_EQ(log, "ab~");
}

Task stopsItself(TaskHandle* own, std::string* log) {
    co_await nextFrame();
    own->stop();
    *log += "still here";
    co_await nextFrame();
    *log += "never";
}

TEST(Scheduler, ATaskThatStopsItselfRunsToItsNextWait) {
    Scheduler scheduler;
    std::string log;
    TaskHandle handle;
    handle = scheduler.start(stopsItself(&handle, &log));
    for (int frame = 0; frame < 3; ++frame) scheduler.step();
    EXPECT_EQ(log, "still here");
}

TEST(Scheduler, AThrowingTaskIsReportedAndTheOthersGoOn) {
    int reported = 0;
    setErrorSink([&](const std::exception_ptr&) { ++reported; });
    Scheduler scheduler;
    std::string log;
    const TaskHandle bad = scheduler.start(failing());
    scheduler.start(outer(&log));
    scheduler.start(awaitsFailing(&log));
    scheduler.step();
    scheduler.step();
    setErrorSink(nullptr);

    EXPECT_EQ(reported, 1) << "the awaited one was caught by its caller";
    EXPECT_FALSE(bad.isRunning());
    EXPECT_EQ(log, "abcdloste~");
}

Task nothing() { co_return; }

Task awaitsMany(int* ended) {
    for (; *ended < 200'000; ++*ended) co_await nothing();
}

TEST(Scheduler, AnyNumberOfSmallTasksFitsOnTheStack) {
    Scheduler scheduler;
    int ended = 0;
    scheduler.start(awaitsMany(&ended));
    EXPECT_EQ(ended, 200'000);
}

TEST(Timers, FireOnceAFrameHoweverLongItWas) {
    Timers timers;
    int once = 0, often = 0, chained = 0;
    timers.start(1, Repeat::once, [&] {
        ++once;
        timers.start(0, Repeat::once, [&] { ++chained; });
    });
    TimerHandle loop = timers.start(0.5, Repeat::forever, [&] {
        if (++often == 5) loop.stop();
    });
    timers.step(0.9);
    EXPECT_EQ(once, 0);
    EXPECT_EQ(often, 1);
    timers.step(0.2);
    EXPECT_EQ(once, 1);
    EXPECT_EQ(often, 2) << "what a frame was too long counts for the next call";
    EXPECT_EQ(chained, 0) << "begins with the next frame";
    timers.step(3600);
    EXPECT_EQ(chained, 1);
    EXPECT_EQ(often, 3);
    timers.step(0.4);
    EXPECT_EQ(often, 3) << "the hour is not made up for";
    for (int i = 0; i < 10; ++i) timers.step(0.5);
    EXPECT_EQ(often, 5) << "stopped from inside";
}

TEST(Timers, ThoseOfAClassEndWithItAndWhenTheyAreSetAnew) {
    Timers timers;
    std::string log;
    const auto start = [&](const char* name) {
        return timers.start(1, Repeat::once, [&log, name] { log += name; });
    };
    {
        Timer kept = start("replaced ");
        kept = start("kept ");
        Timer moved = std::move(kept);
        timers.step(1);
        EXPECT_EQ(log, "kept ");
        moved = start("gone");
    }
    timers.step(1);
    EXPECT_EQ(log, "kept ");
}

TEST(Moves, EndWhereTheyShouldAndCanBePausedStoppedAndOutlived) {
    Moves moves;
    auto owner = std::make_shared<int>();
    double part = 0;
    int stops = 0;
    const auto start = [&] {
        Move move = moves.start(2, ease::elasticOut, owner, [&](double p) { part = p; });
        move.onStop([&] { ++stops; });
        return move;
    };

    Move move = start();
    moves.step(1);
    move.pause();
    const double paused = part;
    moves.step(5);
    EXPECT_EQ(part, paused);
    move.start();
    moves.step(5);
    EXPECT_EQ(part, 1);
    EXPECT_EQ(stops, 1);
    EXPECT_TRUE(move.isDone());

    start().stop();
    EXPECT_EQ(stops, 2);

    move = start();
    owner.reset();
    moves.step(5);
    EXPECT_FALSE(move.isBusy());
    EXPECT_EQ(stops, 2) << "what moved has died";
}

TEST(Easing, BeginsAndEndsOnItsPoints) {
    const std::pair<const char*, Easing> easings[] = {
        {"linear", ease::linear},       {"quadOut", ease::quadOut},       {"quadInOut", ease::quadInOut},
        {"cubicIn", ease::cubicIn},     {"cubicOut", ease::cubicOut},     {"cubicInOut", ease::cubicInOut},
        {"quartOut", ease::quartOut},   {"quartInOut", ease::quartInOut}, {"quintOut", ease::quintOut},
        {"sineOut", ease::sineOut},     {"backOut", ease::backOut},       {"elasticOut", ease::elasticOut},
        {"bounceOut", ease::bounceOut},
    };
    for (const auto& [name, easing] : easings) {
        EXPECT_NEAR(easing(0, 10, 5, 2), 10, 1e-9) << name;
        EXPECT_NEAR(easing(2, 10, 5, 2), 15, 1e-9) << name;
    }
    EXPECT_GT(ease::backOut(1.2, 0, 1, 2), 1) << "overshoots";
}

}  // namespace
}  // namespace pelk
