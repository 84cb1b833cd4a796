#pragma once

#include "quarlo/achievements/AchievementTask.h"
#include "vandrel/tutorial/RunningStep.h"

#include <list>
#include <string>
#include <vector>

namespace vandrel {

/// A task that leads the player by the hand: its steps last as long as it does.
class TutorialTaskWrapper : public quarlo::AchievementTask {
public:
    struct EVENTS {
        /// Some tasks are done when they begin. This lets the next one follow.
        static constexpr const char* Done = "doneTutorialStep";
    };

    TutorialTaskWrapper(quarlo::TaskPointer task, std::vector<Step> steps);

    void onStart() override;
    void onFinish() override;
    void abort() override;
    [[nodiscard]] quarlo::QuestProgress getProgress() const override { return _task->getProgress(); }
    [[nodiscard]] bool isDone() const override;
    void handleEvent(const quarlo::Event& event) override;
    [[nodiscard]] quarlo::Json serialize() const override;
    void deserialize(const quarlo::Json& record) override;

private:
    /// What a step does may be just what its task waits for. The next one begins when all of it has happened.
    enum class Stage { waiting, beginning, running, over };
    /// The player has left its screen.
    [[nodiscard]] bool hasNothingLeft() const;

    quarlo::TaskPointer _task;
    std::vector<Step> _steps;
    std::list<RunningStep> _running;
    Stage _stage = Stage::waiting;
};

}  // namespace vandrel
