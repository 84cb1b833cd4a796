#include "vandrel/game/map/missions/ParadeMissionController.h"

#include "quarlo/log/Logger.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/missions/ParadeMission.h"
#include "vandrel/game/map/missions/ReachedBySection.h"
#include "vandrel/game/map/street/Protesters.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/currentPlayer.h"

#include <utility>

namespace vandrel {
namespace {

constinit const quarlo::Logger paradeMissionControllerLog(ParadeMissionController::kClassName);

constexpr int FIRST_MISSION = 1;

}  // namespace

ParadeMissionController::ParadeMissionController() { quarlo::events().addEventHandler(*this); }

pelk::Json& ParadeMissionController::entryOf(const std::string& city) const {
    pelk::Json& cities = getPlayer().getMissionData();
    if (!cities.is_object()) cities = pelk::Json::object();
    pelk::Json& entry = cities[city];
    if (pelk::readInt(entry, "mission_index").value_or(0) < FIRST_MISSION) {
        entry = {{"mission_index", FIRST_MISSION}, {"progress", pelk::Json::object()}};
    }
    return entry;
}

void ParadeMissionController::loadMissionFromUserID() {
    if (_current.mission || !hasTrigger(PermanentTriggers::CAN_HAVE_PARADE_MISSIONS)) return;
    _current.userId = getPlayer().getGuestId().value_or("self");
    const pelk::Json& entry = entryOf(_current.userId);
    const auto number = pelk::readInt(entry, "mission_index").value_or(FIRST_MISSION);
    const auto& missions = tables().paradeMissions;
    if (number > static_cast<int>(missions.size()))
        return paradeMissionControllerLog.debug("mission config has no more parade missions");
    const ParadeMissionRecord& record = missions[static_cast<std::size_t>(number - 1)];
    if (!matchesRequirements(record)) return;

    paradeMissionControllerLog.debug("Parade mission", number, "of", _current.userId);
    _current.mission = std::make_shared<ParadeMission>(number, record);
    _current.mission->prepare(entry.value("progress", pelk::Json::object()));
    quarlo::events().fire(GameEvents::NEW_MISSION);
}

bool ParadeMissionController::matchesRequirements(const ParadeMissionRecord& mission) {
    return mission.minLevel.value_or(0) <= playerLevel();
}

void ParadeMissionController::clearCurrentMission() {
    // Its progress must not count for the houses of the next city.
    if (_current.mission) _current.mission->forget();
    _current = {};
}

void ParadeMissionController::handleEvent(const quarlo::Event& event) {
    const auto mission = _current.mission;
    if (!mission) {
        // Its conditions may hold from this event on. Most events change none of them.
        if (event == UpdatedPermanentTrigger::name || event == GameEvents::PARADE_END ||
            event == GameEvents::SCREEN_FREED) {
            loadMissionFromUserID();
        }
        return;
    }
    if (const auto* reached = event.as<ReachedBySection>()) {
        if (!mission->reach(*reached->building, reached->steps)) return;
        saveParadeMissionStatus();
        quarlo::events().fire(BuildingMarkedByParade{reached->building});
    } else if (const auto* disbanded = event.as<ProtestersDisbanded>()) {
        mission->disband(disbanded->group->getCellPos());
        saveParadeMissionStatus();
    } else if (event == GameEvents::PARADE_END) {
        endRun();
    }
}

void ParadeMissionController::saveParadeMissionStatus() {
    if (!_current.mission) return;
    entryOf(_current.userId)["progress"] = _current.mission->getProgress();
    quarlo::events().fire(ParadeMissionProgress());
}

void ParadeMissionController::endRun() {
    if (_current.mission->isDone()) {
        finishMission();
    } else {
        _current.mission->resetBuildings();
    }
    saveParadeMissionStatus();
}

void ParadeMissionController::finishMission() {
    const auto finished = std::exchange(_current.mission, nullptr);
    const ParadeMission::Reward reward = finished->getReward();
    // The next one counts before anybody hears of this one, or a reward's own events could pay it twice.
    entryOf(_current.userId) = {{"mission_index", finished->getIndex() + 1},
                                {"progress", pelk::Json::object()}};
    quarlo::events().fire(ParadeMissionFinished{finished});
    if (reward.coins) wallet().addCoins(*reward.coins);
    if (reward.gems) wallet().addPremium(*reward.gems);
    loadMissionFromUserID();
}

}  // namespace vandrel
