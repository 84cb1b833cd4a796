#include "vandrel/ui/editors/BookMissionTestPopup.h"

#include "quarlo/system/Unpacker.h"
#include "vandrel/ui/GameScreensTest.h"
#include "vandrel/ui/hud/parade/ParadeController.h"

namespace vandrel {
namespace {

class MissionsUnderTest : public GameScreensTest {
protected:
    MissionsUnderTest() {
        write("ui/popups/popup.json", drawn({.animations = {"appear", "animation", "hide"}}));
        write("ui/popups/button.json", drawn({.pictures = {{"button", {360, 100}}},
                                              .animations = {"animation"},
                                              .skins = {"green", "red"}}));
        write("data/book/missions/first.json", R"({"time": 22, "force_position": [1, 40, 1]})");
        write("data/book/missions/second.json", "torn");
    }
    /// "Left", "Right" and "Play!" stand side by side.
    void press(int button) {
        tap(200 + quarlo::unpacker().unpack("popups", 380 * (button - 1)),
            150 + quarlo::unpacker().unpack("popups", 150));
    }
};

TEST_F(MissionsUnderTest, ThePopupClosesBeforeItsMissionIsRead) {
    bool wasOpen = true;
    screens().showMessage = [&](const Message&) { wasOpen = ui->getPopupController().isShowing(); };
    Screen::open<BookMissionTestPopup>();
    press(1);
    EXPECT_TRUE(ui->getPopupController().isShowing()) << "it stays for the next mission";
    press(2);
    EXPECT_FALSE(wasOpen) << "the message that the file is torn stands alone";

    EXPECT_FALSE(getParadeController().isDebuggingMissions());
    Screen::open<BookMissionTestPopup>();
    press(2);
    EXPECT_TRUE(getParadeController().isDebuggingMissions());
}

}  // namespace
}  // namespace vandrel
