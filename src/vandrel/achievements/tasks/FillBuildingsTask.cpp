#include "vandrel/achievements/tasks/FillBuildingsTask.h"

#include "quarlo/achievements/QuestKinds.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/map/parade/Flotilla.h"
#include "vandrel/game/map/parade/Section.h"
#include "vandrel/game/map/structures/Building.h"

namespace vandrel {

FillBuildingsTask::FillBuildingsTask(const quarlo::Json& settings)
    : CountingTask({.event = Building::EVENTS::ReceivedFun,
                    .required = pelk::readNumber(settings, "count").value_or(1)}),
      _fromParade(pelk::readBool(settings, "parade_induced").value_or(false)) {
    const quarlo::Json& target = settings.at("building_fun_percentage_target");
    _atMostBefore = quarlo::requiredNumber(target, "min");
    _atLeastAfter = quarlo::requiredNumber(target, "max");
}

void FillBuildingsTask::handleEvent(const std::string& event, const quarlo::EventValues& values) {
    if (event == Flotilla::EVENTS::ParadeStart) _buildings.clear();
    CountingTask::handleEvent(event, values);
}

double FillBuildingsTask::worthOf(const quarlo::EventValues& values) {
    const auto building = values[0].object<Building>();
    if (!building || (_fromParade && !values[2].object<Section>())) return 0;

    const double share = building->getFunPercentage();
    const auto [entry, isNew] = _buildings.try_emplace(values[0].object(), State::watched);
    State& state = entry->second;
    if (isNew && share > _atMostBefore) state = State::tooFullBefore;
    if (state != State::watched || (share < _atLeastAfter && !building->isFunFull())) return 0;
    state = State::counted;
    return 1;
}

}  // namespace vandrel
