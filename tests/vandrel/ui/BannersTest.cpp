#include "vandrel/game/map/MapController.h"
#include "vandrel/game/player/TechTree.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/ui/GameScreensTest.h"
#include "vandrel/ui/base/WindowController.h"
#include "vandrel/ui/notifications/AchievementNotificationController.h"
#include "vandrel/ui/notifications/BannerNotification.h"
#include "vandrel/ui/notifications/LineNotification.h"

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

const char* const paradeLine = R"({
    "bones": [{"name": "root"}], "slots": [{"name": "item_icon", "bone": "root"}],
    "skins": {"default": {"item_icon": {"item_icon": {"name": "green", "width": 1, "height": 1}}}},
    "animations": {"appear": {}, "idle": {}, "disappear": {}}
})";

class Banners : public GameScreensTest {
protected:
    Banners() : GameScreensTest(GameTables{}) {
        write("ui/popups/popup_float_unlocked_banner.json", banner);
        write("ui/main_screen/snake_message.json", paradeLine);
        (void)tablesToChange().floats.add({.id = "disco", .requiredTech = {"record_store", "dance_studio"}});
    }
    bool isShowing() { return isNear(pixelAt(drawWindow(), 200, 10), quarlo::greenPixel); }
    enum class News { good, urgent };
    static std::shared_ptr<LineNotification> tell(News news = News::good) {
        auto line = std::make_shared<LineNotification>("green.png", "News", 3);
        line->setUrgent(news == News::urgent);
        line->queue();
        return line;
    }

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
    windowStack().push(std::make_shared<quarlo::UIElement>());
    mapController().setShowsParade(true);
    const auto first = BannerNotification::floatUnlocked("disco"),
               second = BannerNotification::floatUnlocked("disco"),
               third = BannerNotification::floatUnlocked("disco");
    for (const auto& banner : {first, second, third}) banner->queue();
    for (const auto& banner : {first, second, third}) {
        EXPECT_TRUE(banner->isShowing());
        while (banner->isShowing()) runFrames(1);
    }
    EXPECT_FALSE(isShowing());
}

TEST_F(Banners, TellOfLossesBeforeWhatWasFound) {
    const auto first = tell(), found = tell(), lost = tell(News::urgent), lostNext = tell(News::urgent);
    for (const auto& line : {first, lost, lostNext, found}) {
        EXPECT_TRUE(line->isShowing());
        while (line->isShowing()) runFrames(1);
    }
}

TEST_F(Banners, TakeTurnsInTheOneLineOfAParade) {
    const auto first = tell(), second = tell(), dropped = tell();
    dropped->drop();
    runFrames(60);
    EXPECT_TRUE(first->isShowing());
    EXPECT_FALSE(second->isShowing());
    runFrames(90);
    EXPECT_FALSE(first->isShowing()) << "it makes room sooner, since another one waits";
    EXPECT_TRUE(second->isShowing());
    runFrames(120);
    EXPECT_TRUE(second->isShowing()) << "nobody waits any more";
    runFrames(60);
    EXPECT_FALSE(second->isShowing());
    EXPECT_FALSE(dropped->isShowing());
}

}  // namespace
}  // namespace vandrel
