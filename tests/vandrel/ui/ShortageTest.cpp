#include "vandrel/game/CityTest.h"
#include "vandrel/game/map/manipulators/StructureUpgrader.h"
#include "vandrel/game/map/manipulators/purchases.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/player/Crew.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/paying.h"
#include "vandrel/ui/GameScreensTest.h"
#include "vandrel/ui/Page.h"
#include "vandrel/ui/answerGame.h"
#include "vandrel/ui/popups/UpgradeBuildersCapPopup.h"

namespace vandrel {
namespace {

class Shortages : public GameScreensTest {
protected:
    struct Town : CityTest {
        using CityTest::makeRoads;
    };

    Shortages() : GameScreensTest(readTables(), Town::makeRoads()) {
        // Both popups with their button in the middle.
        const std::string shortagePanel =
            drawn({.pictures = {{"get_coins_clickable", {300, 100}}, {"store_clickable", {300, 100}}},
                   .animations = {"appear", "animation", "hide"}});
        write("ui/popups/popup_not_enough_coins.json", shortagePanel);
        write("ui/popups/popup_not_enough_gems.json", shortagePanel);
        ui->getHudController().neighbours.openTreasure = [this] { ++visits; };
        answerGame(screens());
    }

    void touch(Touch::Type phase, int finger) {
        framework.touchInputService.onTouch({.phase = phase, .finger = finger, .position = {200, 150}});
    }
    void tapButton() { tap(200, 150); }

    int visits = 0;
};

TEST_F(Shortages, LeadToTheShopWhenTheScreenThatAskedHasClosed) {
    std::string log;
    const auto workshop = std::make_shared<Page>("Workshop", log);
    ui->getWindowController().push(std::make_shared<Page>("Book", log));
    ui->getWindowController().push(workshop);
    ui->getHudController().neighbours.openTreasure = [&] { log += " shop"; };
    log.clear();
    wallet().payPremium(wallet().getPremium());
    withCoins(wallet().getCoins() + 1000, [] {}, [&] { ui->getWindowController().remove(*workshop); });
    runFrames(10);
    tapButton();
    EXPECT_EQ(log, "") << "gems are missing, too";
    tapButton();
    EXPECT_EQ(log, "-Workshop+Book shop") << "others stay where they are";
    EXPECT_FALSE(ui->getPopupController().isShowing());
}

TEST_F(Shortages, AreBoughtOnceAndTheActionGoesOn) {
    constexpr double price = 1000;
    struct Case {
        const char* name;
        double gems;
        std::function<void()> act;
        double coinsLeft, gemsLeft;
        int deeds, visits;
    };
    const Case cases[] = {
        {"one tap", 10, [&] { tapButton(); }, price, 8, 1, 0},
        {"a second tap comes too late", 10,
         [&] {
             tapButton();
             tapButton();
         },
         price, 8, 1, 0},
        {"two fingers at once", 10,
         [&] {
             for (const Touch::Type phase : {Touch::Type::down, Touch::Type::up}) {
                 touch(phase, 0);
                 touch(phase, 1);
             }
             runFrames(30);
         },
         price, 8, 1, 0},
        {"another popup covers it for a while", 10,
         [&] {
             std::string log;
             ui->getPopupController().push(std::make_shared<Page>("Gift", log));
             runFrames(10);
             ui->getPopupController().pop();
             runFrames(10);
             tapButton();
         },
         price, 8, 1, 0},
        {"the coins come in meanwhile", 10,
         [&] {
             wallet().addCoins(2 * price);
             tapButton();
         },
         2 * price, 10, 1, 0},
        {"too few gems", 1, [&] { tapButton(); }, 0, 1, 0, 0},
        {"too few gems lead to the shop", 1,
         [&] {
             tapButton();
             tapButton();
         },
         0, 1, 0, 1},
    };
    for (const Case& c : cases) {
        wallet().addCoins(-wallet().getCoins());
        wallet().addPremium(c.gems - wallet().getPremium());
        int deeds = 0;
        visits = 0;
        withCoins(price, [&] { ++deeds; });
        runFrames(10);
        c.act();
        EXPECT_EQ(deeds, c.deeds) << c.name;
        EXPECT_EQ(visits, c.visits) << c.name;
        EXPECT_EQ(wallet().getCoins(), c.coinsLeft) << c.name;
        EXPECT_EQ(wallet().getPremium(), c.gemsLeft) << c.name;
        while (ui->getPopupController().pop()) {
        }
        runFrames(10);
    }
}

TEST_F(Shortages, OfBuildersEndForGemsAndTheHouseIsBegun) {
    const Drawing panel{.pictures = {{"buy_builder_clickable", {300, 100}}, {"buy_clickable", {300, 100}}},
                        .animations = {"appear", "animation", "idle", "hide"},
                        .skins = {"active_builder", "plus_one_builder"}};
    for (const char* file : {"not_enough_builders", "hire_builder", "hire_builder_icon"})
        write("ui/popups/popup_" + std::string(file) + ".json", drawn(panel));
    const auto place = [](const char* id, quarlo::Cell cell) {
        const auto structure = StructureFactory(getMapController().getMap()).create(id);
        vandrel::city().addMapObject(structure, cell);
        return structure;
    };
    const auto build = [this](const std::shared_ptr<Structure>& grey) {
        const std::string house = getSuccessors(grey->getRecord()).own.front();
        tablesToChange().structures.find(house)->buildTime = 600;
        getStructureUpgrader().startUpgrade(grey, {.upgrade = house}, {.ignoresFun = true});
        runFrames(30);
    };
    const auto home = place("small_living_house_b_1", {10, 40});
    const auto first = place("gray_building_venue_2x2", {10, 44});
    const auto second = place("gray_building_venue_2x2", {10, 48});
    tablesToChange().misc.freeRushBuildings = 0;
    wallet().addCoins(1e6);
    wallet().addPremium(100 - wallet().getPremium());
    home->startConstructionTimer(3600);
    while (crew().canUseBuilders()) crew().reserveBuilder();

    build(first);
    EXPECT_FALSE(first->isConstructing());
    tapButton();  // "Buy"
    EXPECT_FALSE(home->isConstructing());
    EXPECT_TRUE(first->isConstructing());
    EXPECT_EQ(wallet().getPremium(), 100 - 11);

    Screen::open<UpgradeBuildersCapPopup>();
    runFrames(30);
    tapButton();  // "Hire"
    EXPECT_EQ(wallet().getPremium(), 100 - 11 - 20);
    build(second);
    EXPECT_TRUE(second->isConstructing());
    EXPECT_FALSE(ui->getPopupController().isShowing());
}

}  // namespace
}  // namespace vandrel
