#include "vandrel/game/player/serverClock.h"

#include "quarlo/log/Logger.h"
#include "quarlo/tools/FileHandler.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/online/ServerEvents.h"

#include <cmath>

namespace vandrel {
namespace {

constinit const quarlo::Logger serverClockLog(GameClock::kClassName);

/// How far this device's clock was off when the server last told. A city doesn't know that, for it may come
/// from another device.
constexpr const char* noteName = "clock.json";
constexpr const char* adjustmentKey = "adjustment";

void readNote() {
    quarlo::FileHandler& files = quarlo::fileHandler();
    if (!files.fileExists(noteName, quarlo::PathType::documents)) return;
    const pelk::Json note = files.readJsonFile(noteName, quarlo::PathType::documents).value_or(pelk::Json());
    if (const auto seconds = pelk::readNumber(note, adjustmentKey)) gameClock().setAdjustment(*seconds);
}

void adjustTo(double now) {
    const double before = gameClock().getAdjustment();
    gameClock().setAdjustment(now - gameClock().getUTCTime());
    const double seconds = gameClock().getAdjustment();
    if (std::abs(seconds - before) < 1) return;
    quarlo::fileHandler().writeFileLater(noteName, pelk::Json{{adjustmentKey, seconds}}.dump(),
                                         quarlo::PathType::documents, {});
}

/// All timers of the city follow the server's clock, so it must not be centuries off.
bool isDate(double seconds) { return seconds > 1.7e9 && seconds < 1e10; }

void hearTime(double now) {
    if (!isDate(now)) return serverClockLog.error("The server's clock is wrong:", now);
    gameClock().setServerTimestamp(now);
    adjustTo(now);
    gameLoops().refreshUI();
}

}  // namespace

void followServerClock(const std::function<bool()>& isCityRunning) {
    readNote();
    gameClient().on(ServerEvents::SERVER_TIMESTAMP, [isCityRunning](const pelk::Json& payload) {
        // What is heard while the city stands still may have lain in the line as long as the app slept, and
        // would set the clock back by all that time.
        if (isCityRunning()) hearTime(payload["date_ts"]);
    });
}

void hearDeviceClockSet(double before, double gameTime) {
    // A device that has forgotten what year it is, or remembers it, says nothing about its other times.
    if (isDate(before) && isDate(gameClock().getUTCTime())) {
        adjustTo(gameTime);
    } else {
        gameClock().goOnFrom(gameTime);
    }
    gameClient().getServerTimestamp();
}

void hearLoginTime(const pelk::Json& answer) {
    // This one can't be old: a pause before it ends the line.
    if (const auto now = pelk::readNumber(answer, "current_ts")) hearTime(*now);
}

}  // namespace vandrel
