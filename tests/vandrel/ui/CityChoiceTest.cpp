#include "vandrel/game/login/CityChoice.h"

#include "quarlo/achievements/AchievementService.h"
#include "vandrel/game/Game.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/ui/ScreensTest.h"
#include "vandrel/ui/answerGame.h"

namespace vandrel {
namespace {

class CityChoices : public ScreensTest {
protected:
    CityChoices() {
        write("ui/popups/popup_data_conflict.json", drawn({.pictures = {{"local_clickable", {300, 100}}},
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
    tap(200, 150);
    EXPECT_EQ(kept, "second ");
    EXPECT_FALSE(ui->getPopupController().isShowing());
    EXPECT_EQ(log.find("Element not found"), log.npos) << log;
}

}  // namespace
}  // namespace vandrel
