#pragma once

#include "quarlo/achievements/PartSettings.h"
#include "vandrel/achievements/tasks/CountingTask.h"

#include <map>
#include <memory>

namespace vandrel {

class Building;

/// What begins the count anew where the settings ask for a single parade.
[[nodiscard]] std::vector<std::string> resetAtParadeStart(quarlo::PartSettings& settings);

/// Buildings that one parade has brought from little fun to much.
class AccumulateFunAchievementTask : public CountingTask {
public:
    explicit AccumulateFunAchievementTask(quarlo::PartSettings& settings);

    void handleEvent(const quarlo::Event& event) override;

private:
    double worthOf(const quarlo::Event& event) override;

    enum class State { tooFullBefore, watched, counted };

    double _atMostBefore = 0, _atLeastAfter = 1;  // shares of the building's room for fun
    bool _fromParade;
    /// The buildings that this parade has reached.
    std::map<std::weak_ptr<Building>, State, std::owner_less<>> _buildings;
};

}  // namespace vandrel
