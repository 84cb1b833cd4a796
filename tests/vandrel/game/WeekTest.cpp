#include "support/hours.h"
#include "vandrel/game/ReturningPlayerTest.h"
#include "vandrel/game/map/manipulators/StructureUpgrader.h"
#include "vandrel/game/map/manipulators/purchases.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/Venue.h"
#include "vandrel/game/player/Crew.h"
#include "vandrel/game/player/LevelUps.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"

namespace vandrel {
namespace {

/// Plays a quarter of an hour a day, and does what players do.
class WeekTest : public ReturningPlayerTest {
protected:
    WeekTest() {
        std::vector<pelk::Json> quarter;
        for (int i = 0; i < 12; ++i) {
            const Cell cell{5 + 3 * (i % 4), 30 + 4 * (i / 4)};
            quarter.push_back(i % 2 == 0 ? savedStructure("Venue", "gray_building_venue_2x2", cell)
                                         : savedStructure("Building", "gray_building_residence_2x2", cell));
        }
        setFirstCity(quarter);
    }

    void openForToday() {
        open();
        for (StructureRecord& record : tablesToChange().structures) record.buildTime = 600;
    }
    /// What a parade brings to the houses along its way.
    void parade() {
        for (const auto& building : all<Building>()) building->addImprovedFun(60);
    }
    void harvest() {
        for (const auto& venue : all<Venue>()) venue->harvestCoins();
    }
    void upgradeWhatIsPossible() {
        for (const auto& building : all<Building>()) {
            const Successors successors = getSuccessors(building->getRecord());
            for (const std::string& id : successors.own) {
                const UpgradeData upgrade{.upgrade = id};
                if (whyNotUpgrade(*building) || whyNotUpgrade(*building, upgrade)) continue;
                getStructureUpgrader().startUpgrade(building, upgrade);
                break;
            }
        }
    }
    void openFinished() {
        for (const auto& building : all<Building>()) {
            if (!building->isWorking() && !building->isConstructing()) building->startWorking();
        }
    }

    template <class T>
    static std::vector<std::shared_ptr<T>> all() {
        std::vector<std::shared_ptr<T>> found;
        for (const auto& structure : city().getMapObjects()) {
            if (auto one = std::dynamic_pointer_cast<T>(structure)) found.push_back(std::move(one));
        }
        return found;
    }
    static int busyBuilders() { return crew().getBuilders().total - crew().getBuilders().free; }
    static int constructions() {
        return static_cast<int>(std::ranges::count_if(city().getMapObjects(), &Structure::isConstructing));
    }
};

TEST_F(WeekTest, ACityGrowsFromDayToDay) {
    int upgraded = 0;
    double harvestedOvernight = 0;
    for (int day = 1; day <= 7; ++day) {
        SCOPED_TRACE(day);
        openForToday();
        EXPECT_EQ(playerLevel(), day);
        EXPECT_EQ(busyBuilders(), constructions());
        openFinished();
        const double coins = wallet().getCoins();
        harvest();
        harvestedOvernight += wallet().getCoins() - coins;

        for (int minute = 0; minute < 15; ++minute) {
            parade();
            upgradeWhatIsPossible();
            play(60);
            openFinished();
            harvest();
            EXPECT_GE(wallet().getCoins(), 0);
            EXPECT_EQ(busyBuilders(), constructions());
        }
        levelUps().advanceLevel();
        levelUps().dequeueLevelupPopup();
        play(3);
        city().countStats();
        EXPECT_GE(city().getUpgradedBuildingCount(), upgraded);
        upgraded = city().getUpgradedBuildingCount();
        leave();
        now += 24 * hour;
    }
    EXPECT_EQ(upgraded, 12) << "all houses of the quarter";
    EXPECT_GT(harvestedOvernight, 0);
}

}  // namespace
}  // namespace vandrel
