#include "vandrel/game/AppLife.h"

#include "pelk/Platform.h"
#include "quarlo/device/System.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/log/Logger.h"
#include "vandrel/game/GameController.h"
#include "vandrel/game/ReengagementController.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/login/LoginController.h"
#include "vandrel/game/save/CityLoader.h"
#include "vandrel/game/save/SyncController.h"

#include <cmath>

namespace vandrel {
namespace {

constinit const quarlo::Logger appLifeLog("vandrel.game.AppLife");

constexpr double secondsBetweenMemorySaves = 30;

void askToLeave() {
    using quarlo::tr;
    const auto& ask = pelk::platform().device.askToLeave;
    if (ask)
        ask(tr("ANDROID_EXIT_TITLE", "Leave"), tr("ANDROID_EXIT_MESSAGE", "Are you sure you want to leave?"));
}

}  // namespace

AppLife::AppLife() {
    // The system outlives the game, and forgets nobody.
    quarlo::System& system = quarlo::system();
    system.addOnPauseCallback(_whileAlive([this] {
        // As warnings, so that the logs of players' devices tell, too.
        appLifeLog.warn("Pausing game!");
        stop();
    }));
    system.addOnResumeCallback(_whileAlive([this] {
        appLifeLog.warn("Resuming game!");
        start();
    }));
    system.addOnMemoryWarningCallback(_whileAlive([this] { saveOnMemoryWarning(); }));
}

void AppLife::start(Ready ready) {
    if (ready == Ready::yes) _gameIsReady = true;
    if (!_gameIsReady) return;
    getSyncController().start();
    loginController().login();
    // Whoever leaves while the city is still being loaded hears of it by the notices of the last time.
    if (cityLoader().isCityLoaded()) getReengagementController().withdraw();
    if (ready == Ready::yes && quarlo::system().getPlatformId() == "android")
        pelk::platform().device.onBackButton = _whileAlive(askToLeave);
}

void AppLife::stop() {
    if (!_gameIsReady) return;
    getSyncController().stop();
    loginController().stop();
    gameController().stopUpdates();
    if (cityLoader().isCityLoaded()) getReengagementController().scheduleReengagements();
}

void AppLife::saveOnMemoryWarning() {
    if (_lastMemorySave && std::abs(gameClock().getTime() - *_lastMemorySave) < secondsBetweenMemorySaves)
        return;
    _lastMemorySave = gameClock().getTime();
    getSyncController().save();
}

}  // namespace vandrel
