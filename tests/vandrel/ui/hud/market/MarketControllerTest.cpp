#include "vandrel/ui/hud/market/MarketController.h"

#include "vandrel/game/CityTest.h"
#include "vandrel/game/map/manipulators/StructureBuyer.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/ui/GameScreensTest.h"
#include "vandrel/ui/Page.h"

#include <optional>
#include <string>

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
            "slots": [{"name": "market_shop_item", "bone": "root", "attachment": "card"}],
            "skins": {"normal_item": {"market_shop_item":
                {"card": {"name": "green", "width": 5000, "height": 5000}}}},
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
