#include "vandrel/game/login/LoginController.h"

#include "pelk/Platform.h"
#include "quarlo/config/Config.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/log/Logger.h"
#include "vandrel/game/base/Message.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/login/Credentials.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/online/ServerCalls.h"
#include "vandrel/game/online/ServerEvents.h"
#include "vandrel/game/online/serverSettings.h"
#include "vandrel/game/player/people/VandrelSocialController.h"
#include "vandrel/game/player/serverClock.h"
#include "vandrel/game/save/CityLoader.h"
#include "vandrel/game/save/SaveFile.h"
#include "vandrel/game/save/SyncController.h"

#include <cmath>
#include <utility>

namespace vandrel {
namespace {

using pelk::Json;
using quarlo::tr;

constinit const quarlo::Logger loginControllerLog(LoginController::kClassName);

constexpr double patienceForLogin = 15;

/// Tries that a first launch makes before the player hears of it, and the seconds between them.
constexpr int quietTries = 2;
constexpr double secondsBetweenQuietTries = 1;

/// A network's user may own another city: this one waits as long to be loaded.
constexpr double patienceForNetwork = 3;

/// After a long sleep, before anything is said.
constexpr double secondsToListen = 0.5;

/// Refusals in a row after which an account counts as lost.
constexpr int refusalsBelieved = 3;

Credentials::Account announcedAccount(const Json& payload) {
    return {pelk::readText(payload, "userid").value_or(""), pelk::readText(payload, "secret").value_or("")};
}

}  // namespace

LoginController::LoginController() {
    GameClient& client = gameClient();
    client.onConnect = [this](bool success) { onConnect(success); };
    client.onDisconnect = [] { getSyncController().setSending(false); };

    using E = ServerEvents;
    client.on(E::CREDS, [this](const Json& payload) { onCreds(payload); });
    client.on(E::LOGGEDIN, [this](const Json& payload) { onLoggedIn(payload); });
    client.on(E::ERROR, [this](const Json& payload) { onError(payload); });
    client.on(E::LOGGEDOUT, [](const Json&) { getSyncController().setSending(false); });
    client.on(E::LOGGEDIN_OTHER_DEVICE, [this](const Json&) { onLoggedInOtherDevice(); });
    client.on(E::CONNECTED_SOCNET, [this](const Json&) {
        if (_networkPatience.isRunning()) openCity();
    });
}

void LoginController::login() {
    _isActive = true;
    _cities.offerAgain();
    // A build that knows no server plays alone.
    if (quarlo::config().game.server.url.empty()) return startCity();
    connect();
}

void LoginController::stop() {
    credentials().keep();
    _isActive = false;
    _retry.stop();
    _patience.stop();
    _networkPatience.stop();
    _cities.pause();
    _stoppedAt = pelk::platform().clock.wallTime();
}

void LoginController::connect() {
    _retry.stop();
    _patience.stop();  // for an answer on the line that stood before
    if (isAsking() || gameClient().connect()) return;
    const double away = pelk::platform().clock.wallTime() - _stoppedAt;
    // The device's clock may have been set meanwhile.
    if (getSyncController().maySend() && std::abs(away) <= tables().misc.backgroundReloginTime)
        return startCity();
    // Another device may have logged in meanwhile: what the open line still holds is heard first.
    _retry = pelk::performAfterDelay(secondsToListen, [this] {
        if (isAsking()) return;
        if (!gameClient().isOffline() && !gameClient().isLoggedIn()) return logIn();
        // A long sleep often ends a line, and that shows only when nobody answers.
        gameClient().disconnect();
        connect();
    });
}

void LoginController::onConnect(bool success) {
    getSyncController().setSending(false);
    _patience.stop();
    _networkPatience.stop();
    if (!isListening()) return;
    if (success) {
        loginControllerLog.info("Connected!");
        return logIn();
    }
    loginControllerLog.error("Connection fail!");
    if (_cities.isWaiting()) return _cities.endWaiting();
    playOffline(tables().misc.connectionFailRetry);
}

void LoginController::playOffline(double secondsToNextTry) {
    if (!SaveFile::exists() && !_hasLoggedIn) return holdFirstLaunch(secondsToNextTry);
    _retry = pelk::performAfterDelay(secondsToNextTry, [this] { connect(); });
    startCity();
}

/// Who logged in to a network once stays so until they log out.
void LoginController::startCity() {
    getSocialController().repeatSavedLogin();
    cityLoader().open();
}

void LoginController::holdFirstLaunch(double secondsToNextTry) {
    const bool isQuiet = ++_failedFirstLaunches <= quietTries;
    _retry =
        pelk::performAfterDelay(isQuiet ? secondsBetweenQuietTries : secondsToNextTry, [this] { connect(); });
    if (isQuiet || std::exchange(_isTold, true)) return;
    const auto again = [this] {
        _isTold = false;
        _failedFirstLaunches = 0;
        _pauseBeforeRegistering.reset();
    };
    screens().showMessage(
        {.title = tr("POPUP_OFFLINE_FIRST_LAUNCH", "Could not connect"),
         .text =
             tr("POPUP_OFFLINE_FIRST_LAUNCH_DESC",
                "You must be connected to the Internet during the first launch. Please check your internet "
                "connection and try again."),
         .buttons = {{.title = tr("POPUP_OFFLINE_FIRST_LAUNCH_QUIT", "Quit game"),
                      .skin = Message::Style::red,
                      .onPress =
                          [again] {
                              again();
                              if (pelk::platform().device.quit) pelk::platform().device.quit();
                          }},
                     {.title = tr("POPUP_OFFLINE_FIRST_LAUNCH_TRYAGAIN", "Try again"),
                      .onPress =
                          [this, again] {
                              again();
                              // Otherwise a try is under way.
                              if (_retry.isRunning()) connect();
                          }}},
         .closeButton = false,
         .isOver = [this] { return _hasLoggedIn; },
         .aboveAll = true});
}

void LoginController::logIn() {
    _patience.start(patienceForLogin, [this] {
        loginControllerLog.error("The game server does not answer");
        giveLineUp();
    });
    const std::optional<Credentials::Account>& next = _cities.getNextAccount();
    const std::optional<Credentials::Account>& account = next ? next : credentials().getAccount();
    if (!account) {
        loginControllerLog.info("No credentials stored, trying to register");
        return gameClient().registerDevice();
    }
    loginControllerLog.info("Logging in with user ID", account->userId);
    gameClient().login(account->userId, account->secret, serverConfigurationChecksum());
}

/// The server takes nobody in.
void LoginController::waitForRoom() {
    _patience.stop();
    playOffline(_pauseBeforeRegistering.take());
}

/// As if there were no server.
void LoginController::giveLineUp() {
    gameClient().disconnect();
    onConnect(false);
}

void LoginController::onCreds(const Json& payload) {
    if (credentials().getAccount()) return;  // nobody asked for another one
    loginControllerLog.info("Received credentials, now saving credentials and logging in again");
    credentials().set(announcedAccount(payload));
    if (_isActive) logIn();
}

void LoginController::registerAgain() {
    _refusals = 0;
    loginControllerLog.warn("The game gets a new account");
    credentials().reject();
    std::exchange(_hasRegisteredAgain, true) ? waitForRoom() : logIn();
}

void LoginController::onLoggedIn(const Json& payload) {
    hearLoginTime(payload);  // first of all: the city that opens now reckons the time that it missed
    if (!isListening()) return;
    _patience.stop();
    _refusals = 0;
    _hasLoggedIn = true;
    _hasRegisteredAgain = false;
    _pauseBeforeRegistering.reset();
    credentials().setUserCode(pelk::readText(payload["userData"], "code").value_or(""));
    if (const Json* configuration = pelk::findMember(payload, "config")) {
        storeServerConfiguration(*configuration);
    }
    if (!_cities.compare(pelk::findMember(payload, "stateSignature"))) agree();
}

void LoginController::goOn() {
    if (gameClient().isLoggedIn()) {
        agree();
    } else {
        connect();
    }
}

void LoginController::agree() {
    getSyncController().setSending(true);
    const bool mayHaveAnother = pelk::platform().outside.social->hasSavedLogin(pelk::SocialNetwork::facebook);
    if (cityLoader().isCityLoaded() || !mayHaveAnother) return openCity();
    getSocialController().repeatSavedLogin();
    _networkPatience = pelk::performAfterDelay(patienceForNetwork, [this] { openCity(); });
    getSocialController().sendSocialInfo();
}

void LoginController::openCity() {
    _networkPatience.stop();
    startCity();
    getSyncController().sendWhatIsNew();
    // One that is being loaded tells of its logins itself.
    if (!cityLoader().isCityLoaded()) return;
    getSocialController().sendSocialInfo();
    cityLoader().tellOnline();
}

void LoginController::openOtherCity() {
    getSyncController().setSending(true);
    cityLoader().reload();
}

void LoginController::onError(const Json& payload) {
    const std::string type = pelk::readText(payload, "type").value_or("");
    const std::string call = pelk::readText(payload, "call").value_or("");
    loginControllerLog.error("The game server refuses:", payload);
    const bool isLoginRefused = type == "InvalidLoginData" || type == "InvalidCreds";
    if (_cities.isWaiting() && (isLoginRefused || call == ServerCalls::CALL::PULL_STATE))
        return _cities.endWaiting();
    const bool isRegistering = call == ServerCalls::CALL::REGISTER;
    // A registration that went wrong costs nobody the account that he has.
    if (!_isActive || (isRegistering && credentials().getAccount())) return;
    if (!isLoginRefused) {
        if (isRegistering) {
            gameClient().disconnect();
            return waitForRoom();
        }
        if (call == ServerCalls::CALL::LOGIN) giveLineUp();  // the server may be in trouble itself
        return;
    }
    // A server may be mistaken for a moment, and a new account would be for good.
    if (credentials().getAccount() && std::exchange(_refusals, _refusals + 1) < refusalsBelieved - 1) {
        _patience.stop();
        _retry = pelk::performAfterDelay(secondsBetweenQuietTries, [this] { logIn(); });
    } else {
        registerAgain();
    }
}

void LoginController::onLoggedInOtherDevice() {
    getSyncController().setSending(false);
    _isAsking = true;
    getSyncController().stop();
    stop();
    screens().showMessage(
        {.title = tr("POPUP_LOGIN_OTHERDEVICE_TITLE", "Logged in"),
         .text =
             tr("POPUP_LOGIN_OTHERDEVICE_DESC",
                "This account was logged in from another device. Do you want to reconnect to the server and "
                "kick the other player?"),
         .buttons = {{.title = tr("POPUP_LOGIN_OTHERDEVICE_RECONNECT", "Reconnect"),
                      .onPress =
                          [this] {
                              _isAsking = false;
                              getSyncController().start();
                              login();
                          }}},
         .closeButton = false,
         .aboveAll = true});
}

}  // namespace vandrel
