#include "vandrel/game/login/TwoCities.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/log/Logger.h"
#include "quarlo/tools/SafeFile.h"
#include "vandrel/game/GameController.h"
#include "vandrel/game/base/Message.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/login/CityChoice.h"
#include "vandrel/game/login/LoginController.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/online/ServerEvents.h"
#include "vandrel/game/save/CityLoader.h"
#include "vandrel/game/save/SaveFile.h"
#include "vandrel/game/save/SyncController.h"

#include <utility>

namespace vandrel {
namespace {

using pelk::Json;
using quarlo::tr;

constinit const quarlo::Logger twoCitiesLog(TwoCities::kClassName);

/// Of a whole city, over a poor connection.
constexpr double patienceForCity = 60;
/// Nobody waits for the one that was given up, but what was bought in it has cost money.
constexpr double patienceForGivenUpCity = 600;

SaveFile::Signature signatureIn(const Json& payload) {
    return {.timestamp = pelk::readNumber(payload, "timestamp").value_or(0),
            .level = pelk::readInt(payload, "level")};
}

bool isFromElsewhere(const Json& signature) {
    const auto checksum = pelk::readText(signature, "checksum");
    if (checksum && checksum == SaveFile::checksum()) return false;
    const double theirs = signatureIn(signature).timestamp, ours = saveFile().signature().timestamp;
    // Times alone don't tell: this device may have played on offline, from an older city.
    const auto isOurs = checksum && ours > 0 ? SaveFile::comesFrom(*checksum) : std::nullopt;
    return isOurs ? !*isOurs : theirs > ours;
}

}  // namespace

TwoCities::TwoCities(LoginController& login) : _login(login) {
    using E = ServerEvents;
    gameClient().on(E::STATE, [this](const Json& payload) { onStatePulled(payload); });
    gameClient().on(E::RELOGIN_SOCNET, [this](const Json& payload) { onReloginSocnet(payload); });
}

// Which one?

bool TwoCities::compare(const Json* signature) {
    if (signature && !signature->is_object()) signature = nullptr;
    // Both stay as they are. The login waits, but not the player.
    if (_isPutOff && signature && isFromElsewhere(*signature)) return true;
    // A device without a city has nothing to choose from, and an empty one must never replace the player's.
    if (_wantsServerCity || (signature && !SaveFile::exists())) {
        useServerCity();
    } else if (signature && signatureIn(*signature).timestamp != _declined && isFromElsewhere(*signature)) {
        ask(*signature);
    } else if (_isGivenUpCityUnread) {
        readGivenUpCity();
    } else {
        return false;
    }
    return true;
}

void TwoCities::ask(const Json& signature) {
    _patience.stop();
    _readsGivenUpCity = false;
    _isAsking = true;
    GameController::hideBook();
    const SaveFile::Signature server = signatureIn(signature);
    const CityChoice choice{
        .local = saveFile().signature(), .stateSignature = server, .useServer = [this] { useServerCity(); }};
    screens().chooseCity(choice, [this, server] {
        _declined = server.timestamp;
        _isGivenUpCityUnread = true;
        readGivenUpCity();
    });
}

/// The player's social network knows a city of another account.
void TwoCities::onReloginSocnet(const Json& payload) {
    if (_isPutOff || !_login.isListening()) return;
    const auto bringHere = [network = payload["type"].get<std::string>(),
                            uid = payload["uid"].get<std::string>(),
                            name = payload["uname"].get<std::string>()] {
        gameClient().connectSocnet(network, uid, name, GameClient::Force::yes);
    };
    const Json* signature = pelk::findMember(payload, "stateSignature");
    const std::string checksum = signature ? pelk::readText(*signature, "checksum").value_or("") : "";
    if (!signature || checksum == _declinedAccount) return bringHere();

    const Credentials::Account account{payload["credentials"]["userid"], payload["credentials"]["secret"]};
    _login.stopWaitingForNetwork();
    // One that is seconds old must not be offered in place of the player's only city.
    if (!SaveFile::exists() || cityLoader().isUntouched()) return useCityOf(account);
    _isAsking = true;
    GameController::hideBook();
    const CityChoice choice{.local = saveFile().signature(),
                            .stateSignature = signatureIn(*signature),
                            .socialPopup = true,
                            .useServer = [this, account] {
                                // The account that is left has its city as it is now.
                                getSyncController().stop();
                                useCityOf(account);
                            }};
    screens().chooseCity(choice, [this, bringHere, checksum] {
        _declinedAccount = checksum;
        bringHere();
        keepLocalCity();
    });
}

// This device's

/// What was bought in the server's copy must not vanish with it. The player needn't wait for that. Without a
/// connection it is read after the next login, before this device's city takes its place.
void TwoCities::readGivenUpCity() {
    if (!gameClient().isLoggedIn()) return keepLocalCity();
    _isAsking = false;
    cityLoader().open();
    _readsGivenUpCity = true;
    _patience.stop();
    _patience = pelk::performAfterDelay(patienceForGivenUpCity, [this] { endWaiting(); });
    gameClient().pullState();
}

void TwoCities::keepLocalCity() {
    _isAsking = false;
    cityLoader().open();
    _login.goOn();
}

// The server's

void TwoCities::useServerCity() {
    _isAsking = _readsGivenUpCity = false;
    _wantsServerCity = true;
    getSyncController().hold();
    if (!gameClient().isLoggedIn()) return _login.connect();
    _patience = pelk::performAfterDelay(patienceForCity, [this] {
        twoCitiesLog.error("The server's city doesn't come");
        gameClient().disconnect();
        endWaiting();
    });
    gameClient().pullState();
}

void TwoCities::useCityOf(const Credentials::Account& account) {
    _next = account;
    gameClient().disconnect();
    useServerCity();
}

void TwoCities::onStatePulled(const Json& payload) {
    const std::string stored = payload["data"];
    if (_readsGivenUpCity) {
        getSyncController().receiveGems(SaveFile::gemsOnlyIn(stored));
        return endWaiting();
    }
    if (!_wantsServerCity) return;
    if (!SaveFile::isCity(stored) || !takeCity(stored)) return endWaiting();
    _patience.stop();
    _wantsServerCity = false;
    _login.openOtherCity();
}

/// With the account that it belongs to.
bool TwoCities::takeCity(const std::string& sent) {
    const std::string stored = SaveFile::withBoughtGems(sent);
    const std::string checksum = quarlo::SafeFile::checksumOf(stored);
    if (_next && !credentials().prepareSwitch(*_next, checksum)) return false;
    if (!saveFile().replace(stored)) return false;
    if (_next) credentials().finishSwitch();
    _next.reset();
    _isGivenUpCityUnread = false;
    SaveFile::markShared(quarlo::SafeFile::checksumOf(sent));
    SaveFile::markShared(checksum);
    return true;
}

void TwoCities::endWaiting() {
    _patience.stop();
    if (std::exchange(_readsGivenUpCity, false)) {
        if (gameClient().isLoggedIn()) _isGivenUpCityUnread = false;
        return keepLocalCity();
    }
    if (_wantsServerCity) tellCityDidNotCome();
}

void TwoCities::tellCityDidNotCome() {
    _isAsking = true;
    screens().showMessage(
        {.title = tr("POPUP_CITY_DID_NOT_COME_TITLE", "Your city didn't arrive"),
         .text = tr("POPUP_CITY_DID_NOT_COME_DESC",
                    "We couldn't get it from the server. The city on this device is still here."),
         .buttons = {{.title = tr("POPUP_LOGIN_FOUNDDATA_KEEP", "Keep Local"),
                      .skin = Message::Style::red,
                      .onPress =
                          [this] {
                              _wantsServerCity = false;
                              _isPutOff = true;
                              // The next start asks again, before anything replaces the city that was wanted:
                              // also when this device had none, and founds one now.
                              if (!std::exchange(_next, std::nullopt)) SaveFile::forgetShared();
                              gameClient().disconnect();
                              keepLocalCity();
                          }},
                     {.title = tr("POPUP_OFFLINE_FIRST_LAUNCH_TRYAGAIN", "Try again"),
                      .onPress = [this] { useServerCity(); }}},
         .closeButton = false,
         .aboveAll = true});
}

}  // namespace vandrel
