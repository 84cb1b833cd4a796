#include "vandrel/game/DailyRewards.h"

#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/online/ServerEvents.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/dailyReward.h"
#include "vandrel/game/save/SyncController.h"

namespace vandrel {

DailyRewards::DailyRewards() {
    _server.on(ServerEvents::SERVER_TIMESTAMP, [this](const pelk::Json&) { _isDue = !isGuesting(); });
    gameLoops().addUIObject(*this);
    quarlo::events().addEventHandler(*this, {GameEvents::STARTUP});
}

void DailyRewards::handleEvent(const quarlo::Event& /*event*/) {
    _isDue = false;
    if (!isGuesting()) gameClient().getServerTimestamp();
}

void DailyRewards::update(double /*seconds*/) {
    const std::optional<double> time = gameClock().getServerTimestamp();
    if (!_isDue || !time || !getSyncController().isCityAtRest()) return;
    _isDue = false;
    (void)offerDailyReward(*time);
}

}  // namespace vandrel
