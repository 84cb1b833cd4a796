#include "vandrel/ui/popups/LevelupPopup.h"

#include "quarlo/rig/SlotTextBox.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/Book.h"
#include "vandrel/game/player/LevelUps.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/ui/GameScreensTest.h"
#include "vandrel/ui/Page.h"
#include "vandrel/ui/answerGame.h"

namespace vandrel {
namespace {

class LevelupPopups : public GameScreensTest {
protected:
    LevelupPopups() : GameScreensTest(GameTables{}) {
        // "Yay!" stands in the middle, the title above it.
        write("ui/popups/popup_new_page.json",
              drawn({.pictures = {{"claim", {300, 100}}},
                     .texts = {{"POPUP_LEVEL_UP_TITLE", {90, 8}, {0, 90}},
                               {"COIN_REWARD", {90, 8}, {0, 60}},
                               {"GEMS_REWARD", {90, 8}, {0, 50}}},
                     .animations = {"hide", "idle_stars_0", "idle_stars_1", "idle_stars_2", "idle_stars_3",
                                    "appear_old_number", "appear_new_number", "stars_1", "stars_2", "stars_3",
                                    "stars_2_reward", "stars_3_reward"},
                     .skins = {"checkbox_on", "checkbox_off"}}));
        answerGame(screens());
        tablesToChange().misc.levelupCoinsMax = coinsForALevel;
    }

    static constexpr int coinsForALevel = 700;

    struct Open : LevelupPopup {
        using LevelupPopup::LevelupPopup;
        [[nodiscard]] std::string read(const char* slot) const {
            return panel().getTextBox(slot)->getString();
        }
    };
    void advance() {
        levelUps().advanceLevel();
        levelUps().dequeueLevelupPopup();
        runFrames(70);
    }
};

TEST_F(LevelupPopups, PayOnceHoweverTheyEnd) {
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
        EXPECT_EQ(wallet().getCoins(), coins + coinsForALevel) << c.name;
    }
}

TEST_F(LevelupPopups, PromiseAPageAsLongAsOneFollows) {
    tablesToChange().book.chapters.resize(3);
    const std::pair<int, const char*> titles[] = {{3, "New Page Unlocked!"}, {4, "Mission Finished!"}};
    for (const auto& [level, title] : titles) {
        const auto popup = Screen::open<Open>(LevelUp{.level = level}, [] {});
        EXPECT_EQ(popup->read("POPUP_LEVEL_UP_TITLE"), title);
        popup->hide();
    }
}

TEST_F(LevelupPopups, TellWhatTheWinHasPaid) {
    tablesToChange().book.chapters = {
        {.levels = {{}, {.timeLeft = 20, .rewardCoins = 500}, {.timeLeft = 30, .rewardGems = 2}}}};
    struct Case {
        const char* name;
        double timeLeft;
        int coins, gems;
    };
    const Case cases[] = {
        {"two stars", 20, 500, 0},
        {"not as good as before", 10, 0, 0},
        {"the star that was missing", 30, 0, 2},
        {"nothing is left to win", 30, 0, 0},
    };
    for (const Case& c : cases) {
        getBook().onMissionComplete(1, {.timeLeft = c.timeLeft});
        const auto popup = Screen::open<Open>(MissionWonAgain{.chapter = 1}, [] {});
        EXPECT_EQ(popup->read("COIN_REWARD"), std::to_string(c.coins)) << c.name;
        EXPECT_EQ(popup->read("GEMS_REWARD"), std::to_string(c.gems)) << c.name;
        popup->hide();
        const auto withLevel = Screen::open<Open>(LevelUp{.level = 2}, [] {});
        EXPECT_EQ(withLevel->read("COIN_REWARD"), std::to_string(c.coins + coinsForALevel)) << c.name;
        withLevel->hide();
    }
}

}  // namespace
}  // namespace vandrel
