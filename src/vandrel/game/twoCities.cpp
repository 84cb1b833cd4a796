#include "pelk/Platform.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/tools/SafeFile.h"
#include "vandrel/game/CityChoice.h"
#include "vandrel/game/Credentials.h"
#include "vandrel/game/LoginController.h"
#include "vandrel/game/SaveFile.h"
#include "vandrel/game/SyncController.h"
#include "vandrel/game/base/Message.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/player/Wallet.h"

#include <utility>

// When this device and the server keep different cities, the player says which one counts. Until that one is
// safe, the other stays where it is.

namespace vandrel {
namespace {

using pelk::Json;
using quarlo::tr;

/// Of a whole city, over a poor connection.
constexpr double patienceForCity = 60;

SaveFile::Signature signatureIn(const Json& payload) {
    return {.timestamp = pelk::readNumber(payload, "timestamp").value_or(0),
            .level = pelk::readInt(payload, "level")};
}

}  // namespace

bool LoginController::isFromElsewhere(const Json& signature) {
    const double theirs = signatureIn(signature).timestamp, ours = _file.signature().timestamp;
    if (theirs == _declined) return false;
    const auto checksum = pelk::readText(signature, "checksum");
    if (checksum && checksum == SaveFile::checksum()) return false;
    // Times alone don't tell: this device may have played on offline, from an older city.
    const auto isOurs = checksum && ours > 0 ? SaveFile::comesFrom(*checksum) : std::nullopt;
    return isOurs ? !*isOurs : theirs > ours;
}

void LoginController::chooseCity(const Json& signature) {
    _isAsking = true;
    syncController().hold();
    const SaveFile::Signature server = signatureIn(signature);
    const CityChoice choice{
        .local = _file.signature(), .server = server, .useServer = [this] { useServerCity(); }};
    screens().chooseCity(choice, [this, server] {
        _declined = server.timestamp;
        readGivenUpCity();
    });
}

/// What was bought in the server's copy must not vanish with it.
void LoginController::readGivenUpCity() {
    if (!gameClient().isLoggedIn()) return keepLocalCity();
    _readsGivenUpCity = true;
    _patience = pelk::after(patienceForCity, [this] { finishReading(); });
    gameClient().pullState();
}

void LoginController::receiveGems(const BoughtGems& gems) {
    _owedGems.insert(gems.begin(), gems.end());
    // Else when it is: one that is being loaded has been read already.
    if (syncController().isCityLoaded()) payOwedGems();
}

void LoginController::payOwedGems() {
    for (const auto& [transaction, amount] : std::exchange(_owedGems, {})) {
        (void)wallet().receivePurchase(transaction, amount);
    }
}

void LoginController::finishReading() {
    _readsGivenUpCity = false;
    _patience.stop();
    keepLocalCity();
}

void LoginController::hearOtherAccount(const Json& payload) {
    if (!_isActive || _isAsking) return;
    const auto bringHere = [network = payload["type"].get<std::string>(),
                            uid = payload["uid"].get<std::string>(),
                            name = payload["uname"].get<std::string>()] {
        gameClient().connectSocnet(network, uid, name, GameClient::Force::yes);
    };
    const Json* signature = pelk::findMember(payload, "stateSignature");
    const std::string checksum = signature ? pelk::readText(*signature, "checksum").value_or("") : "";
    if (!signature || checksum == _declinedAccount) return bringHere();

    _declinedAccount = checksum;
    _isAsking = true;
    _networkPatience.stop();
    syncController().hold();
    const Credentials::Account account{payload["credentials"]["userid"], payload["credentials"]["secret"]};
    const CityChoice choice{.local = _file.signature(),
                            .server = signatureIn(*signature),
                            .isOfSocialNetwork = true,
                            .useServer = [this, account] {
                                _next = account;
                                gameClient().disconnect();
                                useServerCity();
                            }};
    screens().chooseCity(choice, [this, bringHere] {
        bringHere();
        keepLocalCity();
    });
}

void LoginController::keepLocalCity() {
    _isAsking = false;
    if (gameClient().isLoggedIn()) {
        agree();
    } else {
        connect();
    }
}

void LoginController::useServerCity() {
    _isAsking = false;
    _wantsServerCity = true;
    syncController().hold();
    if (!gameClient().isLoggedIn()) return connect();
    waitForAnswer(patienceForCity);
    gameClient().pullState();
}

void LoginController::hearState(const Json& payload) {
    const std::string stored = payload["data"];
    if (_readsGivenUpCity) {
        receiveGems(SaveFile::gemsOnlyIn(stored));
        return finishReading();
    }
    if (!_wantsServerCity) return;
    _patience.stop();
    if (!SaveFile::isCity(stored) || !takeCity(stored)) return tellCityDidNotCome();
    _wantsServerCity = false;
    _isAgreed = true;
    syncController().reload();
}

/// With the account that it belongs to.
bool LoginController::takeCity(const std::string& sent) {
    const std::string stored = SaveFile::withBoughtGems(sent);
    const std::string checksum = quarlo::SafeFile::checksumOf(stored);
    if (_next && !credentials().prepareSwitch(*_next, checksum)) return false;
    if (!_file.replace(stored)) return false;
    if (_next) credentials().finishSwitch();
    _next.reset();
    SaveFile::markShared(quarlo::SafeFile::checksumOf(sent));
    SaveFile::markShared(checksum);
    return true;
}

void LoginController::tellCityDidNotCome() {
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
                              // The connection may have logged in to the other account.
                              if (std::exchange(_next, std::nullopt)) gameClient().disconnect();
                              keepLocalCity();
                          }},
                     {.title = tr("POPUP_OFFLINE_FIRST_LAUNCH_TRYAGAIN", "Try again"),
                      .onPress = [this] { useServerCity(); }}},
         .closeButton = false,
         .aboveAll = true});
}

}  // namespace vandrel
