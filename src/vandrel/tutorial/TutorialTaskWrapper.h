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
        /// Tasks are asked whether they are done only when something happens. This happens where one was
        /// done from the start.
        static constexpr const char* Done = "doneTutorialStep";
    };

    TutorialTaskWrapper(quarlo::TaskPointer task, std::vector<Step> steps);

    void onStart() override;
    void onFinish() override;
    void abort() override;
    /// Only what the player has to do several times is counted. How many pages of a lesson are left says
    /// nothing to anybody.
    [[nodiscard]] quarlo::QuestProgress getProgress() const override;
    [[nodiscard]] bool isDone() const override;
    void handleEvent(const quarlo::Event& event) override;
    [[nodiscard]] quarlo::Json serialize() const override;
    void deserialize(const quarlo::Json& record) override;

private:
    /// What a step does may be just what its task waits for. While it is `beginning` the task isn't done yet,
    /// so the next one starts only when all of this one has happened.
    enum class Stage { waiting, beginning, running, over };
    /// Whether the player has left the screen that the steps are about.
    [[nodiscard]] bool hasNothingLeft() const;

    quarlo::TaskPointer _task;
    std::vector<Step> _steps;
    std::list<RunningStep> _running;
    Stage _stage = Stage::waiting;
};

}  // namespace vandrel
