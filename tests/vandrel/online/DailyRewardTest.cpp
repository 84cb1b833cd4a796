#include "support/hours.h"
#include "vandrel/game/AppLife.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/map/manipulators/StructureBuyer.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/online/OnlineTest.h"

#include <cmath>

namespace vandrel {
namespace {

class OnlineRewardTest : public OnlineTest {
protected:
    void play(double serversDelay = 0) {
        offered = heard = 0;
        delayServersNextAnswer(serversDelay);
        launch();
        if (isInLesson) lesson = townDoor().hold();
        screens().showDailyReward = [this](int place, Then then) {
            offered = place;
            claim = std::move(then);
        };
        gameClient().on(ServerEvents::SERVER_TIMESTAMP, [this](const auto&) { ++heard; });
        ASSERT_TRUE(plays());
        ASSERT_TRUE(until([&] { return heard > 0; }));
        runFrames(10);  // others may come to the player first
    }

    void delayServersNextAnswer(double seconds) {
        const double time = noon + seconds;
        townhall->wish("replace currentTime {\"date_ts\":" + std::to_string(static_cast<long long>(time)) +
                       "}");
    }

    /// So that no midnight passes between two starts.
    const double noon = std::floor(static_cast<double>(std::time(nullptr)) / day) * day + day / 2;
    int offered = 0, heard = 0;
    Then claim;
    bool isInLesson = false;
    quarlo::Hold lesson;
};

TEST_F(OnlineRewardTest, IsOfferedAtEachStartByTheServersClockAlone) {
    play();
    EXPECT_EQ(offered, 0);
    leave();

    now += 40 * day;
    play();
    EXPECT_EQ(offered, 0) << "only the device's clock has moved";
    leave();

    play(day);
    EXPECT_EQ(offered, 1);
    const double coins = wallet().getCoins();
    claim();
    EXPECT_GT(wallet().getCoins(), coins);
    leave();

    play(day);
    EXPECT_EQ(offered, 0);
    leave();

    play(2 * day);
    EXPECT_EQ(offered, 2);

    // The answer comes while the player is placing something.
    offered = heard = 0;
    ASSERT_TRUE(getStructureBuyer().start("trees_5_decor"));
    delayServersNextAnswer(2 * day);
    gameClient().getServerTimestamp();
    ASSERT_TRUE(until([&] { return heard > 0; }));
    runFrames(2);
    EXPECT_EQ(offered, 0);
    getStructureBuyer().abort();
    EXPECT_TRUE(until([&] { return offered == 2; }));
}

TEST_F(OnlineRewardTest, CountsFromTheFirstDayThoughALessonFillsIt) {
    isInLesson = true;
    play();
    leave();
    isInLesson = false;
    play(day);
    EXPECT_EQ(offered, 1);
}

TEST_F(OnlineRewardTest, WhoeverNeverClosesTheGameLosesNoDay) {
    play();
    const auto isOffered = [this](int place) { return until([&] { return offered == place; }); };
    delayServersNextAnswer(day);
    appLife().stop();
    now += day;
    appLife().start();
    ASSERT_TRUE(isOffered(1)) << "after a night in the pocket";
    claim();
    // Waking asks more than once, and the next answers tell the true time again.
    for (int i = 0; i < 2; ++i) {
        ASSERT_TRUE(isAllAnswered());
        runFrames(2, 1);
    }

    delayServersNextAnswer(2 * day);
    gameClock().updateServerTime(day);
    runFrames(2, 1);
    ASSERT_TRUE(isOffered(2)) << "midnight has passed meanwhile";
    claim();

    gameClient().disconnect();
    gameClock().updateServerTime(day);
    runFrames(5, 1);
    EXPECT_EQ(offered, 2) << "without the server nobody knows what day it is";
}

TEST_F(OnlineRewardTest, TheServerIsAskedForTheNewDayOnceAfterANight) {
    play();
    ASSERT_TRUE(isAllAnswered());
    const pelk::Json login = {{"userData", {{"userid", credentials().getUserId()}, {"code", "c"}}},
                              {"current_ts", noon + day}};
    townhall->wish("replace loggedIn " + login.dump());
    delayServersNextAnswer(day);
    heard = 0;
    appLife().stop();
    now += day;
    appLife().start();
    ASSERT_TRUE(until([&] { return offered == 1; }));
    runFrames(2, 1);
    ASSERT_TRUE(isAllAnswered());
    EXPECT_EQ(heard, 1);
}

TEST_F(OnlineRewardTest, AServerThatWasOnceCenturiesAheadIsForgotten) {
    play(228 * 365 * day);
    const double wrong = gameClock().getTime();
    leave();
    play(day);
    EXPECT_LT(gameClock().getTime(), wrong - 200 * 365 * day);
    EXPECT_EQ(offered, 1) << "the claim that was noted then bars nobody";
    wallet().addCoins(100);
    claim();
    const double coins = wallet().getCoins();
    leave();
    play(day);
    EXPECT_EQ(wallet().getCoins(), coins);
    EXPECT_EQ(offered, 0);
}

TEST_F(OnlineRewardTest, AnAnswerThatWasSleptThroughSetsNoClockBack) {
    play();
    delayServersNextAnswer(0);
    gameClient().getServerTimestamp();
    const double evening = gameClock().getTime();
    appLife().stop();
    now += day / 3;
    // The next login fails, so that nothing else sets the clock right.
    townhall->wish("drop loggedIn");
    appLife().start();
    ASSERT_TRUE(until([] { return gameController().isRunning(); }, hurried));
    EXPECT_NEAR(gameClock().getTime(), evening + day / 3, 60);
}

}  // namespace
}  // namespace vandrel
