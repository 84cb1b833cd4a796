#include "vandrel/game/player/floatTrade.h"

#include "vandrel/game/CityTest.h"

namespace vandrel {
namespace {

class FloatTrade : public CityTest {
protected:
    std::string lineUp() {
        std::string ids;
        for (const auto& item : player().getSectionInventory().getFlotillaOrder()) ids += item->getId() + " ";
        return ids;
    }
};

TEST_F(FloatTrade, TheMayorsFloatComesByItselfAndLeads) {
    tidyLineUp();
    EXPECT_EQ(lineUp(), "mayor ");
    giveFloat("bikers_1");
    std::ranges::reverse(player().getSectionInventory().getFlotillaOrder());
    tidyLineUp();
    EXPECT_EQ(lineUp(), "mayor bikers_1 ");
    EXPECT_EQ(player().getSectionInventory().getItems().size(), 2u) << "there is only one mayor";
}

TEST_F(FloatTrade, TheStoreTakesTheKeysAndThePriceOfAllSteps) {
    while (player().getLevel() < 3) player().advanceLevel();
    player().getKeys() = {{"crown", 1}, {"apple", 1}};
    EXPECT_EQ(whyNotBuyFloat("_80s_3"), FloatRefusal::level);
    EXPECT_EQ(whyNotBuyFloat("bikers_3"), FloatRefusal::keys) << "it needs a battery, too";
    player().addKey("battery");
    EXPECT_EQ(whyNotBuyFloat("bikers_3"), std::nullopt);

    player().addCoins(5000 - player().getCoins());
    buyFloat("bikers_3");
    EXPECT_EQ(player().getCoins(), 5000 - 3500);
    EXPECT_EQ(player().getKeys(), (std::map<std::string, int>{{"apple", 1}, {"battery", 0}, {"crown", 0}}));
}

TEST_F(FloatTrade, AFullLineUpTakesOnlyGifts) {
    tidyLineUp();
    const int slots = player().getSectionInventory().getUnlockedFloatCount();
    for (int i = 1; i < slots; ++i) {
        const auto item = player().getSectionInventory().addItem("bikers_1");
        item->completeConstruction();
        EXPECT_TRUE(joinLineUp(item));
    }
    const auto late = player().getSectionInventory().addItem("bikers_1");
    EXPECT_FALSE(joinLineUp(late)) << "it is still being built";
    late->completeConstruction();
    EXPECT_FALSE(joinLineUp(late)) << "no slot is free";
    const auto gift = giveFloat("_80s_1");
    EXPECT_EQ(player().getSectionInventory().getFlotillaOrder().back(), gift);

    player().getSectionInventory().use(gift);
    tidyLineUp();
    EXPECT_EQ(static_cast<int>(player().getSectionInventory().getFlotillaOrder().size()), slots)
        << "a gift joins one parade";
}

TEST_F(FloatTrade, ThoseBehindASpentFloatStayInTheSavedLineUp) {
    tidyLineUp();
    const auto gift = giveFloat("_80s_1");
    giveFloat("bikers_1");
    player().getSectionInventory().use(gift);
    EXPECT_EQ(lineUp(), "mayor bikers_1 ");
    EXPECT_EQ(player().getSectionInventory().serialize()["flotillaOrder"], pelk::Json({1, 2}));
}

TEST_F(FloatTrade, AnUpgradeKeepsItsPlaceAndCostsOneStep) {
    tidyLineUp();
    player().addCoins(500);
    upgradeFloat(giveFloat("bikers_1"));
    EXPECT_EQ(lineUp(), "mayor bikers_2 ");
    EXPECT_EQ(player().getCoins(), 0);
}

}  // namespace
}  // namespace vandrel
