#include "vandrel/game/player/floatTrade.h"

#include "vandrel/game/CityTest.h"
#include "vandrel/game/player/LevelUps.h"
#include "vandrel/game/player/SectionInventory.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"

namespace vandrel {
namespace {

class FloatTrade : public CityTest {
protected:
    std::string lineUp() {
        std::string ids;
        for (const auto& item : sectionInventory().getFlotillaOrder()) ids += item->getId() + " ";
        return ids;
    }
};

TEST_F(FloatTrade, TheMayorsFloatComesByItselfAndLeads) {
    tidyLineUp();
    EXPECT_EQ(lineUp(), "mayor ");
    giftFlotilla("bikers_1");
    std::ranges::reverse(sectionInventory().getFlotillaOrder());
    tidyLineUp();
    EXPECT_EQ(lineUp(), "bikers_1 mayor ") << "its card stays where the player put it";
    letMayorLead();
    EXPECT_EQ(lineUp(), "mayor bikers_1 ");
    EXPECT_EQ(sectionInventory().getItems().size(), 2u) << "there is only one mayor";
}

TEST_F(FloatTrade, TheStoreTakesTheKeysAndThePriceOfAllSteps) {
    while (playerLevel() < 3) levelUps().advanceLevel();
    wallet().getKeys() = {{"crown", 1}, {"apple", 1}};
    EXPECT_EQ(whyNotBuyFloat("_80s_3"), FloatRefusal::level);
    EXPECT_EQ(whyNotBuyFloat("bikers_3"), FloatRefusal::keys) << "it needs a battery, too";
    wallet().addKey("battery");
    EXPECT_EQ(whyNotBuyFloat("bikers_3"), std::nullopt);

    wallet().addCoins(5000 - wallet().getCoins());
    buyFloat("bikers_3");
    EXPECT_EQ(wallet().getCoins(), 5000 - 3500);
    EXPECT_EQ(wallet().getKeys(), (std::map<std::string, int>{{"apple", 1}, {"battery", 0}, {"crown", 0}}));
}

TEST_F(FloatTrade, AFullLineUpTakesOnlyGifts) {
    tidyLineUp();
    const int slots = sectionInventory().getUnlockedFloatCount();
    for (int i = 1; i < slots; ++i) {
        const auto item = sectionInventory().addItem("bikers_1");
        item->completeConstruction();
        EXPECT_TRUE(addItemToFlotilla(item));
    }
    const auto late = sectionInventory().addItem("bikers_1");
    EXPECT_FALSE(addItemToFlotilla(late)) << "it is still being built";
    late->completeConstruction();
    EXPECT_FALSE(addItemToFlotilla(late)) << "no slot is free";
    const auto gift = giftFlotilla("_80s_1");
    EXPECT_EQ(sectionInventory().getFlotillaOrder().back(), gift);

    sectionInventory().use(gift);
    tidyLineUp();
    EXPECT_EQ(static_cast<int>(sectionInventory().getFlotillaOrder().size()), slots)
        << "a gift joins one parade";
}

TEST_F(FloatTrade, ThoseBehindASpentFloatStayInTheSavedLineUp) {
    tidyLineUp();
    const auto gift = giftFlotilla("_80s_1");
    giftFlotilla("bikers_1");
    sectionInventory().use(gift);
    EXPECT_EQ(lineUp(), "mayor bikers_1 ");
    EXPECT_EQ(sectionInventory().serialize()["flotillaOrder"], pelk::Json({1, 2}));
}

TEST_F(FloatTrade, AnUpgradeKeepsItsPlaceAndCostsOneStep) {
    tidyLineUp();
    wallet().addCoins(500);
    upgradeFloat(giftFlotilla("bikers_1"));
    EXPECT_EQ(lineUp(), "mayor bikers_2 ");
    EXPECT_EQ(wallet().getCoins(), 0);
}

}  // namespace
}  // namespace vandrel
