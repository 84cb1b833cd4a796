#include "vandrel/game/friends/Visits.h"

#include "pelk/Platform.h"
#include "quarlo/audio/AudioService.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/log/Logger.h"
#include "quarlo/system/RenderService.h"
#include "vandrel/game/GameController.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/friends/ParadeGifts.h"
#include "vandrel/game/login/Credentials.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/online/ServerCalls.h"
#include "vandrel/game/online/ServerEvents.h"
#include "vandrel/game/online/notConnected.h"
#include "vandrel/game/player/ActionState.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/save/CityLoader.h"
#include "vandrel/game/save/SyncController.h"
#include "vandrel/game/save/loadingScreen.h"

#include <memory>
#include <utility>

namespace vandrel {
namespace {

using pelk::Json;
using quarlo::tr;

constinit const quarlo::Logger visitsLog("vandrel.game.friends.Visits");

constexpr double patienceInSeconds = 15;

quarlo::LocalizedString cityDidNotArrive() {
    return tr("VISIT_NO_ANSWER", "The city didn't arrive. Is your connection all right?");
}

quarlo::LocalizedString describe(NoVisit why) {
    switch (why) {
        case NoVisit::tooLarge:
            return tr("VISIT_TOO_LARGE", "This city is too large for visitors.");
        case NoVisit::newerVersion:
            return tr("VISIT_NEWER_VERSION",
                      "This friend plays a newer version of the game. Update yours, then come again!");
        case NoVisit::damaged:
            break;
    }
    return tr("VISIT_DAMAGED", "Something is wrong with this city, so it can't be visited now.");
}

}  // namespace

Visits::Visits() {
    _server.on(ServerEvents::FRIEND_STATE, [this](const Json& answer) { hearState(answer); });
    _server.on(ServerEvents::ERROR, [this](const Json& error) {
        if (_awaited.empty() || pelk::readText(error, "call") != ServerCalls::CALL::GET_FRIEND_STATE) return;
        stay(pelk::readText(error, "type") == "NoState"
                 ? tr("VISIT_NO_CITY", "This friend has no city to visit yet.")
                 : cityDidNotArrive());
    });
    quarlo::events().addEventHandler(*this, {GameEvents::STARTUP, GameController::EVENTS::StartedGameLoops});
}

void Visits::visitFriend(const std::string& friendId, std::function<void()> onArrival) {
    const bool isThere =
        friendId.empty() || friendId == credentials().getUserId() || friendId == guestId().value_or("");
    if (isThere || !_awaited.empty() || !cityLoader().isCityLoaded() || showNotConnectedPopup()) return;
    visitsLog.info("Visiting", friendId);
    showLoadingScreen();
    quarlo::audioService().stopMusic();
    _awaited = friendId;
    _onArrival = std::move(onArrival);
    gameClient().getFriendState(friendId);
    _patience.start(patienceInSeconds, [this] { stay(cityDidNotArrive()); });
}

/// Gives up the visit before it has begun.
void Visits::stay() {
    _patience.stop();
    _awaited.clear();
    _onArrival = nullptr;
    quarlo::audioService().playBGM();
    // While the app pauses or another city loads, the loading screen is theirs.
    if (gameController().isRunning()) quarlo::renderService().hideLoadingScreen();
}

void Visits::stay(const quarlo::LocalizedString& why) {
    stay();
    screens().showMessage({.title = tr("VISIT_FAILED_TITLE", "No visit this time"),
                           .text = why,
                           .buttons = {{.title = tr("POPUP_BUTTON_OK", "OK")}}});
}

void Visits::hearState(const Json& answer) {
    if (_awaited.empty() || answer["userid"] != _awaited) return;
    const auto read = std::make_shared<std::variant<GuestCity, NoVisit>>(NoVisit::damaged);
    const GuestGround ground{getMapController().getMap().getGeometry(), GameController::versionCode()};
    pelk::platform().fileWriter.run(
        [read, ground, host = _awaited, save = answer["data"].get<std::string>()] {
            *read = readGuestCity(host, save, ground);
            return true;
        },
        _whileAlive([this, read, host = _awaited](bool) {
            if (host == _awaited) take(std::move(*read));
        }));
}

void Visits::take(std::variant<GuestCity, NoVisit> read) {
    if (const auto* why = std::get_if<NoVisit>(&read)) return stay(describe(*why));
    _patience.stop();
    _entering = pelk::start(enter(std::move(std::get<GuestCity>(read))));
}

/// Until it has left, nobody sets out a second time.
pelk::Task Visits::enter(GuestCity guest) {
    // While the own city stands behind a question, or is being loaded anew, nobody leaves it.
    const auto canLeave = [] { return cityLoader().isCityLoaded() && !cityLoader().isClosed(); };
    if (!canLeave()) co_return stay();
    const bool isAtHome = !isGuesting();
    leaveCity();
    if (isAtHome) {
        getSyncController().save();
        // The city was just written into the save and is now written again, to wait for the way home. For a
        // large one both would take too long for one frame, so it stands still in between.
        gameController().stopUpdates();
        co_await pelk::nextFrame();
        if (!canLeave()) co_return stay();
        _home = gameController().leaveCity();
    }
    _awaited.clear();
    cityLoader().changeCity(std::move(guest.city), std::move(guest.record));
}

void Visits::returnHome() {
    if (!isGuesting() || !_home || !cityLoader().isCityLoaded()) return;
    _awaited.clear();
    _patience.stop();
    quarlo::audioService().stopMusic();
    leaveCity();
    cityLoader().changeCity(std::make_shared<City>(), *std::exchange(_home, std::nullopt));
}

/// Ends everything that belongs to the city on the map while the city still exists.
void Visits::leaveCity() {
    if (isGuesting()) paradeGifts().collect();
    parade().abandon();
    quarlo::events().fire(LeavingCity());
    setActionState();
}

void Visits::handleEvent(const quarlo::Event& event) {
    if (event == GameController::EVENTS::StartedGameLoops) {
        // Who was called away on the way plays on where he is: a late answer would take him out of that.
        if (!_awaited.empty()) stay();
        return;
    }
    const auto onArrival = std::exchange(_onArrival, nullptr);
    if (isGuesting()) {
        if (onArrival) onArrival();
        return quarlo::events().fire(EVENTS::FriendVisit);
    }
    // The own city may also have come from the server, or with another account.
    _home.reset();
}

}  // namespace vandrel
