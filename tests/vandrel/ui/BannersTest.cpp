#include "vandrel/game/map/MapController.h"
#include "vandrel/game/player/TechTree.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/ui/GameScreensTest.h"
#include "vandrel/ui/base/WindowController.h"
#include "vandrel/ui/notifications/AchievementNotificationController.h"
#include "vandrel/ui/notifications/FloatUnlockNotification.h"

namespace vandrel {
namespace {

/// Green along the upper edge, for a second.
const char* const banner = R"({
    "bones": [{"name": "root"}],
    "slots": [{"name": "plate", "bone": "root", "attachment": "green"}, {"name": "mood_icon", "bone": "root"}],
    "skins": {"default": {"plate": {"green": {"width": 300, "height": 100}},
                          "mood_icon": {"ui/main_screen/user/mood_image_temp_rounded": {"name": "green", "width": 1, "height": 1}}}},
    "animations": {"appear": {"bones": {"root": {"translate": [{"time": 0}, {"time": 1}]}}}, "hide": {}}
})";

class Banners : public GameScreensTest {
protected:
    Banners() : GameScreensTest(GameTables{}) {
        write("ui/popups/popup_float_unlocked_banner.json", banner);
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
        while (banner->isShowing()) runFrames(1);
    }
    EXPECT_FALSE(isShowing());
}

}  // namespace
}  // namespace vandrel
