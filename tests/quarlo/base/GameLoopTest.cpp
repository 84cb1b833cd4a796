#include "quarlo/base/GameLoop.h"

#include "quarlo/FrameworkTest.h"

namespace quarlo {
namespace {

class GameLoopTest : public FrameworkTest {
protected:
    std::function<void(double)> record() {
        return [this](double seconds) { calls.push_back(seconds); };
    }
    std::vector<double> calls;
};

TEST_F(GameLoopTest, CallsAtItsIntervalAndCatchesUpOnceAFrame) {
    struct Case {
        const char* name;
        std::optional<double> interval;
        GameLoop::Catch mode;
        std::vector<double> frames;
        std::vector<double> calls;
    };
    using enum GameLoop::Catch;
    const Case cases[] = {
        {"every frame, the first with 0", std::nullopt, up, {0.25, 0.5, 0.25}, {0, 0.25, 0.5}},
        {"whole intervals", 1, up, {0.375, 0.375, 0.375, 0.375, 0.75, 0.75}, {1, 1}},
        {"all the time that passed", 1, whole, {0.375, 0.375, 0.375, 0.375}, {1.125}},
        {"a long frame is made up for", 0.25, up, {1, 0, 0, 0, 0, 0}, {0.25, 0.25, 0.25, 0.25}},
    };
    for (const Case& c : cases) {
        calls.clear();
        const GameLoop loop(c.interval, record(), c.mode);
        for (const double seconds : c.frames) platform.step(seconds);
        EXPECT_EQ(calls, c.calls) << c.name;
    }
}

TEST_F(GameLoopTest, PausedTimeIsNotMadeUpFor) {
    GameLoop loop(1, record(), GameLoop::Catch::whole);
    runFrames(2, 0.25);
    loop.pause();
    runFrames(10, 10);
    loop.resume();
    runFrames(4, 0.25);
    EXPECT_EQ(calls, std::vector<double>{1});
}

TEST_F(GameLoopTest, AStoppedOneMayStartAfresh) {
    GameLoop loop(1, record(), GameLoop::Catch::whole, "clock");
    runFrames(3, 0.5);
    loop.stop();
    runFrames(10, 0.5);
    EXPECT_EQ(calls, std::vector<double>{1});
    loop.start();
    loop.start();
    runFrames(2, 0.5);
    EXPECT_EQ(calls.size(), 1u) << "what passed before the stop is forgotten";
    runFrames(1, 0.5);
    EXPECT_EQ(calls.size(), 2u);
    EXPECT_EQ(loop.getName(), "clock");
}

TEST_F(GameLoopTest, LongFramesMayCountAsUsualOnes) {
    EXPECT_EQ(steps().getDelta(), 0) << "before the first frame";
    steps().setLimitingTime(0.5);
    const GameLoop loop(record());
    for (const double seconds : {0.5, 0.75, 0.25}) platform.step(seconds);
    EXPECT_EQ(calls, (std::vector<double>{0, 0.5, 1.0 / 60}));
}

TEST_F(GameLoopTest, GoesOnAfterAnError) {
    int calls = 0;
    const GameLoop loop([&](double) {
        if (++calls == 1) throw std::runtime_error("A bad house");
    });
    runFrames(3);
    EXPECT_EQ(calls, 3);
    EXPECT_TRUE(logged("A bad house"));
}

TEST_F(GameLoopTest, MayBeStoppedAndReplacedByItsOwnFunction) {
    int first = 0, second = 0;
    GameLoop loop;
    loop = GameLoop([&](double) {
        ++first;
        loop = GameLoop([&](double) { ++second; });
    });
    runFrames(4);
    EXPECT_EQ(first, 1);
    EXPECT_EQ(second, 3);
}

}  // namespace
}  // namespace quarlo
