#include "vandrel/game/storePage.h"

#include "pelk/Platform.h"
#include "pelk/time/calendar.h"
#include "quarlo/device/System.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/log/Logger.h"
#include "vandrel/game/GameController.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/Message.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/currentPlayer.h"

namespace vandrel {
namespace {

using quarlo::tr;

constinit const quarlo::Logger storePageLog("vandrel.game.storePage");

bool runsOnIos() { return quarlo::system().getPlatformId() == "ios"; }

bool openPage(const std::string& url) {
    pelk::Browser& browser = *pelk::platform().outside.browser;
    return !url.empty() && browser.canOpen(url) && browser.open(url);
}

void rateNow() {
    const ServiceSettings& services = tables().services;
    if (!runsOnIos()) return;
    if (services.iosAppId.empty()) {
        storePageLog.error("no app id for rating!");
    } else if (openPage(services.rateApp.urlIos)) {
        getPlayer().hasRated();
    }
}

bool isRatingDue() {
    const RateAppSettings& settings = tables().services.rateApp;
    const Player::AppRateInfo& info = getPlayer().getAppRateInfo();
    if (info.hasRated || !settings.enabled || info.dismissedRateCount >= settings.laterLimit) return false;
    const double waited = info.lastDismissedRateTimestamp
                              ? gameClock().getTime() - *info.lastDismissedRateTimestamp
                              : settings.daysApart * pelk::secondsInDay;
    return waited >= settings.daysApart * pelk::secondsInDay && playerLevel() >= settings.minLevel;
}

}  // namespace

bool isTooOld() {
    const UpdateSettings& settings = tables().services.update;
    const double oldest = runsOnIos() ? settings.minVersionIos : settings.minVersionAndroid;
    const int version = GameController::versionCode();
    return settings.enabled && version != 0 && version < oldest;
}

bool tryToUpdate() {
    if (!isTooOld()) return GameController::versionCode() != 0;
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

void rateApp() {
    if (!isRatingDue()) return;
    // Counts already, so that nobody is asked twice before the answer.
    getPlayer().denyAppRate();
    screens().showMessage(
        {.title = tr("POPUP_RATE_TITLE", "Rate our app"),
         .text = tr("POPUP_RATE_DESC",
                    "Having fun? We'd appreciate if you would rate the game and leave your feedback."),
         .buttons = {{.title = tr("POPUP_RATE_OK", "Rate now"), .onPress = rateNow},
                     {.title = tr("POPUP_RATE_NOT_YET", "Later"), .skin = Message::Style::red}},
         .closeButton = false});
}

}  // namespace vandrel
