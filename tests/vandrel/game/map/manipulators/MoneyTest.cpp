#include "pelk/outside/Outside.h"
#include "quarlo/base/Random.h"
#include "quarlo/system/Analytics.h"
#include "vandrel/game/CityTest.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/reports.h"
#include "vandrel/game/map/manipulators/StructureSeller.h"
#include "vandrel/game/map/manipulators/builders.h"
#include "vandrel/game/map/manipulators/purchases.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/Venue.h"
#include "vandrel/game/player/Crew.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/Scores.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/packs.h"
#include "vandrel/game/player/paying.h"

#include <gmock/gmock.h>

#include <functional>
#include <string>
#include <vector>

namespace vandrel {
namespace {

constexpr Cell houseCell{-6, 40}, lampCell{-2, 36};

/// A town with fun in which lamps, a shell, its cafés and their successors are sold, and a player with three
/// builders.
class Money : public CityTest {
protected:
    Money() {
        kind("park", "structure", {1, 1}).funCircleScale = 10;
        StructureRecord& lamp = kind("lamp", "improvement", {1, 1});
        lamp.variations.front().front().cells = {StructureMap::TILE::OpenSidewalk};
        lamp.price = 150;
        lamp.buildTime = 60;
        addHouse("gray_building_venue_2x2", 0, 0, {"cafe_1", "bar_1"});
        addHouse("cafe_1", 1, 1000, {"cafe_2"});
        addHouse("bar_1", 1, 2000, {"bar_2"});
        addHouse("cafe_2", 2, 4000, {});
        addHouse("bar_2", 2, 5000, {});
        tablesToChange().misc.freeRushBuildings = 0;
        tablesToChange().misc.demolishUnlockLevel = 0;
        getPlayer().setPermanentTrigger(PermanentTriggers::DISABLE_UPGRADING, false);
        getPlayer().setPermanentTrigger(PermanentTriggers::CAN_DEMOLISH, true);
        getPlayer().setPermanentTrigger(PermanentTriggers::MANUAL_FINISH_CONSTRUCTION, false);
        for (const Cell cell : {Cell{-8, 30}, {-8, 44}}) place<Structure>("park", cell);
    }

    void addHouse(const std::string& id, int level, int price, std::vector<std::string> upgrades) {
        StructureRecord& house =
            tables().structures.contains(id) ? *tablesToChange().structures.find(id) : kind(id, "venue");
        house.variations = {{{.size = {2, 2}}}};
        house.level = level;
        house.price = price;
        house.minLevel = 0;
        house.buildTime = 600;
        house.upgrades = std::move(upgrades);
        house.colors = ColorVariants{{1, 2}, {3}};
        house.funCircleScale = 0;
        house.canCollect = true;
        house.maxCoins = 0;
        house.funStart = house.funCapacity = 1;
    }
    void give(double coins, double gems) {
        wallet().addCoins(coins - wallet().getCoins());
        wallet().addPremium(gems - wallet().getPremium());
    }
    std::shared_ptr<Structure> at(Cell cell) { return city().structureAt(cell); }
    /// Whoever is asked buys what is missing; `then` runs a frame later, as from a button.
    void acceptOffers() {
        screens().offerCoins = [](double price, const Then& then, const Then&) {
            pelk::performAfterDelay(0, [price, then] {
                if (buyMissingCoins(price) == Gems::enough) then();
            });
        };
        screens().offerBuilder = [](Cell cell, const Then& then) {
            pelk::performAfterDelay(0, [cell, then] {
                if (finishForGems(cell) == Gems::enough) then();
            });
        };
    }
    /// As the server's configuration changes it.
    static void price(const std::string& id, int coins) {
        tablesToChange().structures.find(id)->price = coins;
    }
    void buyLamp(Cell cell) {
        ASSERT_TRUE(getStructureBuyer().start("lamp"));
        getStructureBuyer().setPosition(cell);
    }
    std::shared_ptr<Structure> house() { return at(houseCell); }

    struct Case {
        const char* name;
        double coins, gems;
        std::function<void()> play;
        double coinsLeft, gemsLeft;
        int freeBuilders;
        const char* onHouseCell = "gray_building_venue_2x2";
    };
    /// Each case begins with a shell on `houseCell`, free builders and the usual prices.
    void play(const std::vector<Case>& cases) {
        for (const Case& c : cases) {
            SCOPED_TRACE(c.name);
            prepareTown();
            give(c.coins, c.gems);
            c.play();
            EXPECT_EQ(wallet().getCoins(), c.coinsLeft);
            EXPECT_EQ(wallet().getPremium(), c.gemsLeft);
            EXPECT_EQ(crew().getBuilders().free, c.freeBuilders);
            ASSERT_TRUE(house());
            EXPECT_EQ(house()->getId(), c.onHouseCell);
            if (getStructureBuyer().isBuying()) getStructureBuyer().abort();
        }
    }

private:
    void prepareTown() {
        for (const Cell cell : {houseCell, lampCell}) {
            if (const auto old = at(cell)) {
                city().removeMapObject(old);
                old->destroy();
            }
        }
        place<Building>("gray_building_venue_2x2", houseCell)->setFun({1, 1});
        while (crew().getBuilders().free < crew().getBuilders().total) crew().releaseBuilder();
        acceptOffers();
        price("lamp", 150);
        price("cafe_1", 1000);
    }
};

TEST_F(Money, GoesOnceForALampAndNeverForNothing) {
    play({
        {"a lamp for the last coin", 150, 0,
         [&] {
             buyLamp(lampCell);
             EXPECT_TRUE(getStructureBuyer().confirm());
         },
         0, 0, 2},
        {"a coin too few", 149, 0,
         [&] {
             buyLamp(lampCell);
             EXPECT_FALSE(getStructureBuyer().confirm());
         },
         149, 0, 3},
        {"confirmed twice", 400, 0,
         [&] {
             buyLamp(lampCell);
             EXPECT_TRUE(getStructureBuyer().confirm());
             EXPECT_FALSE(getStructureBuyer().confirm());
         },
         250, 0, 2},
        {"given up", 400, 0,
         [&] {
             buyLamp(lampCell);
             getStructureBuyer().abort();
         },
         400, 0, 3},
        {"on a street", 400, 0,
         [&] {
             buyLamp({0, 36});
             EXPECT_FALSE(getStructureBuyer().confirm());
         },
         400, 0, 3},
        {"where there is no fun", 400, 0,
         [&] {
             buyLamp({15, 36});
             EXPECT_FALSE(getStructureBuyer().confirm());
         },
         400, 0, 3},
        {"left for another city", 400, 0,
         [&] {
             buyLamp(lampCell);
             quarlo::events().fire(LeavingCity());
             EXPECT_FALSE(getStructureBuyer().confirm());
         },
         400, 0, 3},
        {"a lamp sold twice", 400, 0,
         [&] {
             buyLamp(lampCell);
             getStructureBuyer().confirm();
             const auto lamp = at(lampCell);
             StructureSeller::sell(lamp);
             EXPECT_TRUE(at(lampCell)) << "while it is being built";
             lamp->completeBuilding();
             StructureSeller::sell(lamp);
             StructureSeller::sell(lamp);
         },
         325, 0, 3},
        {"the price rises while the lamp is at the finger", 400, 0,
         [&] {
             buyLamp(lampCell);
             price("lamp", 300);
             EXPECT_TRUE(getStructureBuyer().confirm());
         },
         100, 0, 2},
        {"the price rises above what the player has", 200, 0,
         [&] {
             buyLamp(lampCell);
             price("lamp", 300);
             EXPECT_FALSE(getStructureBuyer().confirm());
         },
         200, 0, 3},
        {"a lamp that got cheaper is no source of coins", 400, 0,
         [&] {
             buyLamp(lampCell);
             price("lamp", 10);
             getStructureBuyer().confirm();
             at(lampCell)->completeBuilding();
             price("lamp", 5000);
             StructureSeller::sell(at(lampCell));
         },
         395, 0, 3},
    });
}

TEST_F(Money, GoesOnceForAHouseAndNeverForNothing) {
    const UpgradeData cafe{.upgrade = "cafe_1"}, bar{.upgrade = "bar_1", .different = true};
    /// With less than is worth a bubble.
    const auto fillTill = [this](double coins) {
        StructureRecord& record = *tablesToChange().structures.find("gray_building_venue_2x2");
        record.maxCoins = coins;
        std::dynamic_pointer_cast<Venue>(house())->fill();
        record.maxCoins = 100 * coins;
    };
    play({
        {"the till of a venue that is rebuilt", 5000, 0,
         [&] {
             fillTill(300);
             getStructureUpgrader().startUpgrade(house(), cafe);
         },
         4300, 0, 2},
        {"the till of one that is pulled down", 10, 0,
         [&] {
             fillTill(300);
             getStructureUpgrader().demolish(house());
             getStructureUpgrader().buildFromFoundation(house(), StructureUpgrader::Shell::venue);
         },
         310, 0, 3},
        {"an upgrade tapped twice", 5000, 0,
         [&] {
             getStructureUpgrader().startUpgrade(house(), cafe);
             getStructureUpgrader().startUpgrade(house(), cafe);
         },
         4000, 0, 2},
        {"another kind is dearer", 5000, 0, [&] { getStructureUpgrader().startUpgrade(house(), bar); }, 2000,
         0, 2},
        {"another kind at the price of the next level", 5000, 0,
         [&] { getStructureUpgrader().startUpgrade(house(), {.upgrade = "bar_1"}); }, 5000, 0, 3},
        {"what it can't become", 9000, 0,
         [&] { getStructureUpgrader().startUpgrade(house(), {.upgrade = "bar_2"}); }, 9000, 0, 3},
        {"an upgrade that is given, in a sad street", 5000, 0,
         [&] {
             std::dynamic_pointer_cast<Building>(house())->setFun({0, 1});
             EXPECT_FALSE(canUpgrade(*house()));
             getStructureUpgrader().startUpgrade(house(), cafe, {.isFree = true});
             EXPECT_FALSE(house()->isConstructing());
             EXPECT_TRUE(canUpgrade(*house(), true));
             getStructureUpgrader().startUpgrade(house(), cafe, {.isFree = true, .ignoresFun = true});
         },
         5000, 0, 2},
        {"missing coins are bought, and the upgrade goes on", 200, 10,
         [&] {
             getStructureUpgrader().startUpgrade(house(), cafe);
             runFrames(2);
         },
         0, 8, 2},
        {"too few gems for the coins", 200, 1,
         [&] {
             getStructureUpgrader().startUpgrade(house(), cafe);
             runFrames(2);
         },
         200, 1, 3},
        {"what is bought twice is there twice", 200, 10,
         [&] {
             getStructureUpgrader().startUpgrade(house(), cafe);
             getStructureUpgrader().startUpgrade(house(), cafe);
             runFrames(2);
         },
         1000, 6, 2},
        {"the coins came in meanwhile", 200, 10,
         [&] {
             getStructureUpgrader().startUpgrade(house(), cafe);
             wallet().addCoins(900);
             runFrames(2);
         },
         100, 10, 2},
        {"new colours of a shell", 900, 0, [&] { getStructureUpgrader().customize(house(), "lightness", 3); },
         900, 0, 3},
        {"a house under construction can't be pulled down", 1000, 0,
         [&] {
             getStructureUpgrader().startUpgrade(house(), cafe);
             getStructureUpgrader().demolish(house());
         },
         0, 0, 2},
        {"a price that rises while the missing coins are offered is offered, too", 200, 10,
         [&] {
             getStructureUpgrader().startUpgrade(house(), cafe);
             price("cafe_1", 1500);
             runFrames(4);
         },
         0, 7, 2},
        {"a plot costs nothing, and neither does a new shell", 10, 0,
         [&] {
             getStructureUpgrader().demolish(house());
             getStructureUpgrader().buildFromFoundation(house(), StructureUpgrader::Shell::venue);
         },
         10, 0, 3},
    });
}

TEST_F(Money, GoesOnceForWhatGemsBuyAndNeverForNothing) {
    const UpgradeData cafe{.upgrade = "cafe_1"};
    play({
        {"a rush is paid once, by its price tag", 1000, 20,
         [&] {
             getStructureUpgrader().startUpgrade(house(), cafe);
             wallet().addPremium(getCompletionPremiumPrice(*house()));
             EXPECT_EQ(finishForGems(houseCell), Gems::enough);
             EXPECT_EQ(finishForGems(houseCell), Gems::enough) << "there is nothing left to pay for";
         },
         0, 20, 3, "cafe_1"},
        {"a rush that came too late", 1000, 20,
         [&] {
             getStructureUpgrader().startUpgrade(house(), cafe);
             house()->update(600);
             EXPECT_EQ(finishForGems(houseCell), Gems::enough);
         },
         0, 20, 3, "cafe_1"},
        {"a pack of coins tapped once too often", 0, 15,
         [&] {
             const ShopPack coins{.type = PackType::coins, .price = 10, .amount = 1000};
             buyPack(coins);
             buyPack(coins);
         },
         1000, 5, 3},
        {"stamina that is full", 0, 15, [&] { buyPack({.type = PackType::stamina, .price = 10}); }, 0, 15, 3},
        {"a boost while one is at work", 0, 25,
         [&] {
             const ShopPack boost{.type = PackType::boost, .price = 10, .duration = 60, .boost = 2};
             buyPack(boost);
             buyPack(boost);
         },
         0, 15, 3},
        {"the next builder is dearer", 0, 25,
         [&] {
             EXPECT_EQ(hireBuilder(), Gems::enough);
             EXPECT_EQ(hireBuilder(), Gems::tooFew);
         },
         0, 5, 4},
    });
}

TEST_F(Money, ReportsSayWhatWasBought) {
    std::vector<std::string> told;
    platform.outside = pelk::desktopOutside([&](const std::string& call) {
        if (call.starts_with("analytics.") || call.starts_with("social.report")) told.push_back(call);
    });
    quarlo::analytics().start("UA-1");
    platform.outside.social->login(pelk::SocialNetwork::googlePlay, true, [](bool) {});
    platform.outside.social->login(pelk::SocialNetwork::gameCenter, true, [](bool) {});
    give(10000, 100);
    place<Building>("gray_building_venue_2x2", houseCell)->setFun({1, 1});
    told.clear();

    getStructureUpgrader().startUpgrade(at(houseCell), {.upgrade = "cafe_1"});
    EXPECT_EQ(finishForGems(houseCell), Gems::enough);
    buyLamp(lampCell);
    EXPECT_TRUE(getStructureBuyer().confirm());
    EXPECT_EQ(finishForGems(lampCell), Gems::enough);
    buyPack({.type = PackType::coins, .price = 1, .amount = 100});
    buyPack({.type = PackType::boost, .price = 1, .duration = 60, .boost = 2});

    using testing::Contains, testing::HasSubstr, testing::Not;
    EXPECT_THAT(told, Contains("analytics.event Building Upgrade cafe_1 1"));
    EXPECT_THAT(told, Contains("analytics.event Building Build lamp 1"));
    EXPECT_THAT(told, Contains("analytics.event Monetization IAP coins 100"));
    EXPECT_THAT(told, Contains("analytics.event Monetization IAP boost 1"));
    sendTimingsByConfig("levelup_timings", 90, "2");
    EXPECT_THAT(told, Contains("analytics.timing Level 90 nil 2"));
    EXPECT_THAT(
        told, Contains("social.reportScore gc city_score " + quarlo::textOf(playerScores().getCityScore())));
    EXPECT_THAT(told, Not(Contains(HasSubstr("social.reportScore gp")))) << "one network gets it";
}

/// Plays at random with everything that takes or gives money, and keeps the books beside the game: incomes by
/// their events, expenses by the price tags of what was really done.
class RandomWalk : public Money {
protected:
    RandomWalk() {
        give(2000, 30);
        coins = wallet().getCoins();
        gems = wallet().getPremium();
        place<Building>("gray_building_venue_2x2", houseCell);
        place<Building>("gray_building_venue_2x2", {-6, 34});
        hear<ReceivedCoins>([this](const ReceivedCoins& received) { coins += received.amount; });
        hear<ReceivedPremium>([this](const ReceivedPremium& received) { gems += received.amount; });
        hear<StartUpgrade>([this](const StartUpgrade& started) {
            const auto data = started.structure->getUpgradeData();
            // One that takes no time has already become another building.
            if (data) coins -= getUpgradePrice(*data);
        });
        hear<Recoloured>([this](const Recoloured&) { coins -= getCustomizePrice(); });
        screens().offerCoins = [this](double price, Then then, const Then&) {
            offer([price] { return buyMissingCoins(price); }, then);
        };
        screens().offerBuilder = [this](Cell cell, Then then) {
            offer([cell] { return finishForGems(cell); }, then);
        };
    }

    template <class E>
    static void hear(std::function<void(const E&)> note) {
        quarlo::events().listen<E>([note](const E& event) {
            note(event);
            return quarlo::Events::Then::listenOn;
        });
    }

    /// The player takes an offer some frames later, or never, or taps its button twice.
    void offer(std::function<Gems()> accept, Then then) {
        if (chance.happens(0.3)) return;
        const int taps = chance.happens(0.2) ? 2 : 1;
        for (int tap = 0; tap < taps; ++tap) {
            pelk::performAfterDelay(chance.randomFloat(0, 0.1), [this, accept, then] {
                if (spendGems(accept) == Gems::enough) then();
            });
        }
    }
    Gems spendGems(const std::function<Gems()>& deed) {
        const double before = wallet().getPremium();
        const Gems result = deed();
        EXPECT_LE(wallet().getPremium(), before) << "gems were given away";
        EXPECT_TRUE(result == Gems::enough || wallet().getPremium() == before);
        gems -= before - wallet().getPremium();
        return result;
    }

    std::shared_ptr<Structure> anyStructure() {
        const auto& objects = city().getMapObjects();
        return chance.pickRandom(objects);
    }
    Cell anyCell() { return {chance.whole(-12, 3), chance.whole(28, 48)}; }

    void act() {
        const std::shared_ptr<Structure> structure = anyStructure();
        switch (chance.whole(0, 15)) {
            case 0:
            case 1:
                (void)getStructureBuyer().start(chance.happens(0.5) ? "lamp" : "tree");
                return getStructureBuyer().setPosition(anyCell());
            case 2:
            case 3:
            case 4: {
                const auto placed = getStructureBuyer().getStructure();
                const double price = placed ? placed->getRecord().price : 0;
                if (getStructureBuyer().confirm()) coins -= price;
                return;
            }
            case 5:
                return getStructureBuyer().isBuying() && chance.happens(0.3)
                           ? void(getStructureBuyer().abort())
                           : void();
            case 6:
            case 7: {
                const Successors successors = getSuccessors(structure->getRecord());
                const bool different = chance.happens(0.3);
                const auto& ids = different ? successors.different : successors.own;
                if (ids.empty()) return;
                if (const auto house = std::dynamic_pointer_cast<Building>(structure)) house->setFun({1, 1});
                return getStructureUpgrader().startUpgrade(
                    structure, {.upgrade = chance.pickRandom(ids), .different = different});
            }
            case 8:
                return getStructureUpgrader().customize(structure, "saturation", 1);
            case 9:
                return chance.happens(0.1) ? getStructureUpgrader().demolish(structure) : void();
            case 10:
                return getStructureUpgrader().buildFromFoundation(structure, StructureUpgrader::Shell::venue);
            case 11:
                return chance.happens(0.3) ? StructureSeller::sell(structure) : void();
            case 12:
                return void(spendGems([&] { return finishForGems(structure->getCellPos()); }));
            case 13:
                return price("lamp", chance.whole(0, 400));
            case 14: {
                if (chance.happens(0.01)) return void(spendGems([] { return hireBuilder(); }));
                const ShopPack pack{.type = PackType::coins, .price = 2, .amount = 300};
                if (!whyNotBuyPack(pack)) gems -= pack.price;
                return buyPack(pack);
            }
            default:
                return letTimePass();
        }
    }
    void letTimePass() {
        platform.step(chance.randomFloat(0, 0.2));
        const auto objects = city().getMapObjects();
        const double seconds = chance.happens(0.1) ? 700 : 10;
        for (const auto& object : objects) {
            if (object->getMap()) object->update(seconds);
        }
        if (wallet().getCoins() < 500) wallet().addCoins(300.25);
        if (wallet().getPremium() < 3) wallet().addPremium(7);
        if (chance.happens(0.01)) quarlo::events().fire(LeavingCity());
    }
    int countConstructions() {
        int count = 0;
        for (const auto& object : city().getMapObjects()) count += object->isConstructing();
        return count;
    }

    quarlo::Random chance{20261225};
    double coins = 0, gems = 0;
};

TEST_F(RandomWalk, TheBooksBalanceAfterEachOfAHundredThousandActions) {
    StructureRecord& tree = kind("tree", "improvement", {1, 1});
    tree.variations.front().front().cells = {StructureMap::TILE::OpenSidewalk};
    tree.price = 75;
    for (int i = 0; i < 100000; ++i) {
        act();
        // Fractions are added in another order here than there.
        ASSERT_NEAR(wallet().getCoins(), coins, 0.001) << "after action " << i;
        ASSERT_EQ(wallet().getPremium(), gems) << "after action " << i;
        ASSERT_GE(wallet().getCoins(), 0);
        const Crew::Builders builders = crew().getBuilders();
        ASSERT_EQ(builders.free + countConstructions(), builders.total) << "after action " << i;
    }
}

}  // namespace
}  // namespace vandrel
