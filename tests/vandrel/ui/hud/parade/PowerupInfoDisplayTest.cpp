#include "vandrel/ui/hud/parade/PowerupInfoDisplay.h"

#include "vandrel/ui/GameScreensTest.h"

#include <memory>

namespace vandrel {
namespace {

class BoostRows : public GameScreensTest {
protected:
    BoostRows() : GameScreensTest(GameTables{}) {
        // Green, also for the half second in which it leaves.
        write("ui/main_screen/snake_power_up_info.json",
              drawn({.pictures = {{"plate", {40, 20}}, {"item_icon", {1, 1}}},
                     .animations = {"appear", "idle", {"disappear", 0.5}}}));
        writePicture("other.png", {{greenPixel}});
    }
    /// In pixels from the window's upper edge; 0 without any row.
    int lowestRow() {
        const pelk::Image window = drawWindow();
        for (int y = 299; y > 0; --y) {
            for (int x = 250; x < 400; ++x) {
                if (isNear(pixelAt(window, x, y), greenPixel)) return y;
            }
        }
        return 0;
    }
};

TEST_F(BoostRows, MoveUpOnceTheOneAboveHasLeft) {
    const auto layer = framework.renderService.createLayer();
    framework.renderService.setLayers({layer});
    PowerupInfoDisplay rows;
    rows.show(layer);
    rows.addInfo({.icon = "green.png", .text = "Speed", .seconds = 1});
    runFrames(5);
    const int first = lowestRow();
    rows.addInfo({.icon = "other.png", .text = "Fun", .seconds = 60});
    runFrames(5);
    const int second = lowestRow();
    ASSERT_GT(second, first);

    rows.update(1.1);
    runFrames(25);
    EXPECT_EQ(lowestRow(), second) << "it would be written over the one that leaves";
    runFrames(60);
    EXPECT_EQ(lowestRow(), first);
    rows.hide();
}

}  // namespace
}  // namespace vandrel
