/*
 * Puts the strip of friends on the bottom of the screen and touches it with two fingers at once.
 * It must close when a finger that came down beside it is lifted, not when the one on the strip
 * is.
 */
#include "vandrel/ui/GameScreensTest.h"
#include "vandrel/ui/hud/friends/ChatWindowController.h"

namespace vandrel {
namespace {

using FriendsStrip = GameScreensTest;

TEST_F(FriendsStrip, IsClosedByATapBesideIt) {
    const auto strip = std::make_shared<ChatWindowController>(ui->getHudController().getLayer());
    const auto touch = [&](Touch::Type phase, int finger, double y) {
        framework.touchInputService.onTouch({.phase = phase, .finger = finger, .position = {200, y}});
        runFrames(1);
    };
    constexpr double onIt = 290, onTheTown = 100;
    ui->getHudController().pushBottomHud(strip, {.canSelect = false});

    touch(Touch::Type::down, 0, onIt);
    touch(Touch::Type::down, 1, onTheTown);
    // With finger 0 gone, just the one on the town is left, and it decides.
    touch(Touch::Type::up, 0, onIt);
    EXPECT_TRUE(strip->isShowing()) << "that finger was on the strip, though another one rests on the town";
    touch(Touch::Type::up, 1, onTheTown);
    EXPECT_FALSE(strip->isShowing());
}

}  // namespace
}  // namespace vandrel
