#include "vandrel/ui/hud/parade/ParadeFinishedPopup.h"

#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/ui/GameScreensTest.h"
#include "vandrel/ui/Page.h"

namespace vandrel {
namespace {

struct ParadeResults : GameScreensTest, quarlo::EventHandler {
    ParadeResults() {
        events().addEventHandler(*this, {ParadeFinishedPopup::EVENTS::ClosedParadeFinishedPopup});
    }
    void handleEvent(const quarlo::Event&) override { ++told; }
    static quarlo::Events& events() { return quarlo::events(); }

    int told = 0;
};

TEST_F(ParadeResults, TellWhenTheyGoAlsoBelowAnotherScreen) {
    bool isRead = false;
    const auto result = Screen::open<ParadeFinishedPopup>(
        ParadeResult{.flotilla = std::make_shared<Flotilla>(getMapController().getMap(), parade())},
        [&] { isRead = true; });
    EXPECT_EQ(told, 0);

    std::string log;
    ui->getPopupController().push(std::make_shared<Page>("Prize", log));
    EXPECT_EQ(told, 1);
    EXPECT_FALSE(isRead);

    ui->getPopupController().pop();
    EXPECT_TRUE(result->isShowing());
    result->onCancel();
    EXPECT_EQ(told, 2);
    EXPECT_TRUE(isRead);
}

}  // namespace
}  // namespace vandrel
