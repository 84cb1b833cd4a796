#include "vandrel/game/map/parade/Flotilla.h"

#include "pelk/base/contains.h"
#include "quarlo/audio/AudioService.h"
#include "quarlo/events/Events.h"
#include "quarlo/log/Logger.h"
#include "quarlo/map/camera/CameraController.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/StructureMap.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/map/parade/Powerup.h"
#include "vandrel/game/map/street/KeyController.h"
#include "vandrel/game/map/street/Protesters.h"
#include "vandrel/game/map/street/Roadworks.h"
#include "vandrel/game/map/streetPosition.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace vandrel {
namespace {

constinit const quarlo::Logger flotillaLog(Flotilla::kClassName);

/// For the log; nullptr where somebody else has ended the run.
const char* newsOf(Flotilla::DEATH_CAUSES cause) {
    switch (cause) {
        using enum Flotilla::DEATH_CAUSES;
        case DEAD_END:
            return "hit a dead end";
        case ROADWORKS:
            return "hit road works";
        case HIT_SELF:
            return "flotilla hit itself!";
        case MISSION_COMPLETE:
            return "book mission complete!";
        case TIME:
            return "Flotilla time ran out!";
        default:
            return nullptr;
    }
}

}  // namespace

const char* Flotilla::textOf(DEATH_CAUSES cause) {
    switch (cause) {
        case DEATH_CAUSES::CANCELLED:
            return "cancelled";
        case DEATH_CAUSES::DEAD_END:
            return "dead_end";
        case DEATH_CAUSES::EATEN:
            return "eaten";
        case DEATH_CAUSES::HIT_SELF:
            return "hit_self";
        case DEATH_CAUSES::MISSION_COMPLETE:
            return "mission_complete";
        case DEATH_CAUSES::ROADWORKS:
            return "roadworks";
        case DEATH_CAUSES::TIME:
            return "time";
    }
    return "";
}

Flotilla::Flotilla(StructureMap& map, Parade& parade) : _map(map), _parade(parade) {}

Flotilla::~Flotilla() { leaveMap(); }

void Flotilla::leaveMap() {
    _crowd.silence();
    _turnIndicator.reset();
    for (const auto& section : std::exchange(_sections, {})) section->destroy();
}

void Flotilla::addSection(std::shared_ptr<Section> section) { _sections.push_back(std::move(section)); }

void Flotilla::setStart(quarlo::Cell cell, int direction) {
    _position = cell;
    _direction = _nextDirection = direction;
}

int Flotilla::getLength() const {
    int length = -1;
    for (const auto& section : _sections) length += section->getLength() + 1;
    return std::max(length, 0);
}

void Flotilla::start() {
    quarlo::events().fire(GameEvents::PARADE_START);
    const MiscSettings& misc = tables().misc;
    _started = _moving = true;
    _coinsAtStart = wallet().getCoins();
    _levelAtStart = playerLevel();

    _tutorialSpeed = !hasTrigger(PermanentTriggers::USE_FULL_PARADE_SPEED);
    _baseSpeed = (_tutorialSpeed ? misc.flotillaFtueSpeed : misc.flotillaBaseSpeed) *
                 _parade.getBookMissionController().getSpeedMultiplier();
    _stepInterval = getStepDuration();
    _time = _parade.getBookMissionController().getMissionTime().value_or(
        misc.flotillaBaseDuration + misc.flotillaLevelDuration * playerLevel());

    std::vector<std::string> ids;
    for (std::size_t i = 0; i < _sections.size(); ++i) {
        _sections[i]->setIsFirstSection(i == 0);
        if (i > 0) _sections[i]->setPreviousSection(_sections[i - 1]);
        _sections[i]->setPos(_position);
        ids.push_back(_sections[i]->getId());
    }
    _turnIndicator->update();
    quarlo::events().fire(LaunchedParade{std::move(ids)});
    quarlo::audioService().switchMusic("parade_music");
    if (_parade.getBookMissionController().isDoingMission()) {
        quarlo::events().fire(StartBookParade{shared_from_this()});
    }
}

void Flotilla::setNextDirection(int direction, Notify notify) {
    const int before = std::exchange(_nextDirection, direction);
    if (before != direction) quarlo::audioService().playSound("parade_direction_change");
    _turnIndicator->update();
    if (notify == Notify::yes && (before != direction || _forcedDirection == direction)) {
        quarlo::events().fire(ChangedDirection{shared_from_this(), before, direction});
    }
}

void Flotilla::pause() {
    if (std::exchange(_paused, true)) return;
    forEachSection([](Section& section) { section.pause(); });
    if (_camera.isBusy()) _camera.pause();
    _parade.getBookMissionController().pause();
}

void Flotilla::resume() {
    if (!std::exchange(_paused, false)) return;
    forEachSection([](Section& section) { section.resume(); });
    if (_camera.isBusy()) _camera.start();
    _parade.getBookMissionController().resume();
}

void Flotilla::stepByHand() {
    if (std::exchange(_stepsByHand, true) && !_finished) step();
}

void Flotilla::cancel() {
    resume();
    finish(DEATH_CAUSES::CANCELLED);
}

void Flotilla::abandon() {
    _moving = false;
    _finished = true;
    // The music was switched when the run began.
    if (_started && !std::exchange(_endReported, true)) quarlo::audioService().releaseMusic();
    _crowd.silence();
}

void Flotilla::update(double seconds) {
    if (_paused) return;
    _lastFrame = seconds;
    // Whoever ends the run from here may let go of it.
    const auto self = shared_from_this();
    forEachSection([seconds](Section& section) { section.update(seconds); });
    if (_finished) return;
    meetMovers();
    runDownModifiers(seconds);
    if (_moving) {
        _time -= seconds;
        _timeRan += seconds;
        if (_time <= 0) end(DEATH_CAUSES::TIME);
    }
    if (_stepsByHand) return;
    _sinceStep += seconds;
    if (_sinceStep < _stepInterval || _finished) return;
    // The rest counts for the next step, so that the run is as fast on every device; but no slow frame makes
    // it jump.
    _sinceStep = std::min(_sinceStep - _stepInterval, _stepInterval / 2);
    step();
}

void Flotilla::step() {
    if (_moving) moveHead();
    forEachSection([](Section& section) { section.move(); });
    if (_moving) _path.push_back(_position);
    _crowd.follow(_path, getLength());

    if (std::all_of(_sections.begin(), _sections.end(), [](const auto& s) { return s->isFinished(); })) {
        _finished = true;
        reportEnd();
    }
    _stepInterval = getStepDuration();
}

void Flotilla::moveHead() {
    BookMissionController& missions = _parade.getBookMissionController();
    if (std::exchange(_firstMove, false)) {
        missions.checkForPickups(_position);
        pickUpAt(_position);
    }
    takeWishedTurn();
    if (_moving) goOn();
    if (std::exchange(_turnsChanged, false)) _turnIndicator->update();

    if (_tutorialSpeed) quarlo::events().fire(FlotillaMoved{_position});
    if (!_sections.empty()) {
        ParadeVisibilityHandler& visibility = getVisibilityHandler();
        visibility.revealObjectAt(_position, _sections.front());
        if (const auto tail = _sections.back()->getLastPos())
            visibility.concealObjectAt(*tail, _sections.front());
    }
    if (_moving && hitsItself()) end(DEATH_CAUSES::HIT_SELF);
    _crowd.meetAt(_position);
    // The first float is still on its way from there.
    pickUpAt(_position + getDirVector(_direction + 2));
    missions.checkForPickups(_position);
    if (!_moving) pickUpAt(_position);
    // Whatever else happened in this step: a mission that is done is won.
    if (missions.isDoingMission() && missions.checkMissionComplete()) end(DEATH_CAUSES::MISSION_COMPLETE);

    if (_junction == _position) {
        _junction.reset();
        _turnIndicator->update();
    }
    if (!_sections.empty()) _sections.front()->setLeadPos(_position);
    followHead();
}

void Flotilla::followHead() {
    quarlo::CameraController& camera = quarlo::cameraController();
    const double zoom = (camera.getZoomMax() + camera.getZoomMin()) / 2 *
                        _parade.getBookMissionController().getZoomMultiplier();
    _camera.stop();
    _camera = camera.seekZoom(zoom, getGlideDuration(), _map.getGeometry().getWorldPosFromCell(_position),
                              pelk::ease::linear);
}

void Flotilla::takeWishedTurn() {
    if (_nextDirection == _direction || hitsRoadworks(_nextDirection)) return;
    if (!isPosValid(_position + getDirVector(_nextDirection))) return;
    _direction = _nextDirection;
    _turnsChanged = true;
    quarlo::events().fire(EVENTS::Turned);
}

void Flotilla::goOn() {
    if (isPosValid(_position + getDirVector(_direction))) {
        _position = _position + getDirVector(_direction);
        return;
    }
    if (hitsRoadworks(_direction)) return;
    const int ways[] = {wrapDir(_direction - 1), wrapDir(_direction + 1)};
    const auto way = std::find_if(std::begin(ways), std::end(ways), [this](int direction) {
        return isPosValid(_position + getDirVector(direction));
    });
    if (way != std::end(ways)) {
        _direction = *way;
        _position = _position + getDirVector(_direction);
    } else {
        end(DEATH_CAUSES::DEAD_END);
    }
    _nextDirection = _direction;
    _turnsChanged = true;
    quarlo::events().fire(EVENTS::FailedToMoveForward);
}

void Flotilla::pickUpAt(quarlo::Cell position) {
    // Both look at this cell and the one before it on each axis: that is the float's ground, curb to curb.
    const quarlo::Cell center = position + quarlo::Cell{0, 1};
    getKeyController().checkVisitedKeyLocation(center, *this);
    _parade.getPowerupController().checkForPowerup(center, *this);
}

bool Flotilla::isProtesters(const quarlo::MapObject& object) {
    return dynamic_cast<const Protesters*>(&object) != nullptr;
}

bool Flotilla::isOpen(quarlo::Cell cell, ObjectTest test) const {
    if (_parade.getBookMissionController().checkForParadeBlocks(cell)) return false;
    const auto code = _map.getObjectGridValue(cell);
    if (!code) return false;  // beyond the edge
    switch (*code) {
        case StructureMap::TILE::Street:
        case StructureMap::TILE::ZebraStrip:
        case StructureMap::TILE::OpenStreet:
            return true;
        case StructureMap::TILE::None: {
            const auto object = _map.getObjectOnCell(cell);
            return object && test(*object);
        }
        default:
            return false;
    }
}

bool Flotilla::isPosValid(quarlo::Cell position, ObjectTest test) const {
    return std::ranges::all_of(blockOf(position),
                               [this, test](quarlo::Cell cell) { return isOpen(cell, test); });
}

bool Flotilla::hitsRoadworks(int direction) {
    const quarlo::Cell next = _position + getDirVector(direction);
    if (isPosValid(next)) return false;
    const bool isDugUp = std::ranges::any_of(blockOf(next), [this](quarlo::Cell cell) {
        return std::dynamic_pointer_cast<Roadworks>(_map.getObjectOnCell(cell)) != nullptr;
    });
    if (isDugUp) end(DEATH_CAUSES::ROADWORKS);
    return isDugUp;
}

bool Flotilla::hitsItself() const {
    const auto tail = static_cast<std::ptrdiff_t>(_path.size()) - getLength() - 1;
    return std::find(_path.begin() + std::max<std::ptrdiff_t>(tail, 0), _path.end(), _position) !=
           _path.end();
}

void Flotilla::end(DEATH_CAUSES cause) {
    _moving = false;
    _deathCause = cause;
    if (const char* news = newsOf(cause)) flotillaLog.info(news);
}

void Flotilla::finish(DEATH_CAUSES cause) {
    if (_finished) return;
    end(cause);
    _finished = true;
    reportEnd();
}

void Flotilla::reportEnd() {
    if (std::exchange(_endReported, true)) return;
    if (_onDone) _onDone();
    quarlo::events().fire(GameEvents::PARADE_END);
    quarlo::audioService().releaseMusic();
    for (const Modifier type : _modifiers.endAll()) quarlo::events().fire(PowerupEnded{type});
    _crowd.silence();
}

void Flotilla::removeSection(const std::shared_ptr<Section>& section) {
    const bool leads = !_sections.empty() && section == _sections.front();
    const auto gone = section;  // the caller may hand over our own list's element
    if (leads) finish(DEATH_CAUSES::EATEN);
    std::erase(_sections, gone);
    gone->destroy();
}

void Flotilla::meetMovers() {
    BookMissionController& missions = _parade.getBookMissionController();
    if (missions.getMovers().empty() || _modifiers.isActive(Modifier::anti_slow)) return;
    // While the floats of a won mission come to a stop nobody may take a star away any more.
    if (_deathCause == DEATH_CAUSES::MISSION_COMPLETE) return;
    std::vector<quarlo::Cell> places;
    for (const auto& section : _sections) {
        if (const auto place = section->getPos()) places.push_back(*place);
    }
    for (const auto& mover : std::vector(missions.getMovers())) {
        if (_finished || _sections.empty()) return;
        if (!pelk::contains(places, mover->getCellPos())) continue;
        missions.collidedWithMover(mover);
        removeSection(_sections.back());
    }
}

// Boosts.

void Flotilla::addModifier(Modifier type, double amount, double seconds) {
    if (type == Modifier::anti_slow && !_modifiers.isActive(type)) makePeace(true);
    _modifiers.add(type, amount, seconds);
}

void Flotilla::runDownModifiers(double seconds) {
    for (const Modifier type : _modifiers.runDown(seconds)) {
        quarlo::events().fire(PowerupEnded{type});
        if (type == Modifier::anti_slow) makePeace(false);
    }
}

void Flotilla::makePeace(bool isPeace) {
    _parade.getBookMissionController().setCollidable(!isPeace);
    _crowd.setHappy(isPeace);
}

double Flotilla::getSpeed() const { return _baseSpeed * _crowd.getSlowdown() * _modifiers.getSpeedFactor(); }

double Flotilla::getFunMultiplier() const {
    return _modifiers.getFunFactor() * tables().misc.flotillaFunMultiplier;
}

// What it has brought.

int Flotilla::getDistanceTraveled() const {
    return static_cast<int>(std::floor(static_cast<double>(_path.size()) * tables().parade.roadLength));
}

double Flotilla::getAverageSpeed() const {
    return _timeRan > 0 ? static_cast<double>(_path.size()) * tables().parade.roadLength / _timeRan : 0;
}

double Flotilla::getCoinsEarned() const { return wallet().getCoins() - _coinsAtStart; }
int Flotilla::getLevelsEarned() const { return playerLevel() - _levelAtStart; }

}  // namespace vandrel
