#include "vandrel/ui/hud/market/MarketController.h"

#include "vandrel/game/CityTest.h"
#include "vandrel/game/map/manipulators/StructureBuyer.h"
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
