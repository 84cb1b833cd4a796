#include "vandrel/game/map/parade/Parade.h"

#include "pelk/time/Timer.h"
#include "quarlo/device/System.h"
#include "quarlo/events/Events.h"
#include "quarlo/log/Logger.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/inThisCity.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/parade/Flotilla.h"
#include "vandrel/game/map/parade/PeepSection.h"
#include "vandrel/game/map/parade/paradeReports.h"
#include "vandrel/game/map/peeps/CarController.h"
#include "vandrel/game/map/street/KeyController.h"
#include "vandrel/game/map/street/Protesters.h"
#include "vandrel/game/map/street/ProtestersController.h"
#include "vandrel/game/map/street/Roadworks.h"
#include "vandrel/game/map/street/RoadworksController.h"
#include "vandrel/game/player/Book.h"
#include "vandrel/game/player/LevelUps.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/Scores.h"
#include "vandrel/game/player/SectionInventory.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/floatTrade.h"
#include "vandrel/game/player/people/FriendMarks.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace vandrel {
namespace {

constinit const quarlo::Logger paradeLog(Parade::kClassName);

constexpr double secondsUntilSave = 1;

/// Those that ride along; empty slots of the line-up are left out.
std::vector<SectionInventory::Item> lineUp() {
    std::vector<SectionInventory::Item> items = getPlayer().getSectionInventory().getFlotillaOrder();
    std::erase(items, nullptr);
    return items;
}

}  // namespace

Parade::Parade() : _visibility(getMapController().getMap()) {}

std::optional<Parade::Refusal> Parade::whyNotPlace() const {
    if (_running) return Refusal::running;
    const bool isGuesting = getPlayer().isGuesting();
    if (isGuesting && !friendMarks().canLaunchGuestParade(*getPlayer().getGuestId()).allowed)
        return Refusal::friendNeedsRest;
    const bool needsStamina = !isGuesting && hasTrigger(PermanentTriggers::CAN_USE_ENERGY);
    if (needsStamina && getPlayer().getStamina() <= 0) return Refusal::noStamina;
    return lineUp().empty() ? std::optional(Refusal::noFloats) : std::nullopt;
}

void Parade::place(std::optional<BookMission> mission, std::optional<int> chapter) {
    abandon();
    getMapController().setShowsParade(true);
    _chapter = chapter;
    if (mission) _bookMissions.setupForStartDesigner(std::move(*mission));
    letMayorLead();
    _flotilla = std::make_shared<Flotilla>(getMapController().getMap(), *this);
    for (const auto& item : lineUp()) {
        const FloatRecord* record = tables().floats.find(item->getId());
        if (!record) continue;
        std::shared_ptr<Section> section;
        if (record->special == SpecialFloat::mayor) {
            section = std::make_shared<PeepSection>(*_flotilla, *record);
        } else {
            section = std::make_shared<Section>(*_flotilla, *record);
        }
        _flotilla->addSection(std::move(section));
    }
    // The streets belong to the parade now.
    getCarController().setSpawningEnabled(false);
    getCarController().removeAllCars();
    quarlo::events().fire(ParadePlaced());
}

void Parade::start(quarlo::Cell from, int direction) {
    if (!_flotilla || _running) return;
    _running = true;
    if (const auto& friendId = getPlayer().getGuestId()) {
        friendMarks().setGuestParadeTime(*friendId);
    } else if (hasTrigger(PermanentTriggers::CAN_USE_ENERGY) && getPlayer().getStamina() > 0) {
        getPlayer().useStamina();
    }
    for (const auto& item : lineUp()) getPlayer().getSectionInventory().use(item);
    getPlayer().setLastParadeLaunch(from, direction);
    _flotilla->setStart(from, direction);

    if (hasTrigger(PermanentTriggers::CAN_CREATE_ROADBLOCKS) &&
        !_bookMissions.areDynamicRoadblocksDisabled()) {
        _roadblocks.createRoadblocks();
    }
    for (const auto& works : getRoadworksController().getRoadworks()) {
        _visibility.revealObjectAt(works->getCellPos(), works);
    }
    for (const auto& group : getProtestersController().getProtesters()) {
        _visibility.revealObjectAt(group->getCellPos(), group);
    }
    for (const auto& key : getKeyController().getKeys()) _visibility.revealObjectAt(key->getCellPos(), key);

    quarlo::system().setAllowMemoryCleanup(false);
    _flotilla->setOnDoneCallback([this] { finish(); });
    _flotilla->start();
    _bookMissions.onParadeStart();
    if (hasTrigger(PermanentTriggers::CAN_SPAWN_KEYS)) _powerups.start();
    reportParadeStart(_chapter);
}

void Parade::update(double seconds) {
    if (const auto ended = std::exchange(_ended, nullptr)) ended->leaveMap();
    if (!_running) return;
    const auto run = _flotilla;  // it may end within
    run->update(seconds);
}

void Parade::finish() {
    const auto run = _flotilla;
    const auto result = std::make_shared<ParadeResult>();
    result->flotilla = run;
    if (_bookMissions.isDoingMission()) {
        // Won is won, whatever has ended the run.
        const bool won = _bookMissions.checkMissionComplete();
        const double timeLeft = std::max(run->getTime(), 0.0);
        result->mission = {.chapter = _chapter,
                           .won = won,
                           .score = won ? getParadeScore(timeLeft) : 0,
                           .lostFloats = _bookMissions.getLostFlotillas(),
                           .missing = _bookMissions.getMissing()};
        paradeLog.info(won ? "won game, time left:" : "lost game, time left:", run->getTime());
    }
    clearStreets();
    _running = false;
    _ended = std::exchange(_flotilla, nullptr);
    quarlo::system().setAllowMemoryCleanup(true);

    quarlo::events().fire(ParadeFinished{*result});
    if (result->mission && result->mission->won && !result->mission->chapter)
        paradeLog.error("Won a chapter, but book chapter index is NIL");
    if (result->mission && result->mission->won && result->mission->chapter) {
        playerScores().report(*result->mission->chapter, result->mission->score);
        getBook().onMissionComplete(*result->mission->chapter, {.timeLeft = run->getTime(),
                                                                .timeRan = run->getTimeRan(),
                                                                .lostFloats = result->mission->lostFloats,
                                                                .score = result->mission->score});
    }
    getKeyController().refillKeys();  // a won story may have brought a level, and with it more of them
    quarlo::events().fire(TraveledDistance{static_cast<double>(run->getDistanceTraveled())});
    reportParadeEnd(*result);
    screens().showParadeResult(*result, [] { levelUps().dequeueLevelupPopup(); });
    // What follows the parade has come by then, and the picture of the result stands.
    pelk::performAfterDelay(secondsUntilSave, inThisCity([] { quarlo::events().fire(WorthSaving()); }));
}

int Parade::getParadeScore(double timeLeft) { return static_cast<int>(std::floor(timeLeft * 100 + 0.5)); }

void Parade::putBack() {
    if (!_flotilla || _running) return;
    _bookMissions.clearForStartDesigner();
    getCarController().setSpawningEnabled(true);
}

void Parade::abandon() {
    if (!_flotilla) return;
    clearStreets();
    _running = false;
    _flotilla->abandon();
    _ended = std::exchange(_flotilla, nullptr);
    quarlo::system().setAllowMemoryCleanup(true);
    quarlo::events().fire(ParadeLeft());
}

void Parade::clearStreets() {
    getMapController().setShowsParade(false);
    getCarController().setSpawningEnabled(true);
    _powerups.stop();
    _visibility.clearAll();
    _roadblocks.clearRoadblocks();
    _bookMissions.onParadeFinished();
}

}  // namespace vandrel
