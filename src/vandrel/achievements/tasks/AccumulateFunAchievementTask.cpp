#include "vandrel/achievements/tasks/AccumulateFunAchievementTask.h"

#include "quarlo/achievements/QuestKinds.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/map/parade/Flotilla.h"
#include "vandrel/game/map/parade/Section.h"
#include "vandrel/game/map/structures/Building.h"

namespace vandrel {

std::vector<std::string> resetAtParadeStart(const quarlo::Json& settings) {
    if (!pelk::readBool(settings, "reset_on_parade_start").value_or(false)) return {};
    return {GameEvents::PARADE_START};
}

AccumulateFunAchievementTask::AccumulateFunAchievementTask(const quarlo::Json& settings)
    : CountingTask({.event = ReceivedFun::name,
                    .required = pelk::readNumber(settings, "count").value_or(1),
                    .resetBy = resetAtParadeStart(settings)}),
      _fromParade(pelk::readBool(settings, "parade_induced").value_or(false)) {
    const quarlo::Json& target = settings.at("building_fun_percentage_target");
    _atMostBefore = quarlo::requiredNumber(target, "min");
    _atLeastAfter = quarlo::requiredNumber(target, "max");
}

void AccumulateFunAchievementTask::handleEvent(const quarlo::Event& event) {
    if (event == GameEvents::PARADE_START) _buildings.clear();
    CountingTask::handleEvent(event);
}

double AccumulateFunAchievementTask::worthOf(const quarlo::Event& event) {
    const auto* fun = event.as<ReceivedFun>();
    if (!fun || (_fromParade && !std::dynamic_pointer_cast<Section>(fun->source))) return 0;

    const Building& building = *fun->building;
    const double share = building.getFunPercentage();
    const auto [entry, isNew] = _buildings.try_emplace(fun->building, State::watched);
    State& state = entry->second;
    if (isNew && share > _atMostBefore) state = State::tooFullBefore;
    if (state != State::watched || (share < _atLeastAfter && !building.isFunFull())) return 0;
    state = State::counted;
    return 1;
}

}  // namespace vandrel
