#include "vandrel/game/GameController.h"

#include "pelk/Platform.h"
#include "pelk/time/calendar.h"
#include "vandrel/game/Game.h"
#include "vandrel/game/map/MapUnit.h"
#include "vandrel/game/map/parade/Roadworks.h"
#include "vandrel/game/map/structures/Structure.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace vandrel {
namespace {

/// Frames whose mean tells how fast the game runs.
constexpr std::size_t smoothedFrames = 5;

/// No city is older. A device whose battery ran out may begin in another century.
constexpr double gameMade = 1.7e9;
/// Clocks are corrected by seconds all the time.
constexpr double noticedClockChange = 60;

/// Of whatever ends at a time of the clock.
void shiftEnds(double seconds) {
    player().shiftIAPVenueBoost(seconds);
    for (const auto& works : roadworksController().getRoadworks()) works->shiftTimes(seconds);
}

/// All that stands in the city lives on from then to now.
void makeUpFor(double since) {
    const double away = std::max(gameController().getTime() - since, 0.0);
    // Up to the end of a bought boost venues fill faster.
    const double boosted = std::clamp(player().getIAPVenueBoost().endTime - since, 0.0, away);
    if (boosted > 0) gameController().updateAllMapObjects(boosted);
    player().validateVenueIAPBoost();
    if (boosted < away) gameController().updateAllMapObjects(away - boosted);
}

template <class Object>
void updateAll(const WalkedList<std::shared_ptr<Object>>& objects, double seconds) {
    objects.forEach([seconds](const auto& object) { object->update(seconds); });
}

template <class Object>
void removeFrom(WalkedList<std::shared_ptr<Object>>& objects, const quarlo::GameObject& removed) {
    objects.removeIf([&removed](const auto& object) { return object.get() == &removed; });
}

}  // namespace

GameController::GameController() {
    listenToApp();
    quarlo::events().addEventHandler(*this, {EVENTS::StartedGameLoops});
}

// The clock

double GameController::getUTCTime() const { return pelk::platform().clock.wallTime(); }

double GameController::getTime() const {
    const double time = getUTCTime() + (game().player ? player().getTimeAdjustment() : 0);
    return time < gameMade ? time + _lostTime : time;
}

double GameController::getTimezone() const { return pelk::offsetFromUtc(getTime()); }

double GameController::getSmoothDeltaTime() const {
    if (_deltaQueue.empty()) return _deltaTime;
    return std::accumulate(_deltaQueue.begin(), _deltaQueue.end(), 0.0) /
           static_cast<double>(_deltaQueue.size());
}

void GameController::acceptSavedTime(double savedTime) {
    const double setBack = savedTime - getTime();
    if (setBack <= 0) return;
    if (getUTCTime() < gameMade) {
        _lostTime += setBack;
    } else {
        shiftEnds(-setBack);
    }
}

void GameController::setPlayer(std::shared_ptr<Player> newPlayer) {
    if (game().player) player().destroy();
    game().player = std::move(newPlayer);
    player().setup();
}

// Who is registered

void GameController::addMapObject(const std::shared_ptr<Structure>& structure,
                                  std::optional<quarlo::Cell> cell) {
    mapController().getMap().addMapObject(structure, cell.value_or(structure->getCellPos()));
    _updatedAt[structure.get()] = _mapClock;
    _mapObjects.add(structure);
    setCountDirty();
}

void GameController::removeMapObject(const std::shared_ptr<Structure>& structure) {
    if (_updatedAt.erase(structure.get()) == 0) return;
    removeFrom(_mapObjects, *structure);
    mapController().getMap().removeMapObject(structure);
    setCountDirty();
}

void GameController::addRoadworks(const std::shared_ptr<quarlo::MapObject>& roadworks,
                                  std::optional<quarlo::Cell> cell) {
    mapController().getMap().addMapObject(roadworks, cell.value_or(roadworks->getCellPos()));
    _mapRoadworks.add(roadworks);
}

void GameController::removeRoadworks(const std::shared_ptr<quarlo::MapObject>& roadworks) {
    mapController().getMap().removeMapObject(roadworks);
    removeFrom(_mapRoadworks, *roadworks);
}

void GameController::addMapBubble(const std::shared_ptr<quarlo::GameObject>& bubble) {
    _mapBubbles.add(bubble);
}
void GameController::removeMapBubble(const quarlo::GameObject& bubble) { removeFrom(_mapBubbles, bubble); }

void GameController::addUnit(const std::shared_ptr<MapUnit>& unit) { _units.add(unit); }
void GameController::removeUnit(const MapUnit& unit) { removeFrom(_units, unit); }

void GameController::addParadeObject(const std::shared_ptr<quarlo::GameObject>& object) {
    _paradeObjects.add(object);
}
void GameController::removeParadeObject(const quarlo::GameObject& object) {
    removeFrom(_paradeObjects, object);
}

// The loops

void GameController::updateFastUI(double seconds) {
    _deltaTime = seconds;
    if (_deltaQueue.size() < smoothedFrames) {
        _deltaQueue.push_back(seconds);
    } else {
        std::shift_left(_deltaQueue.begin(), _deltaQueue.end(), 1);
        _deltaQueue.back() = seconds;
    }
    _fastUIObjects.update(seconds);
}

void GameController::startUpdates() {
    if (_running) return;
    _running = true;
    if (const auto pauseTime = std::exchange(_pauseTime, {})) {
        acceptSavedTime(*pauseTime);
        makeUpFor(*pauseTime);
    }
    _lastTime.reset();
    using quarlo::GameLoop;
    _loops = {
        .fastUI = GameLoop([this](double seconds) { updateFastUI(seconds); }),
        .mapObjects = GameLoop(1, [this](double seconds) { updateMapObjects(seconds, Which::inView); }),
        .bubbles = GameLoop([this](double seconds) { updateAll(_mapBubbles, seconds); }),
        .roadworks = GameLoop([this](double seconds) {
            updateAll(_mapRoadworks, seconds);
            roadworksController().removeFinished();
        }),
        .units = GameLoop([this](double seconds) { updateAll(_units, seconds); }),
        .parade = GameLoop([this](double seconds) {
            updateAll(_paradeObjects, seconds);
            parade().update(seconds);
        }),
        .peeps = GameLoop(0.2, [](double) { peepController().update(); }),
        .cars = GameLoop(0.5, [](double seconds) { carController().update(seconds); }),
        .player = GameLoop(1, [this](double seconds) { updatePlayer(seconds); }),
        .ui = GameLoop(
            1, [this](double seconds) { _uiObjects.update(seconds); }, GameLoop::Catch::whole),
    };
    quarlo::events().fire(EVENTS::StartedGameLoops);
}

void GameController::stopUpdates() {
    if (!_running) return;
    _loops = {};
    _pauseTime = getTime();
    _running = false;
}

void GameController::advanceLoadTime() {
    const auto savedTime = std::exchange(_savedTime, {});
    if (!savedTime) return;
    acceptSavedTime(*savedTime);
    player().update(std::max(getTime() - *savedTime, 0.0), Player::Passing::advance);
    makeUpFor(*savedTime);
}

void GameController::updateMapObjects(double seconds, Which which) {
    _mapClock += seconds;
    const auto bringUpToDate = [this](quarlo::MapObject& object) {
        // Not every object on the map is a structure, and an update may have taken this one off it.
        const auto updatedAt = _updatedAt.find(&object);
        if (updatedAt != _updatedAt.end())
            object.update(_mapClock - std::exchange(updatedAt->second, _mapClock));
    };
    if (which == Which::all) {
        _mapObjects.forEach([&](const auto& structure) { bringUpToDate(*structure); });
    } else {
        _visible = mapController().getMap().getVisibleObjects();
        for (const auto& object : _visible) bringUpToDate(*object);
        _visible.clear();
    }
    if (_recountRequired) countStats();
}

void GameController::updateAllMapObjects(double seconds) { updateMapObjects(seconds, Which::all); }

void GameController::updatePlayer(double seconds) {
    if (_lastTime) followClock(*_lastTime + seconds);
    _lastTime = getTime();
    player().update(seconds);
}

/// Bought time is neither lost nor won when somebody sets the device's clock.
void GameController::followClock(double expectedTime) {
    const double change = getTime() - expectedTime;
    if (std::abs(change) >= noticedClockChange) shiftEnds(change);
}

// While a full-screen picture covers the city

void GameController::stopMovingObjects() {
    _loops.units.pause();
    _loops.peeps.pause();
    _loops.cars.pause();
    _units.forEach([](const auto& unit) { unit->stopMovement(); });
}

void GameController::resumeMovingObjects() {
    _loops.units.resume();
    _loops.peeps.resume();
    _loops.cars.resume();
    _units.forEach([](const auto& unit) { unit->resumeMovement(); });
}

void GameController::stopRenderingAndObjects() {
    _objectsAreStopped = true;
    if (!_running) return;
    stopMovingObjects();
    // The last picture of the city must have been drawn.
    _coveringCity = pelk::after(0, [this] { quarlo::renderService().setWorldStill(true); });
}

void GameController::resumeRenderingAndObjects() {
    _objectsAreStopped = false;
    _coveringCity.stop();
    quarlo::renderService().setWorldStill(false);
    resumeMovingObjects();
}

void GameController::handleEvent(const std::string& /*event*/, const quarlo::EventValues& /*values*/) {
    if (_objectsAreStopped) stopRenderingAndObjects();
}

}  // namespace vandrel
