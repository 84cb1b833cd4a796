#include "vandrel/game/player/serverClock.h"

#include "quarlo/log/Logger.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/online/ServerEvents.h"
#include "vandrel/game/player/Player.h"

namespace vandrel {
namespace {

constinit const quarlo::Logger serverClockLog(GameClock::kClassName);

/// All timers of the city follow the server's clock, so it must not be centuries off.
bool isDate(double seconds) { return seconds > 1.7e9 && seconds < 1e10; }

void hearTime(const pelk::Json& payload) {
    const double now = payload["date_ts"];
    if (!isDate(now)) return serverClockLog.error("The server's clock is wrong:", now);
    gameClock().setServerTimestamp(now);
    getPlayer().setTimeAdjustment(now);
    gameLoops().refreshUI();
}

}  // namespace

void followServerClock(const std::function<bool()>& isCityRunning) {
    gameClient().on(ServerEvents::LOGGEDIN, [](const pelk::Json& payload) {
        const double now = pelk::readNumber(payload, "current_ts").value_or(0);
        if (isDate(now)) gameClock().setServerTimestamp(now);
    });
    gameClient().on(ServerEvents::SERVER_TIMESTAMP, [isCityRunning](const pelk::Json& payload) {
        // What is heard while the city stands still may have lain in the line as long as the app slept, and
        // would set the clock back by all that time.
        if (isCityRunning()) hearTime(payload);
    });
}

}  // namespace vandrel
