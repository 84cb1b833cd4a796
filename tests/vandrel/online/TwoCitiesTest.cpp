#include "support/hours.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/map/manipulators/StructureBuyer.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/Structure.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/SectionInventory.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/online/OnlineTest.h"

#include <functional>
#include <string>
#include <utility>

namespace vandrel {
namespace {

/// Somebody plays without a line. As it comes back, the server has a newer city from another device.
class TwoCitiesTest : public OnlineTest {
protected:
    static constexpr Cell home{10, 40};

    void SetUp() override {
        launch();
        ASSERT_TRUE(plays());
        earn(100);
    }
    /// In the middle of what the player begins as the line comes back.
    void askDuring(const std::function<void()>& begin) {
        choice.reset();
        const std::string userId = credentials().getUserId();
        townhall->wish("newer " + userId + " 600");
        townhall->wish("cut " + userId);
        ASSERT_TRUE(until([] { return gameClient().isOffline(); }));
        ASSERT_TRUE(until([] { return !gameClient().isOffline(); }, hurried));
        begin();
        ASSERT_TRUE(isAsked());
    }
    static void startParade() {
        auto& inventory = getPlayer().getSectionInventory();
        inventory.getFlotillaOrder() = {inventory.addItem(tables().floats.begin()->id)};
        parade().place();
        parade().start({1, 22}, 1);
    }
};

TEST_F(TwoCitiesTest, WhatThePlayerIsDoingWaitsForTheAnswer) {
    struct Case {
        const char* name;
        std::function<void()> begin;
        std::function<double()> look;  ///< 0 when it is over
    };
    const Case cases[] = {
        {"a parade", startParade, [] { return parade().flotilla() ? parade().flotilla()->getTime() : 0; }},
        {"a placement", [] { getStructureBuyer().start("trees_5_decor"); },
         [] { return getStructureBuyer().isBuying() ? 1 : 0; }},
    };
    int results = 0;
    for (const Case& c : cases) {
        for (const bool isLocalKept : {true, false}) {
            SCOPED_TRACE(std::string(c.name) +
                         (isLocalKept ? ", and it goes on" : ", and another city comes"));
            screens().showParadeResult = [&](const ParadeResult&, const Then&) { ++results; };
            ASSERT_NO_FATAL_FAILURE(askDuring(c.begin));
            const double before = c.look();
            ASSERT_GT(before, 0);
            runFrames(300, 1);
            EXPECT_EQ(c.look(), before);

            isLocalKept ? keepLocal() : choice->useServer();
            ASSERT_TRUE(plays());
            EXPECT_NEAR(c.look(), isLocalKept ? before : 0, 0.1);
            ASSERT_TRUE(until([] { return getSyncController().maySend(); }));
            runFrames(60 * 30);
            getStructureBuyer().abort();
            EXPECT_NO_FATAL_FAILURE(earn(1)) << "it holds up no save";
        }
    }
    EXPECT_EQ(results, 1) << "of the parade that went on";
}

TEST_F(TwoCitiesTest, AnAppThatEndsBehindTheQuestionLosesNothing) {
    ASSERT_NO_FATAL_FAILURE(askDuring([] { wallet().addCoins(5); }));
    EXPECT_TRUE(
        until([this] { return savedGame()["gameController"]["player"]["coins"] == wallet().getCoins(); }));
}

TEST_F(TwoCitiesTest, TheTimeOfTheQuestionPassesOnce) {
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"the clock is right", [] {}},
        {"it was a day behind until the server told", [this] { now -= day; }},
        {"it was a day ahead", [this] { now += day; }},
    };
    for (const bool isKilled : {false, true}) {
        for (const auto& [way, happen] : ways) {
            SCOPED_TRACE(std::string(way) + (isKilled ? ", and the app is killed behind the question" : ""));
            leave();
            happen();
            framework.config.game.server.url = "ws://127.0.0.1:1";
            launch();
            ASSERT_TRUE(plays());
            city().structureAt(home)->startConstructionTimer(2 * hour);
            getPlayer().setIAPVenueBoost(2, gameClock().getTime() + 2 * hour);
            play(3);
            townhall->wish("newer " + credentials().getUserId() + " 600");
            framework.config.game.server.url = townhall->url();
            ASSERT_TRUE(until([this] { return choice.has_value(); }, hurried));
            if (isKilled) {
                kill();
                launch();
                ASSERT_TRUE(isAsked());
            } else {
                now += hour;
                runFrames(100, 1);
            }
            keepLocal();
            ASSERT_TRUE(plays());
            play(3);
            const double left = isKilled ? 2 * hour : hour;
            EXPECT_NEAR(city().structureAt(home)->getConstructionTimer(), left, 60);
            EXPECT_NEAR(getPlayer().getIAPVenueBoost().endTime - gameClock().getTime(), left, 60);
            ASSERT_TRUE(until([] { return getSyncController().maySend(); }));
            earn(1);
        }
    }
}

}  // namespace
}  // namespace vandrel
