#include "pelk/outside/DeskMemory.h"
#include "quarlo/system/Analytics.h"
#include "vandrel/game/AppLife.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/online/OnlineTest.h"

#include <algorithm>
#include <fstream>
#include <functional>
#include <optional>
#include <string>

namespace vandrel {
namespace {

/// The store outlives the game, as on a phone.
class PurchaseTest : public OnlineTest {
protected:
    static constexpr const char* bag = "com.vandrel.gems_bag";
    static constexpr double gemsInBag = 220;

    PurchaseTest() {
        platform.outside = pelk::desktopOutside([this](const std::string& call) {
            const std::string finish = "store.finish ";
            if (call.starts_with(finish)) finished.push_back(call.substr(finish.size()));
            if (call.starts_with("store.reportAppsFlyer ") || call.starts_with("analytics.purchase "))
                sales.push_back(call.substr(0, call.find(' ')));
        });
        quarlo::analytics().start("UA-1");
    }

    void play() {
        launch();
        gameClient().on(ServerEvents::IAP_VERIFIED, [this](const auto&) { ++verdicts; });
        ASSERT_TRUE(plays());
    }
    void buy(const char* product = bag) {
        getInappController().buyItem(product, [this] { ++ended; });
    }
    [[nodiscard]] bool isFinished(std::size_t count) {
        return until([&] { return finished.size() >= count; });
    }

    /// A bag was bought in the same account's city on another device. Now this one asks which city counts.
    void beAskedAfterBuyingElsewhere() {
        play();
        earn(100);
        leave();
        takeDevice("tablet");
        play();
        gemsElsewhere = wallet().getPremium() + gemsInBag;
        buy();
        ASSERT_TRUE(isFinished(1));
        leave();
        takeFirstDevice();
        launch();
        ASSERT_TRUE(isAsked());
    }

    double gemsElsewhere = 0;
    std::vector<std::string> finished;  ///< transactions that the store may forget
    std::vector<std::string> sales;     ///< what those who count sales were told, in order
    int verdicts = 0, ended = 0;
};

TEST_F(PurchaseTest, GemsComeExactlyOnceWheneverTheAppEnds) {
    const struct {
        const char* name;
        std::function<void()> interrupt;
    } cases[] = {
        {"never", [] {}},
        {"before the server has answered",
         [&] {
             kill();
             play();
         }},
        {"the answer is lost, and the app is left",
         [&] {
             townhall->wish("drop iapVerified 1000");
             runFrames(30);
             leave();
             townhall->wish("drop iapVerified 0");
             play();
         }},
        {"before the gems are saved",
         [&] {
             const auto hold = getSyncController().holdSaving();
             const double before = wallet().getPremium();
             ASSERT_TRUE(until([&] { return wallet().getPremium() > before; }));
             kill();
             play();
         }},
    };
    play();
    std::size_t count = 0;
    for (const auto& c : cases) {
        now += 10;
        const double before = wallet().getPremium();
        buy();
        c.interrupt();
        ASSERT_TRUE(isFinished(++count)) << c.name;
        EXPECT_EQ(wallet().getPremium(), before + gemsInBag) << c.name;
    }
    ASSERT_GE(sales.size(), 2 * count);
    for (std::size_t i = 0; i < sales.size(); ++i)
        EXPECT_EQ(sales[i], i % 2 == 0 ? "store.reportAppsFlyer" : "analytics.purchase") << i;
    // A store that missed the end of a purchase reports it once more.
    const double before = wallet().getPremium();
    kill();
    play();
    verdicts = 0;
    platform.outside.store->onTransaction({.state = pelk::StoreTransaction::State::owned,
                                           .productId = bag,
                                           .transactionId = finished.front(),
                                           .receipt = "receipt"});
    ASSERT_TRUE(isFinished(count + 1));
    EXPECT_EQ(verdicts, 1);
    EXPECT_EQ(wallet().getPremium(), before);
}

/// Whichever step is the last one before the app is killed: in the end the gems given are those paid for.
TEST_F(PurchaseTest, PaidAndGivenAgreeAfterAKillAtEachStep) {
    play();
    const double atFirst = wallet().getPremium();
    std::size_t paid = 0;
    std::optional<std::string> before;
    const struct {
        const char* name;
        std::function<bool()> isReached;
    } steps[] = {
        {"the store has its money", [] { return true; }},
        {"the server's word has come", [&] { return verdicts > 0; }},
        {"the gems are on the disk", [&] { return SaveFile::checksum() != before; }},
        {"the server has them", [&] { return pushes > 0; }},
        {"the store may forget", [&] { return finished.size() == paid; }},
    };
    for (const auto& step : steps) {
        for (const LastWrites writes : {LastWrites::done, LastWrites::lost}) {
            SCOPED_TRACE(std::string(step.name) + (writes == LastWrites::lost ? ", last writes lost" : ""));
            now += 10;
            before = SaveFile::checksum();
            verdicts = pushes = 0;
            keepDisk();
            buy();
            ++paid;
            ASSERT_TRUE(until([&] {
                if (step.isReached()) return true;
                keepDisk();
                return false;
            }));
            kill(writes);
            play();
            ASSERT_TRUE(isFinished(paid));
            EXPECT_EQ(wallet().getPremium(), atFirst + static_cast<double>(paid) * gemsInBag);
        }
    }
    kill();
    play();
    EXPECT_EQ(wallet().getPremium(), atFirst + static_cast<double>(paid) * gemsInBag);
}

TEST_F(PurchaseTest, GemsComeAlsoFromAServerThatHasStumbled) {
    play();
    const double before = wallet().getPremium();
    townhall->wish("refuse iap ServerFault 2");
    buy();
    ASSERT_TRUE(until([&] { return !finished.empty(); }, 0.1));
    EXPECT_EQ(wallet().getPremium(), before + gemsInBag);
}

TEST_F(PurchaseTest, GemsWhoseAnswerWasLostComeSoonHoweverMuchWasBoughtBefore) {
    play();
    for (std::size_t count = 1; count <= 7; ++count) {
        buy();
        ASSERT_TRUE(isFinished(count));
    }
    const double before = wallet().getPremium();
    townhall->wish("drop iapVerified");
    buy();
    ASSERT_TRUE(isAllAnswered());
    EXPECT_EQ(wallet().getPremium(), before);
    runFrames(30, 1);
    EXPECT_TRUE(until([&] { return wallet().getPremium() == before + gemsInBag; }));
}

TEST_F(PurchaseTest, GemsFollowThePlayerToTheCityThatStays) {
    play();
    earn(100);
    const double before = wallet().getPremium();
    townhall->wish("drop statePushed 1000");
    buy();
    ASSERT_TRUE(until([&] { return wallet().getPremium() == before + gemsInBag; }));
    runFrames(10);
    EXPECT_TRUE(finished.empty()) << "only this device has them";
    ASSERT_TRUE(isAllAnswered()) << "else the last push could still replace the server's city";
    kill();
    townhall->wish("drop statePushed 0\nnewer everybody 600");
    launch();
    ASSERT_TRUE(isAsked());
    choice->useServer();
    ASSERT_TRUE(plays());
    ASSERT_TRUE(isFinished(1));
    EXPECT_EQ(wallet().getPremium(), before + gemsInBag);
}

TEST_F(PurchaseTest, GemsComeAlsoFromACityThatIsGivenUpWithoutAConnection) {
    beAskedAfterBuyingElsewhere();
    // The player looks at the tablet once more. The pause ends the connection.
    appLife().stop();
    appLife().start();
    keepLocal();
    ASSERT_TRUE(plays());
    EXPECT_TRUE(until([&] { return wallet().getPremium() == gemsElsewhere; }));
}

TEST_F(PurchaseTest, GemsComeAlsoFromAGivenUpCityThatArrivesLate) {
    beAskedAfterBuyingElsewhere();
    townhall->wish("delay state 1");
    keepLocal();
    runFrames(100, 1);
    EXPECT_TRUE(until([&] { return wallet().getPremium() == gemsElsewhere; }));
    townhall->wish("delay state 0");
}

TEST_F(PurchaseTest, CancelledAndFailedPurchasesEndWithoutGems) {
    const std::string memory = folder + "services.json";
    std::ofstream(memory) << R"({"nextPurchases": ["cancelled", "failed"]})";
    platform.outside = pelk::desktopOutside([](const std::string&) {}, memory);
    play();
    const double before = wallet().getPremium();
    for (int i = 1; i <= 2; ++i) {
        buy();
        EXPECT_EQ(ended, i);
    }
    buy();
    // The device itself forgets nothing either.
    kill();
    platform.outside = pelk::desktopOutside([](const std::string&) {}, memory);
    play();
    EXPECT_TRUE(until([&] { return wallet().getPremium() == before + gemsInBag; }));
}

/// Hears what is ordered, and takes its time.
struct SlowStore : pelk::Store {
    bool available() const override { return true; }
    void requestProducts(const std::vector<std::string>& ids,
                         std::function<void(bool, std::vector<pelk::StoreProduct>)> done) override {
        std::vector<pelk::StoreProduct> products;
        for (const std::string& id : ids) products.push_back({.id = id});
        done(true, products);
    }
    void buy(const std::string&) override { ++orders; }
    void finalize(const pelk::StoreTransaction&) override {}
    void restore() override {}
    void reportAppsFlyer(const pelk::StoreProduct&) override {}

    int orders = 0;
};

TEST_F(PurchaseTest, ThreeTapsBuyOnceFromASlowStore) {
    auto slow = std::make_unique<SlowStore>();
    SlowStore& store = *slow;
    platform.outside.store = std::move(slow);
    play();
    for (int tap = 0; tap < 3; ++tap) buy();
    EXPECT_EQ(store.orders, 1);
    EXPECT_EQ(ended, 0);
    const auto& products = tables().shops.inapps;
    const auto other = std::ranges::find_if(
        products, [](const StoreProduct& product) { return product.enabled && product.id != bag; });
    ASSERT_NE(other, products.end());
    buy(other->id.c_str());
    EXPECT_EQ(store.orders, 2) << "something else can be bought meanwhile";
    store.onTransaction({.state = pelk::StoreTransaction::State::cancelled, .productId = other->id});
    EXPECT_EQ(ended, 1);
    store.onTransaction({.state = pelk::StoreTransaction::State::cancelled, .productId = bag});
    EXPECT_EQ(ended, 4) << "nobody waits any more";
    buy();
    EXPECT_EQ(store.orders, 3);
    runFrames(130, 1);
    EXPECT_EQ(ended, 5) << "a store that never answers doesn't end all business";
    kill();
    platform.outside = pelk::desktopOutside({});
}

TEST_F(PurchaseTest, WhatIsBoughtInADialogThatPausesTheGameIsPaidOutAfterwards) {
    play();
    std::size_t count = 0;
    for (const double seconds : {10, 3600}) {
        const double before = wallet().getPremium();
        appLife().stop();
        platform.outside.store->onTransaction({.state = pelk::StoreTransaction::State::purchased,
                                               .productId = bag,
                                               .transactionId = "paused for " + std::to_string(seconds),
                                               .receipt = "receipt"});
        now += seconds;
        appLife().start();
        ASSERT_TRUE(isFinished(++count)) << seconds;
        EXPECT_EQ(wallet().getPremium(), before + gemsInBag) << seconds;
    }
}

TEST_F(PurchaseTest, WithoutTheServersWordThereIsNothing) {
    play();
    const double before = wallet().getPremium();
    platform.outside.store->onTransaction({.state = pelk::StoreTransaction::State::purchased,
                                           .productId = "a yacht",
                                           .transactionId = "forged",
                                           .receipt = "receipt"});
    ASSERT_TRUE(isFinished(1)) << "the store shall not report it for ever";
    EXPECT_EQ(wallet().getPremium(), before);
}

}  // namespace
}  // namespace vandrel
