#include "vandrel/ui/hud/market/MarketController.h"

#include "quarlo/rig/SlotTextBox.h"
#include "quarlo/ui/elements/ElementRegistry.h"
#include "vandrel/game/CityTest.h"
#include "vandrel/game/map/manipulators/StructureBuyer.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/StructureFactory.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/ui/GameScreensTest.h"
#include "vandrel/ui/Page.h"
#include "vandrel/ui/hud/clubs/billboardPlacement.h"
#include "vandrel/ui/hud/friends/FriendsController.h"

#include <memory>
#include <optional>
#include <string>
#include <utility>

namespace vandrel {
namespace {

struct Town : CityTest {
    using CityTest::makeRoads;
};

class MarketTest : public GameScreensTest {
protected:
    MarketTest() : GameScreensTest(readTables(), Town::makeRoads()) {
        for (const char* file : {"market/market_subcategory_item", "market/market_cancel",
                                 "market/market_item", "bubbles/building_confirm"}) {
            write("ui/" + std::string(file) + ".json", empty);
        }
        market.emplace(ui->getHudController().getLayer());
    }
    ~MarketTest() override { market.reset(); }

    /// With a single tree that everybody may buy, whose card fills the shop.
    void openShop() {
        write("ui/market/market_item.json", R"({
            "bones": [{"name": "root"}],
            "slots": [{"name": "market_shop_item", "bone": "root", "attachment": "card"},
                      {"name": "_text-MARKET_ITEM_PRICE[fs_20]-c", "bone": "root", "attachment": "text"}],
            "skins": {"normal_item": {
                "market_shop_item": {"card": {"name": "green", "width": 5000, "height": 5000}},
                "_text-MARKET_ITEM_PRICE[fs_20]-c": {"text": {"width": 90, "height": 20}}}},
            "animations": {"animation": {}}})");
        tablesToChange().shops.shop["decorations"] = {"trees_1_decor"};
        tablesToChange().structures.find("trees_1_decor")->minLevel = 0;
        wallet().addCoins(1e4);
        market->show();
        runFrames(30);
    }

    std::optional<MarketController> market;
};

TEST_F(MarketTest, WhoeverLacksGemsSeesTheShop) {
    std::string log;
    ui->getWindowController().push(std::make_shared<Page>("Information", log));
    ui->getHudController().neighbours.openTreasure();
    EXPECT_EQ(log, "+Information-Information") << "it would cover the shop";
    EXPECT_EQ(ui->getWindowController().getShown(), nullptr);
    EXPECT_TRUE(market->isActive());
}

TEST_F(MarketTest, LeadsFromThePacksBackToTheGems) {
    getPlayer().setPermanentTrigger(PermanentTriggers::CAN_MOVE_SCROLLER);
    for (const char* id : {"a few", "some", "many", "too many"})
        tablesToChange().shops.packs.push_back({.id = id, .price = 5, .amount = 100, .enabled = true});
    const auto& openTreasure = ui->getHudController().neighbours.openTreasure;
    const auto firstCard = [] { return quarlo::elementRegistry().find("a few")->getWorldPosition().x; };
    openTreasure();
    runFrames(10);
    const double atFirst = firstCard();
    for (const auto& [phase, x] : {std::pair{Touch::Type::down, 300.0}, std::pair{Touch::Type::move, 150.0},
                                   std::pair{Touch::Type::up, 150.0}}) {
        framework.touchInputService.onTouch({.phase = phase, .finger = 0, .position = {x, 280}});
        runFrames(10);
    }
    EXPECT_LT(firstCard(), atFirst - 50);
    openTreasure();
    runFrames(60);
    EXPECT_NEAR(firstCard(), atFirst, 1);
}

TEST_F(MarketTest, SellsNothingThatAFriendsCityWouldKeep) {
    int messages = 0;
    screens().showMessage = [&](const Message&) { ++messages; };
    getPlayer().setGuesting("friend");
    openShop();
    tap(200, 280);
    EXPECT_FALSE(getStructureBuyer().isBuying());
    EXPECT_EQ(messages, 1);
    getPlayer().setGuesting({});
    tap(200, 280);
    EXPECT_TRUE(getStructureBuyer().isBuying());
    EXPECT_EQ(messages, 1);
}

TEST_F(MarketTest, AsksForWhatItsCardsSay) {
    openShop();
    const auto priceOnCard = [] {
        const auto card =
            std::dynamic_pointer_cast<quarlo::Rig>(quarlo::elementRegistry().find("trees_1_decor"));
        const auto* text = card ? card->getTextBox("MARKET_ITEM_PRICE") : nullptr;
        return text ? text->getString() : "";
    };
    EXPECT_EQ(priceOnCard(), "100");
    market->hide();
    quarlo::events().fire(LeavingCity());
    tablesToChange().structures.find("trees_1_decor")->price = 170;  // as the server has it by now
    market->show();
    runFrames(30);
    EXPECT_EQ(priceOnCard(), "170");
}

TEST_F(MarketTest, AClubsBillboardNeedsABuilder) {
    for (const char* file : {"friends", "friends_friend_city"})
        write("ui/main_screen/" + std::string(file) + ".json", empty);
    const auto friends = std::make_shared<FriendsController>(ui->getHudController());
    const auto tree = StructureFactory(getMapController().getMap()).create("trees_1_decor");
    vandrel::city().addMapObject(tree, quarlo::Cell{-10, 40});
    tree->startConstructionTimer(600);
    while (crew().canUseBuilders()) crew().reserveBuilder();
    std::optional<quarlo::Cell> offered;
    Then then;
    screens().offerBuilder = [&](quarlo::Cell construction, Then goOn) {
        offered = construction;
        then = goOn;
    };
    placeBillboard(1, PlacementMessages::toFound(), [](Billboard&) {});
    EXPECT_FALSE(getStructureBuyer().isBuying()) << "it couldn't be confirmed";
    ASSERT_EQ(offered, tree->getCellPos());
    then();
    EXPECT_TRUE(getStructureBuyer().isBuying());
}

TEST_F(MarketTest, WhoeverGoesShoppingWhileAClubWaitsForItsBillboardHasThePanelsAgainAfterwards) {
    ASSERT_TRUE(market->getBuildController().startBuying("billboard_01", {}));
    openShop();
    EXPECT_TRUE(market->isActive());
    tap(200, 280);
    EXPECT_EQ(getStructureBuyer().getStructure()->getId(), "billboard_01");
    EXPECT_FALSE(market->isActive());
}

TEST_F(MarketTest, APlacementGoesOnWhereItWas) {
    wallet().addCoins(1e4);
    const auto resume = [&](double x, double y) {
        market->openStructureBuyer(
            {.info = {{"structureId", "trees_1_decor"}, {"pos", {{"x", x}, {"y", y}}}}});
        return getStructureBuyer().isBuying();
    };
    EXPECT_FALSE(resume(1e300, 100)) << "the record is damaged";
    EXPECT_FALSE(resume(100, -500));
    const auto [x, y] = getMapController().getMap().getGeometry().getWorldPosFromCell({-10, 40});
    EXPECT_TRUE(resume(x, y));
}

}  // namespace
}  // namespace vandrel
