#include "support/hours.h"
#include "vandrel/game/player/dailyReward.h"

#include "support/TimeZone.h"
#include "vandrel/game/ReturningPlayerTest.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/Wallet.h"

#include <chrono>
#include <numeric>
#include <set>
#include <utility>

namespace vandrel {
namespace {

using test::TimeZone;

double utc(int year, unsigned month, unsigned dayOfMonth, double hours) {
    using namespace std::chrono;
    const sys_days date = std::chrono::year(year) / std::chrono::month(month) / std::chrono::day(dayOfMonth);
    return static_cast<double>(duration_cast<seconds>(date.time_since_epoch()).count()) + hours * hour;
}

TEST(DailyReward, IsDueOnceADayOfTheCalendarOnTheWall) {
    constexpr const char* berlin = "CET-1CEST,M3.5.0,M10.5.0/3";
    const struct {
        const char* name;
        const char* claimedIn;
        double claimedAt;
        const char* seenIn;
        double seenAt;
        std::optional<int> due;  // the fourth was claimed
    } cases[] = {
        {"later that day", berlin, utc(2027, 1, 15, 7), berlin, utc(2027, 1, 15, 22.9), std::nullopt},
        {"two minutes later, past midnight", berlin, utc(2027, 1, 15, 22.99), berlin, utc(2027, 1, 15, 23.01),
         5},
        {"over new year", berlin, utc(2027, 12, 31, 12), berlin, utc(2028, 1, 1, 12), 5},
        {"late on the eve of summer time", berlin, utc(2027, 3, 27, 22.5), berlin, utc(2027, 3, 28, 12), 5},
        {"early on the day that has 25 hours", berlin, utc(2027, 10, 30, 22.2), berlin, utc(2027, 11, 1, 7),
         5},
        {"a day was missed", berlin, utc(2027, 1, 15, 7), berlin, utc(2027, 1, 17, 7), 1},
        {"flown west into yesterday", "NZST-12", utc(2027, 1, 15, 13), "HST10", utc(2027, 1, 15, 21),
         std::nullopt},
        {"the device's zone turned as far as it goes", "LINT-14", utc(2027, 1, 15, 10.5), "AoE12",
         utc(2027, 1, 15, 10.6), std::nullopt},
        {"noted by a clock that was centuries ahead", berlin, 9e9, berlin, utc(2027, 1, 15, 7), 1},
    };
    for (const auto& c : cases) {
        Player::DailyReward last{.reward = 4};
        {
            const TimeZone zone(c.claimedIn);
            last.currentTime = dayOf(c.claimedAt);
            last.nextTime = dayOf(c.claimedAt, 1);
        }
        const TimeZone zone(c.seenIn);
        EXPECT_EQ(dueReward(last, c.seenAt), c.due) << c.name;
    }
}

class DailyRewardTest : public ReturningPlayerTest {
protected:
    DailyRewardTest() {
        beforeStart = [this] {
            offered = 0;
            screens().showDailyReward = [this](int place, Then then) {
                offered = place;
                claim = std::move(then);
            };
        };
    }
    void visit(double serverTime) {
        open();
        offerDailyReward(serverTime);
    }
    struct Purse {
        double coins, gems;
        friend bool operator==(const Purse&, const Purse&) = default;
    };
    static Purse purse() { return {wallet().getCoins(), wallet().getPremium()}; }

    int offered = 0;
    Then claim;
};

TEST_F(DailyRewardTest, FortyDaysBringWhatTheCalendarPromises) {
    const TimeZone zone("CET-1CEST,M3.5.0,M10.5.0/3");
    const double firstDay = utc(2027, 3, 1, 12);
    const std::set<int> missed = {9, 10, 28};
    int inARow = 0;
    visit(firstDay);
    EXPECT_EQ(offered, 0) << "the first day brings nothing yet";
    for (int today = 1; today <= 40; ++today) {
        if (missed.contains(today)) {
            inARow = 0;
            continue;
        }
        SCOPED_TRACE("day " + std::to_string(today));
        inARow = std::min(inARow + 1, 15);
        const double time = firstDay + today * day + (today % 3 - 1) * 9 * hour;
        now = time + (today % 5 - 2) * 400 * day;  // somebody plays with the device's clock
        offerDailyReward(time);
        ASSERT_EQ(offered, inARow);

        const Purse before = purse();
        const DailyReward prize = tables().shops.dailyRewards.at(static_cast<std::size_t>(inARow - 1));
        const bool isGems = prize.currency == Currency::gems;
        const Purse after{before.coins + (isGems ? 0 : prize.amount),
                          before.gems + (isGems ? prize.amount : 0)};
        // The day of the offer counts, however long it takes to tap.
        gameClock().setServerTimestamp(time + 12 * hour);
        const bool isKilled = today % 4 == 0, isLost = today % 8 == 0;
        if (isKilled) keepDisk();
        claim();
        EXPECT_EQ(purse(), after);
        claim();
        EXPECT_EQ(purse(), after) << "tapped twice";
        if (isKilled) {
            // Right after the tap, the game has saved all of it or nothing.
            kill(isLost ? LastWrites::lost : LastWrites::done);
            visit(time + 60);
            EXPECT_EQ(offered, isLost ? inARow : 0) << "killed";
            if (isLost) claim();
            EXPECT_EQ(purse(), after) << "killed";
        }
        offered = 0;
        offerDailyReward(time + 120);
        EXPECT_EQ(offered, 0) << "already claimed";
    }
}

TEST_F(DailyRewardTest, WaitsUntilTheTutorialAllowsIt) {
    visit(utc(2027, 3, 1, 12));
    getPlayer().setPermanentTrigger(PermanentTriggers::CAN_GIVE_DAILY_REWARD, false);
    offerDailyReward(utc(2027, 3, 2, 12));
    EXPECT_EQ(offered, 0);
    getPlayer().setPermanentTrigger(PermanentTriggers::CAN_GIVE_DAILY_REWARD);
    offerDailyReward(utc(2027, 3, 2, 13));
    EXPECT_EQ(offered, 1);
}

}  // namespace
}  // namespace vandrel
