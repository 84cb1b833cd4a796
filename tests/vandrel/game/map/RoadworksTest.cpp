#include "vandrel/game/CityTest.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/map/street/Roadworks.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/player/Crew.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"

#include <vector>

namespace vandrel {
namespace {

/// A house on the street, which runs on its lower right, beyond the pavement.
class RoadworksTest : public CityTest {
protected:
    static constexpr Cell houseCell{-2, 40};

    RoadworksTest() {
        kind("shell", "building").upgrades = {"house"};
        kind("house", "building").level = 3;
        tablesToChange().roadworks.levelGate = playerLevel();
    }

    /// The shell becomes a house: by gems, or in its time, and then the player opens it.
    void upgrade(Opening opening) {
        const auto shell = place("shell", houseCell);
        crew().reserveBuilder();
        shell->startConstructionTimer(10, UpgradeData{.upgrade = "house"});
        if (opening == Opening::atOnce) return shell->completeBuilding();
        getPlayer().setPermanentTrigger(PermanentTriggers::MANUAL_FINISH_CONSTRUCTION, true);
        shell->update(11);
        EXPECT_TRUE(sites().empty()) << "nobody digs before the house is open";
        std::dynamic_pointer_cast<Building>(city().structureAt(houseCell))->startWorking();
    }
    [[nodiscard]] static std::vector<std::shared_ptr<Roadworks>> sites() {
        return getRoadworksController().getRoadworks();
    }
};

TEST_F(RoadworksTest, FollowTheUpgradeThatTookItsTime) {
    struct Case {
        const char* name;
        int levelsMissing;
        Opening opening;
        std::size_t sites;
    };
    const Case cases[] = {
        {"too early in the game", 1, Opening::byPlayer, 0},
        {"whoever pays has a free street", 0, Opening::atOnce, 0},
        {"whoever waits finds it dug up", 0, Opening::byPlayer, 1},
    };
    for (const Case& c : cases) {
        tablesToChange().roadworks.levelGate = playerLevel() + c.levelsMissing;
        upgrade(c.opening);
        EXPECT_EQ(sites().size(), c.sites) << c.name;
        const auto house = city().structureAt(houseCell);
        ASSERT_TRUE(house) << c.name;
        EXPECT_EQ(house->getId(), "house") << c.name;
        if (c.sites == 0) city().removeMapObject(house);
    }

    const auto works = sites().front();
    EXPECT_EQ(getMapController().getMap().getObjectOnCell({0, works->getCellPos().y}), works)
        << "it covers the whole width";
    const RoadworksSettings& settings = tables().roadworks;
    EXPECT_NEAR(works->getRemovalTime() - gameClock().getTime(),
                settings.minAppearTime + settings.playerLevelMultiplier * playerLevel() +
                    settings.buildingLevelMultiplier * 3,
                5);
}

TEST_F(RoadworksTest, EndForTheirPriceOnce) {
    upgrade(Opening::byPlayer);
    const auto works = sites().front();
    const Cell cell = works->getCellPos();
    const double price = works->getSpeedUpPrice();
    ASSERT_GT(price, 0);

    getRoadworksController().speedUp(works);
    EXPECT_FALSE(sites().empty()) << "without the coins they stay";

    wallet().addCoins(3 * price);
    const double coins = wallet().getCoins();
    getRoadworksController().speedUp(works);
    EXPECT_NEAR(wallet().getCoins(), coins - price, 5);
    EXPECT_FALSE(getMapController().getMap().getObjectOnCell(cell)) << "the street is free again";
    const double left = wallet().getCoins();
    getRoadworksController().speedUp(works);
    EXPECT_EQ(wallet().getCoins(), left) << "a second tap finds nothing to pay for";
}

}  // namespace
}  // namespace vandrel
