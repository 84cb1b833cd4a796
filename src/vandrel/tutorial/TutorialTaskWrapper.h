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
    /// Once the player has been told to get a newer game, lessons neither begin nor change anything, and all
    /// of them count as done.
    static inline bool DISABLE_FTUE = false;

    TutorialTaskWrapper(quarlo::TaskPointer task, std::vector<Step> steps);

    void onStart() override;
    void onFinish() override;
    void abort() override;
    /// Takes back what the steps hold and show.
    void resetTutorial();
    [[nodiscard]] quarlo::QuestProgress getProgress() const override { return _task->getProgress(); }
    [[nodiscard]] bool isDone() const override;
    void handleEvent(const quarlo::Event& event) override;
    [[nodiscard]] quarlo::Json serialize() const override;
    void deserialize(const quarlo::Json& record) override;

private:
    /// What a step does may be just what its task waits for. While it is `beginning` the task isn't done yet,
    /// so the next one starts only when all of this one has happened.
    enum class Stage { waiting, beginning, running, over };
    /// By the player, whatever an update demands.
    [[nodiscard]] bool wasDone() const;

    quarlo::TaskPointer _task;
    std::vector<Step> _steps;
    std::list<RunningStep> _running;
    Stage _stage = Stage::waiting;
};

}  // namespace vandrel
