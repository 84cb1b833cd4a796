#include "vandrel/achievements/tasks/AccumulateFunAchievementTask.h"

#include "vandrel/achievements/tasks/taskSettings.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/map/parade/Section.h"
#include "vandrel/game/map/structures/Building.h"

namespace vandrel {

std::vector<std::string> resetAtParadeStart(quarlo::PartSettings& settings) {
    if (!settings.flag("reset_on_parade_start")) return {};
    return {GameEvents::PARADE_START};
}

AccumulateFunAchievementTask::AccumulateFunAchievementTask(quarlo::PartSettings& settings)
    : CountingTask({.event = ReceivedFun::name,
                    .required = settings.number("count").value_or(1),
                    .resetBy = resetAtParadeStart(settings)}),
      _fromParade(settings.flag("parade_induced")) {
    using Shares = std::map<std::string, double>;
    const auto target = readSetting<Shares>(settings, "building_fun_percentage_target").value_or(Shares());
    if (target.size() == 2 && target.contains("min") && target.contains("max")) {
        _atMostBefore = target.at("min");
        _atLeastAfter = target.at("max");
    } else {
        settings.refuse("building_fun_percentage_target", "needs \"min\" and \"max\"");
    }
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
