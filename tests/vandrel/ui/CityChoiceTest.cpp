#include "vandrel/game/login/CityChoice.h"

#include "quarlo/achievements/AchievementService.h"
#include "quarlo/rig/SlotTextBox.h"
#include "vandrel/game/Game.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/ui/ScreensTest.h"
#include "vandrel/ui/answerGame.h"
#include "vandrel/ui/popups/UserDataConflictPopup.h"

namespace vandrel {
namespace {

class CityChoices : public ScreensTest {
protected:
    CityChoices() {
        // What belongs to this device stands on the left.
        constexpr pelk::Vec2 left{-400, 0}, right{400, 0}, up{0, 100};
        write("ui/popups/popup_data_conflict.json",
              drawn({.pictures = {{"local_clickable", {300, 100}, left},
                                  {"server_clickable", {300, 100}, right}},
                     .texts = {{"LOCAL_LEVEL_X", {300, 30}, left + up},
                               {"SERVER_LEVEL_X", {300, 30}, right + up}},
                     .animations = {"appear", "idle", "hide"}}));
        writePicture("green.png", {{greenPixel}});
        answerGame(screens());
    }
    ~CityChoices() override { ui.reset(); }

    Game game{GameTables{}};
    quarlo::AchievementService quests;
};

TEST_F(CityChoices, ANewQuestionTakesThePlaceOfTheOldOne) {
    std::string kept, log;
    framework.logging.setOutput([&log](const std::string& line) { log += line + "\n"; });
    for (const char* login : {"first ", "second "}) {
        screens().chooseCity({}, [&kept, login] { kept += login; });
        runFrames(30);
    }
    tap(100, 150);
    EXPECT_EQ(kept, "second ");
    EXPECT_FALSE(ui->getPopupController().isShowing());
    EXPECT_EQ(log.find("Element not found"), log.npos) << log;
}

TEST_F(CityChoices, EachButtonTakesTheCityWhoseLevelStandsThere) {
    struct Open : UserDataConflictPopup {
        using UserDataConflictPopup::UserDataConflictPopup;
        [[nodiscard]] std::string read(const char* slot) const {
            return panel().getTextBox(slot)->getString();
        }
    };
    for (const auto& [x, city] : {std::pair{100, "this device's"}, {300, "the server's"}}) {
        std::string taken;
        const auto popup = Screen::open<Open>(CityChoice{.local = {.level = 3},
                                                         .stateSignature = {.level = 7},
                                                         .useServer = [&] { taken += "the server's"; }},
                                              [&] { taken += "this device's"; });
        EXPECT_EQ(popup->read("LOCAL_LEVEL_X"), "Level 3");
        EXPECT_EQ(popup->read("SERVER_LEVEL_X"), "Level 7");
        runFrames(30);
        tap(x, 150);
        EXPECT_EQ(taken, city);
        EXPECT_FALSE(popup->isShowing());
    }
}

}  // namespace
}  // namespace vandrel
