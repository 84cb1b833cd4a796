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
    const auto isOurs = checksum && ours > 0 ? saveFile().comesFrom(*checksum) : std::nullopt;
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
    if (_state == State::putOff && signature && isFromElsewhere(*signature)) return true;
    // A device without a city has nothing to choose from, and an empty one must never replace the player's.
    if (_state == State::fetching || (signature && !saveFile().hasCity())) {
        useServerCity();
    } else if (signature && signatureIn(*signature).timestamp != _declined && isFromElsewhere(*signature)) {
        ask(*signature);
    } else if (_state == State::unread || _state == State::reading) {
        readGivenUpCity();
    } else {
        return false;
    }
    return true;
}

/// Whatever the player is doing waits for the answer.
void TwoCities::beginAsking() {
    _state = State::asking;
    GameController::hideBook();
    getSyncController().hold();
}

void TwoCities::ask(const Json& signature) {
    beginAsking();
    _patience.stop();
    const SaveFile::Signature server = signatureIn(signature);
    const CityChoice choice{
        .local = saveFile().signature(), .stateSignature = server, .useServer = [this] { useServerCity(); }};
    screens().chooseCity(choice, [this, server] {
        _declined = server.timestamp;
        _state = State::unread;
        gameClient().isLoggedIn() ? readGivenUpCity() : openLocalCity();
    });
}

/// The player's social network knows a city of another account.
void TwoCities::onReloginSocnet(const Json& payload) {
    if (_state != State::settled || !_login.isListening()) return;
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
    if (!saveFile().hasCity() || cityLoader().isUntouched()) return useCityOf(account);
    beginAsking();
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
        _state = State::settled;
        bringHere();
        openLocalCity();
    });
}

// This device's

/// What was bought in the server's copy must not vanish with it, before this device's city takes its place.
/// The player needn't wait for that.
void TwoCities::readGivenUpCity() {
    _state = State::reading;
    cityLoader().open();
    _patience.start(patienceForGivenUpCity, [this] { endWaiting(); });
    gameClient().pullState();
}

void TwoCities::openLocalCity() {
    cityLoader().open();
    _login.goOn();
}

// The server's

void TwoCities::useServerCity() {
    _state = State::fetching;
    _patience.stop();
    getSyncController().hold();
    if (!gameClient().isLoggedIn()) return _login.connect();
    _patience.start(patienceForCity, [this] {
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
    if (_state == State::reading) {
        getSyncController().receiveGems(SaveFile::gemsOnlyIn(stored));
        return endWaiting();
    }
    if (_state != State::fetching) return;
    if (!SaveFile::isCity(stored) || !takeCity(stored)) return endWaiting();
    _patience.stop();
    _state = State::settled;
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
    saveFile().markShared(quarlo::SafeFile::checksumOf(sent));
    saveFile().markShared(checksum);
    return true;
}

void TwoCities::endWaiting() {
    _patience.stop();
    if (_state == State::fetching) return tellCityDidNotCome();
    if (_state != State::reading) return;
    // Without a line it is read after the next login.
    _state = gameClient().isLoggedIn() ? State::settled : State::unread;
    openLocalCity();
}

void TwoCities::tellCityDidNotCome() {
    _state = State::missed;
    screens().showMessage(
        {.title = tr("POPUP_CITY_DID_NOT_COME_TITLE", "Your city didn't arrive"),
         .text =
             tr("POPUP_CITY_DID_NOT_COME_DESC",
                "We couldn't fetch it from the server. Try again, or play the city on this device: we'll ask "
                "again at the next start."),
         .buttons = {{.title = tr("POPUP_LOGIN_FOUNDDATA_KEEP", "Keep Local"),
                      .skin = Message::Style::red,
                      .onPress =
                          [this] {
                              _state = State::putOff;
                              // The next start asks again, before anything replaces the city that was wanted:
                              // also when this device had none, and founds one now.
                              if (!std::exchange(_next, std::nullopt)) saveFile().forgetShared();
                              gameClient().disconnect();
                              openLocalCity();
                          }},
                     {.title = tr("POPUP_OFFLINE_FIRST_LAUNCH_TRYAGAIN", "Try again"),
                      .onPress = [this] { useServerCity(); }}},
         .closeButton = false,
         .aboveAll = true});
}

}  // namespace vandrel
