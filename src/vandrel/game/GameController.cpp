#include "vandrel/game/GameController.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/log/Logger.h"
#include "quarlo/system/DeckService.h"
#include "quarlo/ui/elements/ElementRegistry.h"
#include "vandrel/game/AssetDownloader.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/MapUnits.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/map/peeps/CarController.h"
#include "vandrel/game/map/peeps/PeepController.h"
#include "vandrel/game/map/shaders/FunIndicationShader.h"
#include "vandrel/game/map/street/Roadworks.h"
#include "vandrel/game/map/street/RoadworksController.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/Structure.h"
#include "vandrel/game/player/Book.h"
#include "vandrel/game/player/DefaultClub.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/serverClock.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <utility>

namespace vandrel {
namespace {

using quarlo::tr;

constinit const quarlo::Logger gameControllerLog(GameController::kClassName);

/// Clocks are corrected by seconds all the time.
constexpr double noticedClockChange = 60;

/// Moves the end of all that was bought or planned until a certain time: boosts and roadworks.
void shiftEnds(double seconds) {
    getPlayer().shiftIAPVenueBoost(seconds);
    for (const auto& works : getRoadworksController().getRoadworks()) works->shiftTimes(seconds);
}

/// The city lives on from then to now. Houses that nobody sees have their share at once, too: builders and
/// notices depend on them.
void passTime(double since) {
    const double away = std::max(gameClock().getTime() - since, 0.0);
    // Up to the end of a bought boost venues fill faster, also those that nobody sees.
    const double boosted = std::clamp(getPlayer().getIAPVenueBoost().endTime - since, 0.0, away);
    if (boosted > 0 && boosted < away) city().updateAllMapObjects(boosted);
    getPlayer().validateVenueIAPBoost();
    const double left = boosted < away ? away - boosted : away;
    if (left > 0) city().updateAllMapObjects(left);
}

}  // namespace

GameController::GameController()
    : _book(std::make_shared<Book>()),
      _defaultClub(std::make_shared<DefaultClub>()),
      _city(std::make_shared<City>()) {
    quarlo::events().addEventHandler(*this, {EVENTS::StartedGameLoops, CameOnline::name});
}

void GameController::acceptSavedTime(double savedTime) {
    gameClock().goOnFrom(savedTime);
    const double setBack = savedTime - gameClock().getTime();
    if (setBack > 0) shiftEnds(-setBack);
}

void GameController::setPlayer(std::shared_ptr<Player> newPlayer) {
    if (_player) _player->destroy();
    _player = std::move(newPlayer);
    _player->setup();
}

// The loops

void GameController::startUpdates() {
    if (_running) return;
    _running = true;
    const double now = goOn();
    if (_cityTime) passTime(*_cityTime);
    _playerTime = _cityTime = now;
    using quarlo::GameLoop;
    _loops = {
        .fastUiLoop = GameLoop([](double seconds) {
            gameClock().countFrame(seconds);
            gameLoops().updateFastUI(seconds);
        }),
        .mapObjectLoop = GameLoop(1, [](double seconds) { city().updateVisibleMapObjects(seconds); }),
        .mapBubbleLoop = GameLoop([](double seconds) { gameLoops().updateMapBubbles(seconds); }),
        .mapRoadworksLoop = GameLoop([](double seconds) { getRoadworksController().update(seconds); }),
        .unitLoop = GameLoop([](double seconds) { mapUnits().updateUnits(seconds); }),
        .paradeLoop = GameLoop([](double seconds) {
            gameLoops().updateParadeObjects(seconds);
            parade().update(seconds);
        }),
        .peepControllerLoop = GameLoop(0.2, [](double) { getPeepController().update(); }),
        .carControllerLoop = GameLoop(0.5, [](double seconds) { getCarController().update(seconds); }),
        .playerLoop = GameLoop(1, [this](double seconds) { updatePlayer(seconds); }),
        .uiLoop = GameLoop(
            1, [](double seconds) { gameLoops().updateUI(seconds); }, GameLoop::Catch::whole),
    };
    quarlo::events().fire(EVENTS::StartedGameLoops);
}

void GameController::stopUpdates() {
    if (!_running) return;
    keepBoughtTime();
    _loops = {};
    _running = false;
}

double GameController::goOn() {
    // The player has lived on while the city was left alone, never the other way round.
    if (const auto latest = std::max(_playerTime, _cityTime)) acceptSavedTime(*latest);
    const double now = gameClock().getTime();
    _deviceTime = gameClock().getUTCTime();
    if (const double away = now - _playerTime.value_or(now); away > 0)
        _player->update(away, Player::Passing::advance);
    return now;
}

void GameController::advanceLoadTime() {
    const double now = goOn();
    gameControllerLog.debug("... Advancing timestamps");
    if (_cityTime) passTime(*_cityTime);
    _playerTime = _cityTime = now;
}

void GameController::updatePlayer(double seconds) {
    followClock();
    _playerTime = _cityTime = gameClock().getTime();
    // Venues out of view have earned with a bought boost up to its end.
    const Player::VenueBoost boost = _player->getIAPVenueBoost();
    if (boost.multiplier > 1 && *_playerTime >= boost.endTime) city().updateAllMapObjects(0);
    _player->update(seconds);
}

/// When somebody sets the device's clock, the game's own goes on.
void GameController::followClock() {
    const double deviceTime = std::exchange(_deviceTime, gameClock().getUTCTime());
    if (std::abs(_deviceTime - deviceTime) >= noticedClockChange)
        hearDeviceClockSet(deviceTime, *_playerTime);
    keepBoughtTime();
}

void GameController::keepBoughtTime() {
    if (!_running) return;
    const double passed = gameClock().getTime() - *_playerTime;
    // What the device's clock went on by meanwhile may be the sleep of a computer, which is the city's time.
    const double change = passed - (gameClock().getUTCTime() - _deviceTime);
    if (std::abs(passed) < noticedClockChange || std::abs(change) < noticedClockChange) return;
    shiftEnds(change);
    _playerTime = _cityTime = *_playerTime + change;
}

// While a full-screen picture covers the city

void GameController::stopMovingObjects() {
    _loops.unitLoop.pause();
    _loops.peepControllerLoop.pause();
    _loops.carControllerLoop.pause();
    mapUnits().stopUnits();
}

void GameController::resumeMovingObjects() {
    _loops.unitLoop.resume();
    _loops.peepControllerLoop.resume();
    _loops.carControllerLoop.resume();
    mapUnits().resumeUnits();
}

void GameController::stopRenderingAndObjects() {
    _objectsAreStopped = true;
    if (!_running) return;
    stopMovingObjects();
    // The last picture of the city must have been drawn.
    _coveringCity = pelk::performAfterDelay(0, [] {
        if (auto* coloring = getMapController().getMap().getFunIndicationShader()) coloring->disableShader();
    });
}

void GameController::resumeRenderingAndObjects() {
    _objectsAreStopped = false;
    _coveringCity.stop();
    if (auto* coloring = getMapController().getMap().getFunIndicationShader()) coloring->enableShader();
    resumeMovingObjects();
}

void GameController::showChatWindow() {
    if (screens().offerChatSquareReward()) return;
    if (hasTrigger(PermanentTriggers::CHAT_SQUARE_OPENED))
        return quarlo::events().fire(EVENTS::OpenChatSquare);
    screens().showMessage(
        {.title = tr("POPUP_ABANDONED_CHAT_SQUARE_TITLE", "Abandoned"),
         .text = tr("POPUP_ABANDONED_CHAT_SQUARE_DESC",
                    "Build at least 2 buildings around the square to bring it back to life."),
         .buttons = {{.title = tr("POPUP_ABANDONED_CHAT_SQUARE_BTN", "Got it")}}});
}

void GameController::hideBook() { screens().hideBook(); }

void GameController::stopZOrderCoroutine() { getMapController().getMap().stopZOrder(); }

void GameController::updateAssets(int level) {
    const auto hear = [this](bool success, const std::vector<std::string>& files) {
        _isPackMissing |= !success;
        if (!success) return;
        quarlo::deckService().updateAtlases(files);
        for (const auto& structure : city().getMapObjects()) structure->updatePlaceholder();
        quarlo::elementRegistry().updatePlaceholders();
    };
    assetDownloader().evaluate(level, _whileAlive(hear));
}

void GameController::handleEvent(const quarlo::Event& event) {
    if (event == CameOnline::name) {
        // Without a line they could not come.
        if (std::exchange(_isPackMissing, false)) updateAssets(playerLevel());
    } else if (_objectsAreStopped) {
        stopRenderingAndObjects();
    }
}

}  // namespace vandrel
