#include "vandrel/ui/hud/parade/SnakeController.h"

#include "vandrel/game/GameController.h"
#include "vandrel/game/player/floatTrade.h"
#include "vandrel/ui/GameScreensTest.h"
#include "vandrel/ui/hud/parade/ParadeController.h"

#include <utility>

namespace vandrel {
namespace {

TEST(Swipe, OnlyClearDiagonalsSteer) {
    struct Case {
        const char* name;
        pelk::Vec2 way;
        double densityFactor;
        std::optional<int> direction;
    };
    const Case cases[] = {
        {"to the upper right", {60, -60}, 2, 1},
        {"to the lower right", {26, 26}, 1, 2},
        {"to the lower left", {-300, 26}, 1, 3},
        {"to the upper left", {-76, -76}, 3, 4},
        {"too flat for this screen", {60, -40}, 2, std::nullopt},
        {"straight up", {0, -300}, 1, std::nullopt},
        {"exactly the threshold", {25, 25}, 1, std::nullopt},
    };
    for (const Case& c : cases) EXPECT_EQ(directionOfSwipe(c.way, c.densityFactor), c.direction) << c.name;
}

using Steering = GameScreensTest;

TEST_F(Steering, EachFingerMakesASwipeOfItsOwn) {
    using enum pelk::TouchPhase;
    const auto report = [this](const std::vector<pelk::TouchEvent>& touches) {
        for (const pelk::TouchEvent& touch : touches) framework.touchInputService.onTouch(touch);
    };
    report({{down, 9, {100, 100}}});
    tidyLineUp();
    parade().place();
    parade().start({1, 30}, 1);
    Flotilla& run = *parade().flotilla();

    struct Case {
        const char* name;
        std::vector<pelk::TouchEvent> touches;
        int direction;
    };
    const Case cases[] = {
        {"a finger from before the run", {{up, 9, {200, 200}}}, 1},
        {"a swipe to the lower right", {{down, 0, {100, 100}}, {up, 0, {200, 200}}}, 2},
        {"the way back is closed", {{down, 0, {200, 100}}, {up, 0, {100, 200}}}, 1},
        {"another finger only taps", {{down, 0, {300, 200}}, {down, 1, {100, 50}}, {up, 1, {100, 50}}}, 1},
        {"the first one rests", {{down, 1, {100, 100}}, {up, 1, {200, 200}}, {up, 0, {300, 200}}}, 2},
        {"a call took the finger away",
         {{down, 0, {300, 200}}, {cancel, 0, {200, 100}}, {down, 0, {100, 100}}, {up, 0, {200, 200}}},
         2},
    };
    for (const Case& c : cases) {
        run.setNextDirection(1);
        report(c.touches);
        EXPECT_EQ(run.getNextDirection(), c.direction) << c.name;
    }
}

TEST_F(Steering, CanBeLockedAndHasKeysForDevelopers) {
    tidyLineUp();
    parade().place();
    parade().start({1, 30}, 1);
    Flotilla& run = *parade().flotilla();
    SnakeController& hud = getParadeController().getSnakeController();
    const auto swipeAfter = [&](bool isEnabled) {
        hud.setEnabled(isEnabled);
        for (const pelk::TouchEvent& touch : {pelk::TouchEvent{pelk::TouchPhase::down, 0, {100, 100}},
                                              pelk::TouchEvent{pelk::TouchPhase::up, 0, {200, 200}}})
            framework.touchInputService.onTouch(touch);
        return run.getNextDirection();
    };
    EXPECT_EQ(swipeAfter(false), 1);
    EXPECT_EQ(swipeAfter(true), 2);

    int presses = 0;
    hud.assignKey("k", [&] { ++presses; });
    runFrames(1);
    EXPECT_EQ(presses, 0);
    stage.platform.input.key("k", true);
    runFrames(3);
    EXPECT_EQ(presses, 3) << "as long as it is held";
    parade().abandon();
    runFrames(3);
    EXPECT_EQ(presses, 3) << "only during a run";
}

TEST_F(Steering, TheClockShowsEachSecondHoweverSlowThePhone) {
    write("ui/main_screen/snake_time.json",
          drawn({.texts = {{"TIME_VALUE_MIN_SEC", {200, 60}, {0, -60}}}, .animations = {"idle", "appear"}}));
    tidyLineUp();
    parade().place();
    parade().start({1, 30}, 1);
    Flotilla& run = *parade().flotilla();
    SnakeController hud(getHudController());
    hud.show();
    hud.start(run.shared_from_this());
    gameController().startUpdates();
    run.pause();  // it has no street
    run.addTime(60.05 - run.getTime());
    runFrames(1);
    int changes = 0;
    pelk::Image last = drawWindow();
    for (int frame = 0; frame < 40; ++frame) {
        run.addTime(-0.3);
        stage.platform.step(0.3);
        pelk::Image window = drawWindow();
        if (window.pixels != last.pixels) ++changes;
        last = std::move(window);
    }
    EXPECT_EQ(changes, 12);
    hud.finish();
}

}  // namespace
}  // namespace vandrel
