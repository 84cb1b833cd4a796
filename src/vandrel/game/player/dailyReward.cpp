#include "vandrel/game/player/dailyReward.h"

#include "pelk/time/calendar.h"
#include "quarlo/events/Events.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/inThisCity.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/currentPlayer.h"

#include <algorithm>
#include <memory>

namespace vandrel {
namespace {

void claim(int place, const DailyReward& prize, double serverTime) {
    // The same day's prize may have been offered twice.
    if (!dueReward(getPlayer().getDailyReward().value(), serverTime)) return;
    // Before the prize itself: whoever hears of that may save, and nobody must get it twice.
    getPlayer().setDailyReward(place, serverTime);
    const auto source = std::make_shared<NamedSource>("daily_reward");
    if (prize.currency == Currency::gems) {
        wallet().addPremium(prize.amount, source);
    } else {
        wallet().addCoins(prize.amount, 0, source);
    }
    quarlo::events().fire(WorthSaving());
}

}  // namespace

Player::Day dayOf(double time, int daysLater) {
    const pelk::LocalDay day = pelk::localDay(time, daysLater);
    return {day.year, day.day};
}

std::optional<int> dueReward(const Player::DailyReward& last, double serverTime) {
    // On a journey to the west yesterday comes back, or even the day before. A claim that lies further ahead
    // was noted by a clock that went wrong.
    for (const int ahead : {0, 1, 2}) {
        if (last.currentTime == dayOf(serverTime, ahead)) return std::nullopt;
    }
    const bool isInARow = last.nextTime == dayOf(serverTime);
    return isInARow ? std::clamp(last.reward, 0, daysInCalendar - 1) + 1 : 1;
}

bool offerDailyReward(double serverTime) {
    const std::optional<Player::DailyReward>& last = getPlayer().getDailyReward();
    if (!last) {
        getPlayer().setDailyReward(0, serverTime);
        return false;
    }
    std::optional<int> place = dueReward(*last, serverTime);
    const std::vector<DailyReward>& prizes = tables().shops.dailyRewards;
    if (!place || prizes.empty() || !hasTrigger(PermanentTriggers::CAN_GIVE_DAILY_REWARD)) return false;
    place = std::min(*place, static_cast<int>(prizes.size()));
    const DailyReward prize = prizes[static_cast<std::size_t>(*place - 1)];
    // The day on which it was offered counts, also when midnight passes before the tap.
    screens().showDailyReward(
        *place, inThisCity([place = *place, prize, serverTime] { claim(place, prize, serverTime); }));
    return true;
}

}  // namespace vandrel
