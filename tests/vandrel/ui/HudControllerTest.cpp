#include "vandrel/ui/hud/HudController.h"

#include "quarlo/achievements/AchievementService.h"
#include "vandrel/game/Game.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/ui/Page.h"
#include "vandrel/ui/ScreensTest.h"
#include "vandrel/ui/avatar/MoodPopup.h"
#include "vandrel/ui/avatar/PlayerLooks.h"

namespace vandrel {
namespace {

class Hud : public ScreensTest {
protected:
    Hud() {
        // Build stands in the lower left corner, parades and quests beside it.
        write("ui/main_screen/main_buttons.json",
              drawn({.pictures = {{"build", {80, 80}, {50, 50}, "red"},
                                  {"parades", {80, 80}, {150, 50}, "red"}},
                     .animations = {"idle_fixed", "idle_quest_completed", "idle_quests_hidden",
                                    "idle_quests_and_parades_hidden"}}));
        write("ui/main_screen/magazine_button.json", drawn({}));
        write("ui/main_screen/main_buttons_friend_city.json", drawn({}));
        writePicture("red.png", {{redPixel}});
        for (const char* trigger : {PermanentTriggers::SHOW_PARADE_BTN, PermanentTriggers::SHOW_QUESTS_BTN}) {
            getPlayer().setPermanentTrigger(trigger, false);
        }
        ui->showHud();
        takeScreens();
    }
    ~Hud() override { ui.reset(); }

    std::shared_ptr<Page> page(const std::string& name) { return std::make_shared<Page>(name, log); }
    std::string takeLog() { return std::exchange(log, ""); }
    void tapButton(int number) {
        const double scale = framework.unpacker.unpack("ui", 1.0);
        tap(scale * (50 + 100 * number), 300 - scale * 50);
    }

    Game game{GameTables{}};
    quarlo::AchievementService quests;
    std::string log;
};

TEST_F(Hud, ShowsTheTopBottomHudAlone) {
    HudController& hud = ui->getHudController();
    const auto shop = page("Shop"), placing = page(""), chat = page("Chat");
    hud.pushBottomHud(shop);
    EXPECT_EQ(takeLog() + takeScreens(), "+ShopShop ");
    hud.pushBottomHud(placing);
    EXPECT_EQ(takeLog() + takeScreens(), "-Shop+Game ") << "one without a name";
    hud.pushBottomHud(chat);
    takeLog();
    hud.removeBottomHud(*placing);
    EXPECT_EQ(takeLog(), "") << "it was covered";
    hud.popBottomHud();
    EXPECT_EQ(takeLog(), "-Chat+Shop");

    hud.setScreen("Parade");
    hud.hideBottomHud();
    hud.showBottomHud();
    EXPECT_EQ(hud.getScreen(), "Parade");
    EXPECT_EQ(takeLog(), "-Shop+Shop");
    hud.popBottomHud();
    EXPECT_EQ(hud.getScreen(), "Game");

    takeScreens();
    hud.popBottomHud();
    EXPECT_EQ(takeScreens(), "") << "the main buttons stay";

    getPopupController().push(page("Gift"));
    hud.pushBottomHud(shop);
    EXPECT_EQ(takeScreens(), "Gift ") << "nobody sees the shop yet";
    getPopupController().pop();
    EXPECT_EQ(takeScreens(), "Shop ");
}

TEST_F(Hud, IsEmptyWhenTheCityIsLeft) {
    HudController& hud = ui->getHudController();
    hud.pushBottomHud(page("Shop"));
    hud.pushBottomHud(page("Placing"));
    quarlo::events().fire(LeavingCity());
    EXPECT_EQ(takeLog(), "+Shop-Shop+Placing-Placing+Shop-Shop");
    EXPECT_EQ(hud.getScreen(), "Game");
}

TEST_F(Hud, ButtonsWaitForTheirTriggers) {
    std::string opened;
    HudNeighbours& neighbours = ui->getHudController().neighbours;
    neighbours.openMarket = [&] { opened += "market "; };
    neighbours.openFloatDesigner = [&] { opened += "floats "; };

    tapButton(0);
    tapButton(1);
    EXPECT_EQ(opened, "market ");
    EXPECT_EQ(map.lifts, 0) << "a hidden button keeps its taps";

    getPlayer().setPermanentTrigger(PermanentTriggers::SHOW_PARADE_BTN);
    tapButton(1);
    EXPECT_EQ(opened, "market floats ");
    tap(390, 10);
    EXPECT_EQ(map.lifts, 1) << "what no button takes goes to the map";
}

TEST_F(Hud, HandsOutThePlayersMoods) {
    const UserController& user = ui->getHudController().getUserController();
    const PlayerLooks looks;
    const auto moods = user.getMoodPopup();
    EXPECT_FALSE(moods->isShowing());
    moods->show();
    EXPECT_EQ(user.getMoodPopup(), moods);
    moods->hide();
    EXPECT_NE(user.getMoodPopup(), moods) << "what was typed is forgotten";
}

}  // namespace
}  // namespace vandrel
