#include "pelk/Platform.h"
#include "pelk/time/calendar.h"
#include "quarlo/device/System.h"
#include "quarlo/events/Events.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/log/Logger.h"
#include "vandrel/game/GameController.h"
#include "vandrel/game/ReengagementController.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/Message.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/login/LoginController.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/save/CityLoader.h"
#include "vandrel/game/save/SyncController.h"

#include <cmath>

namespace vandrel {
namespace {

using quarlo::tr;

constinit const quarlo::Logger appLifeLog(GameController::kClassName);

constexpr double secondsBetweenMemorySaves = 30;

bool runsOnIos() { return quarlo::system().getPlatformId() == "ios"; }

bool openPage(const std::string& url) {
    pelk::Browser& browser = *pelk::platform().outside.browser;
    return !url.empty() && browser.canOpen(url) && browser.open(url);
}

void rateNow() {
    const ServiceSettings& services = tables().services;
    if (!runsOnIos()) return;
    if (services.iosAppId.empty()) {
        appLifeLog.error("no app id for rating!");
    } else if (openPage(services.rateApp.urlIos)) {
        getPlayer().hasRated();
    }
}

void askToLeave() {
    const auto& ask = pelk::platform().device.askToLeave;
    if (ask)
        ask(tr("ANDROID_EXIT_TITLE", "Leave"), tr("ANDROID_EXIT_MESSAGE", "Are you sure you want to leave?"));
}

bool isRatingDue() {
    const RateAppSettings& settings = tables().services.rateApp;
    const Player::AppRateInfo& info = getPlayer().getAppRateInfo();
    if (info.hasRated || !settings.enabled || info.dismissedRateCount >= settings.laterLimit) return false;
    const double waited = info.lastDismissedRateTimestamp
                              ? gameClock().getTime() - *info.lastDismissedRateTimestamp
                              : settings.daysApart * pelk::secondsInDay;
    return waited >= settings.daysApart * pelk::secondsInDay && getPlayer().getLevel() >= settings.minLevel;
}

}  // namespace

void GameController::listenToApp() {
    // The system outlives the game, and forgets nobody.
    quarlo::System& system = quarlo::system();
    system.addOnPauseCallback(_whileAlive([this] {
        appLifeLog.warn("Pausing game!");
        stop();
    }));
    system.addOnResumeCallback(_whileAlive([this] {
        appLifeLog.warn("Resuming game!");
        start();
    }));
    system.addOnMemoryWarningCallback(_whileAlive([this] { saveOnMemoryWarning(); }));
}

void GameController::saveOnMemoryWarning() {
    if (_lastMemorySave && std::abs(gameClock().getTime() - *_lastMemorySave) < secondsBetweenMemorySaves)
        return;
    _lastMemorySave = gameClock().getTime();
    getSyncController().save();
}

void GameController::start(Ready ready) {
    if (ready == Ready::yes) _gameIsReady = true;
    if (!_gameIsReady) return;
    getSyncController().start();
    loginController().login();
    // Whoever leaves while the city is still being loaded hears of it by the notices of the last time.
    if (cityLoader().isCityLoaded()) getReengagementController().withdraw();
    if (ready == Ready::yes && quarlo::system().getPlatformId() == "android")
        pelk::platform().device.onBackButton = _whileAlive(askToLeave);
}

void GameController::stop() {
    if (!_gameIsReady) return;
    getSyncController().stop();
    loginController().stop();
    stopUpdates();
    if (cityLoader().isCityLoaded()) getReengagementController().scheduleReengagements();
}

bool GameController::tryToUpdate() {
    const UpdateSettings& settings = tables().services.update;
    const double oldest = runsOnIos() ? settings.minVersionIos : settings.minVersionAndroid;
    if (versionCode() == 0) return false;
    if (!settings.enabled || versionCode() >= oldest) return true;

    quarlo::events().fire(DemandedUpdate());
    screens().showMessage(
        {.title = tr("POPUP_FORCE_UPDATE_TITLE", "Version Update Required"),
         .text = tr("POPUP_FORCE_UPDATE_DESC",
                    "A new version of Vandrel is available. Please update to continue playing."),
         .buttons = {{.title = tr("POPUP_FORCE_UPDATE_OK", "Update"),
                      .onPress =
                          [] {
                              const UpdateSettings& update = tables().services.update;
                              openPage(runsOnIos() ? update.storeUrlIos : update.storeUrlAndroid);
                          }}},
         .closeButton = false,
         .aboveAll = true});
    return false;
}

void GameController::rateApp() {
    if (!isRatingDue()) return;
    // Counts already, so that nobody is asked twice before the answer.
    _player->denyAppRate();
    screens().showMessage(
        {.title = tr("POPUP_RATE_TITLE", "Rate our app"),
         .text = tr("POPUP_RATE_DESC",
                    "Having fun? We'd appreciate if you would rate the game and leave your feedback."),
         .buttons = {{.title = tr("POPUP_RATE_OK", "Rate now"), .onPress = rateNow},
                     {.title = tr("POPUP_RATE_NOT_YET", "Later"), .skin = Message::Style::red}},
         .closeButton = false});
}

}  // namespace vandrel
