#include "vandrel/game/map/missions/BookMissionController.h"

#include "pelk/base/contains.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/MapUnits.h"
#include "vandrel/game/map/inFront.h"
#include "vandrel/game/map/missions/ParadeMissionController.h"
#include "vandrel/game/map/missions/ParadeObject.h"
#include "vandrel/game/map/missions/ReachedBySection.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/Foundation.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

/// `priority` is added to that of the cell.
template <class Placed>
void place(Placed& object, quarlo::Cell cell, double priority) {
    object.setPos(cell);
    if (const auto ground = getMap().getCellPriority(cell)) object.setPriority(*ground + priority);
}

template <class Objects>
auto findOn(const Objects& objects, quarlo::Cell cell) {
    return std::find_if(objects.begin(), objects.end(),
                        [cell](const auto& object) { return object->getPos() == cell; });
}

template <class Objects>
void destroyAll(Objects& objects) {
    for (const auto& object : objects) object->destroy();
    objects.clear();
}

/// The city's parade mission, if there is one. It steps back while a mission of the book is played.
template <class Act>
void withParadeMission(Act act) {
    if (const auto mission = getParadeMissionController().getCurrentMission().mission) act(*mission);
}

}  // namespace

MissingFloats missingFloats(const BookMission& mission, const std::vector<std::string>& lineUp) {
    MissingFloats missing;
    const int count = static_cast<int>(lineUp.size());
    if (count < mission.numMinSections) missing.atLeast = mission.numMinSections;
    if (count > mission.numMaxSections) missing.atMost = mission.numMaxSections;
    for (const auto& [floatId, wanted] : mission.requiredSections) {
        const std::vector<std::string> family = floatFamily(tables().floats, floatId);
        const auto there =
            std::ranges::count_if(lineUp, [&](const std::string& id) { return pelk::contains(family, id); });
        if (there < wanted) missing.missing[floatId] = wanted - static_cast<int>(there);
    }
    return missing;
}

std::vector<std::shared_ptr<Structure>> missingBuildings(const BookMission& mission) {
    std::vector<quarlo::Cell> cells = mission.requiredBuildingPositions;
    for (const quarlo::Cell cell : mission.markedBuildings) {
        if (!pelk::contains(cells, cell)) cells.push_back(cell);
    }
    std::vector<std::shared_ptr<Structure>> missing;
    for (const quarlo::Cell cell : cells) {
        // Out of view its construction may have ended long ago.
        if (const auto standing = getMap().getObjectOnCell(cell)) city().catchUp(*standing);
        const auto structure = std::dynamic_pointer_cast<Structure>(getMap().getObjectOnCell(cell));
        if (structure && (structure->isGrayBuilding() || std::dynamic_pointer_cast<Foundation>(structure))) {
            missing.push_back(structure);
        }
    }
    return missing;
}

bool checkMeetsCityRequirements(const BookMission& mission) { return missingBuildings(mission).empty(); }

std::vector<std::shared_ptr<Structure>> unfinishedBuildings(const BookMission& mission) {
    std::vector<std::shared_ptr<Structure>> unfinished = missingBuildings(mission);
    for (const quarlo::Cell cell : mission.markedBuildings) {
        const auto structure = std::dynamic_pointer_cast<Structure>(getMap().getObjectOnCell(cell));
        if (structure && structure->isConstructing() && !std::ranges::count(unfinished, structure))
            unfinished.push_back(structure);
    }
    return unfinished;
}

BookMissionController::BookMissionController() {
    quarlo::events().addEventHandler(*this, {ReachedBySection::name});
}

void BookMissionController::setupForStartDesigner(BookMission mission) {
    clearForStartDesigner();
    _mission = std::move(mission);
    layOut();
    quarlo::events().fire(BookMissionProgress());
}

void BookMissionController::layOut() {
    for (const quarlo::Cell cell : _mission->stars) {
        place(*_stars.emplace_back(std::make_shared<Star>()), cell, 10);
    }
    _remainingStars = _mission->stars;
    addBlocks(_mission->roadblocks);
    for (const quarlo::Cell cell : _mission->movers) {
        _movers.emplace_back(std::make_shared<MovingProtesters>(getMap()))->spawn(cell);
    }
    for (const BookMission::Letter& letter : _mission->wordLetters) {
        place(*_letters.emplace_back(std::make_shared<Letter>(letter.letter)), letter.cell, 100);
    }
    for (const BookMission::ColorKey& key : _mission->colorKeys) {
        place(*_colorKeys.emplace_back(std::make_shared<ColorKey>(key.color)), key.cell, 10);
    }
    addBlocks(_mission->colorBlocks);
    markBuildings();
}

void BookMissionController::addBlocks(const std::vector<BookMission::Block>& blocks) {
    for (const BookMission::Block& block : blocks) {
        const auto object =
            _blocks.emplace_back(std::make_shared<ParadeRoadblock>(block.rotation, block.color));
        place(*object, block.cell, 100);
        quarlo::forEachCell(block.cell, object->getSize(), [&](quarlo::Cell cell) {
            if (const auto index = getMap().getGeometry().getObjectMapIndexFromCell(cell))
                _blockOn[*index] = object.get();
        });
    }
}

void BookMissionController::markBuildings() {
    if (_mission->markedBuildings.empty()) return;
    withParadeMission([](const ParadeMission& mission) { mission.setVisibleAllBubbles(false); });
    for (const quarlo::Cell cell : _mission->markedBuildings) {
        const auto building = std::dynamic_pointer_cast<Structure>(getMap().getObjectOnCell(cell));
        if (!building) continue;
        const auto marker = std::make_shared<ParadeStructureMarker>(static_cast<int>(_visits.size()) + 1);
        marker->setPosOnStructure(*building);
        marker->setPriority(building->getPriority() + InFront::storyNumber);
        _visits.push_back({building->getCellPos(), marker});
    }
    if (!_visits.empty()) _visits.front().marker->setNextTarget();
}

void BookMissionController::clearForStartDesigner() {
    if (!_visits.empty()) {
        withParadeMission([](const ParadeMission& mission) { mission.setVisibleAllBubbles(true); });
    }
    for (const Visit& visit : _visits) visit.marker->destroy();
    _visits.clear();
    _visited = 0;
    _blockOn.clear();
    destroyAll(_stars);
    destroyAll(_letters);
    destroyAll(_colorKeys);
    destroyAll(_blocks);
    for (const auto& mover : _movers) mapUnits().removeUnit(*mover);
    destroyAll(_movers);
    _captured = 0;
    _lastLetter.reset();
    if (std::exchange(_mission, std::nullopt)) quarlo::events().fire(BookMissionProgress());
}

void BookMissionController::onParadeStart() {
    _lostFloats = 0;
    for (const auto& mover : _movers) mapUnits().addUnit(mover);
    if (_mission) withParadeMission([](ParadeMission& mission) { mission.unmarkBuildings(); });
}

void BookMissionController::onParadeFinished() {
    if (_mission) withParadeMission([](ParadeMission& mission) { mission.markBuildings(); });
    clearForStartDesigner();
}

void BookMissionController::pause() {
    for (const auto& mover : _movers) {
        mover->stopMovement();
        mapUnits().removeUnit(*mover);
    }
}

void BookMissionController::resume() {
    for (const auto& mover : _movers) {
        mover->resumeMovement();
        mapUnits().addUnit(mover);
    }
}

void BookMissionController::checkForPickups(quarlo::Cell cell) {
    if (!_mission) return;
    const auto star = findOn(_stars, cell);
    const auto letter = findOn(_letters, cell);
    const auto key = std::find_if(_colorKeys.begin(), _colorKeys.end(), [cell](const auto& other) {
        return !other->isCollected() && other->getPos() == cell;
    });
    if (star != _stars.end()) (*star)->collect();
    if (key != _colorKeys.end()) (*key)->collect();
    if (letter == _letters.end()) {
        if (star == _stars.end() && key == _colorKeys.end()) _lastLetter.reset();
    } else if (_lastLetter.lock() != *letter) {
        (*letter)->collect();
        _lastLetter = *letter;
    }
}

void BookMissionController::onStarCollected(const Star& star) {
    const auto there = std::ranges::find(_remainingStars, star.getPos());
    if (there != _remainingStars.end()) _remainingStars.erase(there);
    quarlo::events().fire(BookMissionProgress());
}

void BookMissionController::onLetterCollected(const Letter& letter) {
    const std::string& word = _mission->wordToCapture;
    if (_captured >= static_cast<int>(word.size())) return;
    const bool isNext = letter.getChar() == word.substr(static_cast<std::size_t>(_captured), 1);
    _captured = isNext ? _captured + 1 : std::max(_captured - 1, 0);
    quarlo::events().fire(BookMissionProgress());
}

void BookMissionController::onColorKeyCollected(const ColorKey& key) {
    const int color = key.getColorId();
    for (const auto& other : _colorKeys) {
        if (other->getColorId() == color) other->colorCollected();
    }
    for (const auto& block : _blocks) {
        if (block->getColorId() != color) continue;
        block->open();
        std::erase_if(_blockOn, [&](const auto& entry) { return entry.second == block.get(); });
    }
}

void BookMissionController::handleEvent(const quarlo::Event& event) {
    if (_visited >= _visits.size()) return;
    const Visit& next = _visits[_visited];
    const auto* reached = event.as<ReachedBySection>();
    if (!reached || reached->building->getCellPos() != next.building) return;
    next.marker->onReached();
    if (++_visited < _visits.size()) _visits[_visited].marker->setNextTarget();
    quarlo::events().fire(BookMissionProgress());
}

ParadeRoadblock* BookMissionController::getParadeObjectOnCell(quarlo::Cell cell) const {
    if (_blockOn.empty()) return nullptr;
    const auto index = getMap().getGeometry().getObjectMapIndexFromCell(cell);
    const auto block = index ? _blockOn.find(*index) : _blockOn.end();
    return block == _blockOn.end() ? nullptr : block->second;
}

bool BookMissionController::checkMissionComplete() const {
    const auto missing = getMissing();
    return missing && missing->count == 0;
}

std::optional<BookMissionController::Word> BookMissionController::getWord() const {
    if (!_mission || _mission->wordToCapture.empty()) return std::nullopt;
    return Word{_mission->wordToCapture, _captured};
}

std::optional<BookMissionController::Count> BookMissionController::getStars() const {
    if (_stars.empty()) return std::nullopt;
    return Count{static_cast<int>(_stars.size() - _remainingStars.size()), static_cast<int>(_stars.size())};
}

std::optional<BookMissionController::Count> BookMissionController::getVisits() const {
    if (!_mission || _mission->markedBuildings.empty()) return std::nullopt;
    // Where no building stands, the mission can't be won.
    return Count{static_cast<int>(_visited), static_cast<int>(_mission->markedBuildings.size())};
}

std::optional<BookMissionController::Missing> BookMissionController::getMissing() const {
    using enum Missing::What;
    if (const auto word = getWord())
        return Missing{letters, static_cast<int>(word->text.size()) - word->captured};
    if (const auto count = getStars()) return Missing{stars, count->all - count->done};
    if (const auto count = getVisits()) return Missing{visits, count->all - count->done};
    return std::nullopt;
}

void BookMissionController::collidedWithMover(const std::shared_ptr<MovingProtesters>& mover) {
    const auto gone = mover;  // the caller may hand over our own list's element
    std::erase(_movers, gone);
    gone->collide();
    ++_lostFloats;
}

void BookMissionController::setCollidable(bool collidable) {
    for (const auto& mover : _movers) mover->setCollidable(collidable);
}

}  // namespace vandrel
