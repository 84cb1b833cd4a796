#include "vandrel/ui/hud/buildings/UpgradePopup.h"

#include "vandrel/game/CityTest.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/ui/GameScreensTest.h"
#include "vandrel/ui/hud/buildings/UpgradePopupAdapter.h"

namespace vandrel {
namespace {

struct Town : CityTest {
    using CityTest::makeRoads;
};

class UpgradePopupTest : public GameScreensTest {
protected:
    UpgradePopupTest() : GameScreensTest(readTables(), Town::makeRoads()) {
        for (const char* file : {"popup_building", "fun_meter", "progress_bar"})
            write("ui/popups/" + std::string(file) + ".json", empty);
    }
};

TEST_F(UpgradePopupTest, OpensForHousesThatNameAYieldButEarnNothing) {
    for (const char* id : {"dance_studio_1", "dance_studio_2", "gray_building_venue_2x2"}) {
        const auto house =
            std::dynamic_pointer_cast<Building>(StructureFactory(getMapController().getMap()).create(id));
        ASSERT_TRUE(house) << id;
        vandrel::city().addMapObject(house, Cell{10, 40});
        (void)takeScreens();
        Screen::open<UpgradePopup>(house);
        runFrames(30);
        EXPECT_NE(takeScreens().find("Info Popup"), std::string::npos) << id;
        quarlo::events().fire(LeavingCity());
        vandrel::city().removeMapObject(house);
        house->destroy();
        runFrames(30);
    }
}

TEST_F(UpgradePopupTest, CardsOfUpgradesAlsoShowWithoutAList) {
    UpgradePopupAdapter cards([](const UpgradeData&) {});
    cards.setLayer(layer);
    cards.setElements({{.upgrade = "small_living_house_b_1"}});
    const auto card = cards.makeCard(0);
    card->show();
    EXPECT_TRUE(card->isShowing());
    EXPECT_EQ(card->getLayer(), layer);
}

}  // namespace
}  // namespace vandrel
