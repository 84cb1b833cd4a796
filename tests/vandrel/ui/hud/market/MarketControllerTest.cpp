#include "vandrel/ui/hud/market/MarketController.h"

#include "vandrel/ui/GameScreensTest.h"
#include "vandrel/ui/Page.h"

#include <string>

namespace vandrel {
namespace {

TEST_F(GameScreensTest, WhoeverLacksGemsSeesTheShop) {
    for (const char* file : {"market/market_subcategory_item", "market/market_cancel", "market/market_item",
                             "bubbles/building_confirm"}) {
        write("ui/" + std::string(file) + ".json", empty);
    }
    MarketController market(ui->getHudController().getLayer());
    std::string log;
    ui->getWindowController().push(std::make_shared<Page>("Information", log));
    ui->getHudController().neighbours.openTreasure();
    EXPECT_EQ(log, "+Information-Information") << "it would cover the shop";
    EXPECT_EQ(ui->getWindowController().getShown(), nullptr);
    EXPECT_TRUE(market.isActive());
}

}  // namespace
}  // namespace vandrel
