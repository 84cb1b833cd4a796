#pragma once

#include "vandrel/achievements/tasks/CountingTask.h"

#include <map>
#include <memory>

namespace vandrel {

class Building;

/// What begins the count anew where the settings ask for a single parade.
[[nodiscard]] std::vector<std::string> resetAtParadeStart(const quarlo::Json& settings);

/// Buildings that one parade has brought from little fun to much.
class AccumulateFunAchievementTask : public CountingTask {
public:
    explicit AccumulateFunAchievementTask(const quarlo::Json& settings);

    void handleEvent(const quarlo::Event& event) override;

private:
    double worthOf(const quarlo::Event& event) override;

    enum class State { tooFullBefore, watched, counted };

    double _atMostBefore, _atLeastAfter;  // shares of the building's room for fun
    bool _fromParade;
    /// The buildings that this parade has reached.
    std::map<std::weak_ptr<Building>, State, std::owner_less<>> _buildings;
};

}  // namespace vandrel
