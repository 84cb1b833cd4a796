#include "vandrel/game/DailyRewards.h"

#include "vandrel/game/SyncController.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/player/dailyReward.h"

namespace vandrel {

DailyRewards::DailyRewards() {
    gameLoops().addUIObject(*this);
    quarlo::events().addEventHandler(*this, {GameEvents::STARTUP});
}

void DailyRewards::handleEvent(const quarlo::Event& /*event*/) { _offered.reset(); }

void DailyRewards::update(double /*seconds*/) {
    const std::optional<double> time = gameClock().getServerTimestamp();
    if (!time || !syncController().isCityAtRest()) return;
    const Player::Day today = dayOf(*time);
    if (_offered != today && offerDailyReward(*time)) _offered = today;
}

}  // namespace vandrel
