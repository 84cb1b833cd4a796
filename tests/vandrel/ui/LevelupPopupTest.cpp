#include "vandrel/ui/popups/LevelupPopup.h"

#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/ui/GameScreensTest.h"
#include "vandrel/ui/Page.h"
#include "vandrel/ui/answerGame.h"

namespace vandrel {
namespace {

/// Each animation takes a fifth of a second; "Yay!" stands in the middle.
const char* const panel = R"({
    "bones": [{"name": "root"}],
    "slots": [{"name": "claim", "bone": "root", "attachment": "green"}],
    "skins": {"default": {"claim": {"green": {"width": 300, "height": 100}}}, "checkbox_on": {},
              "checkbox_off": {}},
    "animations": {"hide": {}, "idle_stars_0": {}, "idle_stars_1": {}, "idle_stars_2": {}, "idle_stars_3": {},
                   "appear_old_number": {}, "appear_new_number": {}, "stars_1": {}, "stars_2": {}, "stars_3": {},
                   "stars_2_reward": {}, "stars_3_reward": {}}
})";

class LevelUps : public GameScreensTest {
protected:
    LevelUps() : GameScreensTest(GameTables{}) {
        write("ui/popups/popup_new_page.json", panel);
        answerGame(screens());
    }

    void advance() {
        getPlayer().advanceLevel();
        getPlayer().dequeueLevelupPopup();
        runFrames(70);
    }
};

TEST_F(LevelUps, PayOnceHoweverTheyEnd) {
    struct Case {
        const char* name;
        std::function<void()> end;
    };
    const Case cases[] = {
        {"Yay!", [&] { tap(200, 150); }},
        {"covered by another popup, then Yay!",
         [&] {
             std::string log;
             ui->getPopupController().push(std::make_shared<Page>("Gift", log));
             runFrames(10);
             ui->getPopupController().pop();
             tap(200, 150);
         }},
        {"another city is loaded", [] { quarlo::events().fire(LeavingCity()); }},
    };
    for (const Case& c : cases) {
        const double coins = wallet().getCoins();
        advance();
        ASSERT_TRUE(ui->getPopupController().isShowing()) << c.name;
        EXPECT_EQ(wallet().getCoins(), coins) << c.name;
        c.end();
        runFrames(70);
        EXPECT_FALSE(ui->getPopupController().isShowing()) << c.name;
        EXPECT_EQ(wallet().getCoins(), coins + getPlayer().getCoinsRewardForLevelUp(playerLevel())) << c.name;
    }
}

}  // namespace
}  // namespace vandrel
