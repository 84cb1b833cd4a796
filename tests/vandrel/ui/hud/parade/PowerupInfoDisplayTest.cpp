#include "vandrel/ui/hud/parade/PowerupInfoDisplay.h"

#include "vandrel/ui/GameScreensTest.h"

#include <memory>

namespace vandrel {
namespace {

/// Green, also for the half second in which it leaves.
const char* const boostRow = R"({
    "bones": [{"name": "root"}],
    "slots": [{"name": "plate", "bone": "root", "attachment": "green"}, {"name": "item_icon", "bone": "root"}],
    "skins": {"default": {"plate": {"green": {"width": 40, "height": 20}},
                          "item_icon": {"item_icon": {"name": "green", "width": 1, "height": 1}}}},
    "animations": {"appear": {}, "idle": {},
                   "disappear": {"bones": {"root": {"translate": [{"time": 0}, {"time": 0.5}]}}}}
})";

class BoostRows : public GameScreensTest {
protected:
    BoostRows() : GameScreensTest(GameTables{}) {
        write("ui/main_screen/snake_power_up_info.json", boostRow);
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
