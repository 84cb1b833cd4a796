#include "vandrel/game/DailyRewards.h"

#include "vandrel/game/GameController.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/base/whenTownIsFree.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/online/ServerEvents.h"
#include "vandrel/game/player/dailyReward.h"

#include <utility>

namespace vandrel {
namespace {

/// An earlier day's prize may have been claimed since.
void offer() {
    if (const auto time = gameClock().getServerTimestamp()) (void)offerDailyReward(*time);
}

}  // namespace

DailyRewards::DailyRewards() {
    _server.on(ServerEvents::SERVER_TIMESTAMP, [](const pelk::Json&) {
        // The first time there is no prize yet. The day is only noted, which disturbs nobody.
        if (!getPlayer().getDailyReward()) return offer();
        whenTownIsFree(offer);
    });
    gameLoops().addUIObject(*this);
    quarlo::events().addEventHandler(*this, {CameOnline::name, GameController::EVENTS::StartedGameLoops});
}

/// The day may have changed while the city stood still. The login asks then, so the midnight needn't.
void DailyRewards::handleEvent(const quarlo::Event& event) {
    _today.reset();
    if (event == CameOnline::name) gameClient().getServerTimestamp();
}

void DailyRewards::update(double /*seconds*/) {
    const std::optional<double> time = gameClock().getServerTimestamp();
    if (!time) return;
    const auto before = std::exchange(_today, dayOf(*time));
    if (before && before != _today) gameClient().getServerTimestamp();
}

}  // namespace vandrel
