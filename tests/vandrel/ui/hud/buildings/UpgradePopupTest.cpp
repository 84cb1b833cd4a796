/*
 * Opens the upgrade popup for buildings in a test city and tries its parts: the web page behind
 * its information button, the choice of new looks and the cards of upgrades. The fixture works
 * with the real tables and writes drawings without content for the popup. Tests that have to hit
 * something write a larger drawing over them before anything is opened. Houses are created by the
 * factory and put into the city before the popup opens for them.
 */
#include "vandrel/ui/hud/buildings/UpgradePopup.h"

#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/CityTest.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/ui/GameScreensTest.h"
#include "vandrel/ui/hud/buildings/UpgradePopupAdapter.h"
#include "vandrel/ui/hud/buildings/looks.h"

#include <algorithm>

namespace vandrel {
namespace {

// Makes makeRoads public, so that the fixture can call it although it derives from another class.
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
        // The names of screens gathered so far are dropped after this, so that the search below
        // finds just the popup of this house.
        vandrel::city().addMapObject(house, Cell{10, 40});
        (void)takeScreens();
        Screen::open<UpgradePopup>(house);
        runFrames(30);
        EXPECT_NE(takeScreens().find("Info Popup"), std::string::npos) << id;
        // The popup has to close before its house is taken away. The cell must be free again too,
        // as the next house goes to the same one.
        quarlo::events().fire(LeavingCity());
        vandrel::city().removeMapObject(house);
        house->destroy();
        runFrames(30);
    }
}

TEST_F(UpgradePopupTest, ItsWebPageGoesWithIt) {
    // Stands in for the browser and writes into the test's flag whether a page is showing.
    struct Page : pelk::Browser {
        explicit Page(bool& isOpen) : isOpen(isOpen) {}
        [[nodiscard]] bool canOpen(const std::string&) const override { return true; }
        bool open(const std::string&) override { return true; }
        bool show(const pelk::Rect&, const std::string&) override { return isOpen = true; }
        void hide() override { isOpen = false; }
        bool& isOpen;
    };
    bool isOpen = false;
    stage.platform.outside.browser = std::make_unique<Page>(isOpen);
    // The button measures 900 by 900, so the tap below hits it without knowing its exact place.
    write("ui/popups/popup_building.json",
          drawn({.pictures = {{"information", {900, 900}}}, .animations = {"animation"}}));
    const std::string id = "small_living_house_b_1";
    tablesToChange().structures.find(id)->infotext = {.link = "https://houses.example", .texts = {{}}};
    const auto house =
        std::dynamic_pointer_cast<Building>(StructureFactory(getMapController().getMap()).create(id));
    vandrel::city().addMapObject(house, Cell{10, 40});
    Screen::open<UpgradePopup>(house);
    runFrames(30);
    tap(200, 150);
    EXPECT_TRUE(isOpen);
    quarlo::events().fire(LeavingCity());
    EXPECT_FALSE(isOpen);
}

TEST_F(UpgradePopupTest, ANewLookIsANewLook) {
    const auto house = StructureFactory(getMapController().getMap()).create("small_living_house_b_1");
    StructureRecord colourful = house->getRecord();
    colourful.colors = {.saturation = {1, 5}, .lightness = {}};
    using Looks = std::vector<Look>;
    // The look that the house has already is left out. Of 1 and 5 just 5 remains, and as two cards
    // are asked for, it comes twice.
    EXPECT_EQ(getRandomColors(colourful, 2, lookOf(*house)), (Looks{{"saturation", 5}, {"saturation", 5}}));
    house->setHSV("saturation", 5);
    // Now the house has 5, so 1 is what remains.
    EXPECT_EQ(getRandomColors(colourful, 1, lookOf(*house)), (Looks{{"saturation", 1}}));

    // One saturation and three lightnesses make four looks, just enough for four cards without a
    // repetition.
    colourful.colors = {.saturation = {1}, .lightness = {2, 3, 4}};
    // The choice is random, so a single round could pass by luck.
    for (int time = 0; time < 50; ++time) {
        const Looks looks = getRandomColors(colourful, 4);
        for (const Look& look : looks) EXPECT_EQ(std::ranges::count(looks, look), 1) << "one card each";
    }
}

TEST_F(UpgradePopupTest, CardsOfUpgradesAlsoShowWithoutAList) {
    UpgradePopupAdapter cards([](const UpgradeData&) {});
    // No list is there to take the card in, so the layer given here must reach it through the
    // adapter.
    cards.setLayer(layer);
    cards.setElements({{.upgrade = "small_living_house_b_1"}});
    const auto card = cards.makeCard(0);
    card->show();
    EXPECT_TRUE(card->isShowing());
    EXPECT_EQ(card->getLayer(), layer);
}

TEST_F(UpgradePopupTest, AFingerThatMovesTheCardsBuysNoUpgrade) {
    // The card is larger than the list of 400 by 300, so each touch at this height lands on one.
    write("ui/popups/building_upgrade_item.json",
          drawn({.pictures = {{"market_shop_item", {500, 400}}},
                 .animations = {"show", "idle", "show_alone", "idle_alone"}}));
    int chosen = 0;
    const auto cards = std::make_shared<UpgradePopupAdapter>([&](const UpgradeData&) { ++chosen; });
    // Twenty cards are far more than the list can show, which leaves it room to move.
    cards->setElements(std::vector<UpgradeData>(20, {.upgrade = "balloon_stand_decor"}));
    getPopupController().push(quarlo::UIFactory().createUI(
        {.size = {400, 300},
         .children = {{.size = {400, 300}, .scroll = quarlo::ScrollSettings{.adapter = cards}}}}));
    runFrames(30);

    // Each phase gets a frame of its own, so that the list sees the finger move.
    const auto touch = [&](Touch::Type phase, double x) {
        framework.touchInputService.onTouch({.phase = phase, .finger = 0, .position = {x, 40}});
        runFrames(1);
    };
    touch(Touch::Type::down, 200);
    touch(Touch::Type::move, 160);
    touch(Touch::Type::up, 160);
    EXPECT_EQ(chosen, 0) << "it moved them";
    // One frame after the release the cards still glide, and the tap that follows only halts them.
    runFrames(1);
    tap(200, 40);
    EXPECT_EQ(chosen, 0) << "it stopped them";
    // After 60 frames they are at rest, and the same tap chooses one.
    runFrames(60);
    tap(200, 40);
    EXPECT_EQ(chosen, 1);
}

}  // namespace
}  // namespace vandrel
