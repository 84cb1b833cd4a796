#include "vandrel/game/map/MapController.h"
#include "vandrel/game/player/TechTree.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/ui/GameScreensTest.h"
#include "vandrel/ui/base/WindowController.h"
#include "vandrel/ui/notifications/AchievementNotificationController.h"
#include "vandrel/ui/notifications/FloatUnlockNotification.h"

namespace vandrel {
namespace {

class Banners : public GameScreensTest {
protected:
    Banners() : GameScreensTest(GameTables{}) {
        // Green along the upper edge, for a second.
        write("ui/popups/popup_float_unlocked_banner.json",
              drawn({.pictures = {{"plate", {300, 100}},
                                  {.slot = "mood_icon",
                                   .size = {1, 1},
                                   .key = "ui/main_screen/user/mood_image_temp_rounded"}},
                     .animations = {{"appear", 1}, "hide"}}));
        (void)tablesToChange().floats.add({.id = "disco", .requiredTech = {"record_store", "dance_studio"}});
    }
    bool isShowing() { return isNear(pixelAt(drawWindow(), 200, 10), greenPixel); }

    AchievementNotificationController news;
};

TEST_F(Banners, TellOfAFloatWhenTheLastBuildingForItStands) {
    techTree().addBuilt("record_store");
    runFrames(10);
    EXPECT_FALSE(isShowing());
    techTree().addBuilt("dance_studio");
    runFrames(10);
    EXPECT_TRUE(isShowing());
    runFrames(120);
    EXPECT_FALSE(isShowing());
}

TEST_F(Banners, TakeTurnsInTheOrderInWhichTheyCame) {
    // Behind a window and during a parade, too.
    getWindowController().push(std::make_shared<quarlo::UIElement>());
    getMapController().setShowsParade(true);
    const auto first = std::make_shared<FloatUnlockNotification>("disco"),
               second = std::make_shared<FloatUnlockNotification>("disco"),
               third = std::make_shared<FloatUnlockNotification>("disco");
    for (const auto& banner : {first, second, third}) banner->queue();
    for (const auto& banner : {first, second, third}) {
        EXPECT_TRUE(banner->isShowing());
        runFrames(10);
        EXPECT_FALSE(isShowing()) << "it lies in front of the window";
        while (banner->isShowing()) runFrames(1);
    }
    EXPECT_FALSE(isShowing());
}

}  // namespace
}  // namespace vandrel
