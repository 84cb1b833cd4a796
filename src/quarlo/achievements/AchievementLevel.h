/*
 * Joins a task with an optional reward and the note whether that was claimed. Progress is not
 * stored here but asked of the task each time, so the state of a level follows from `isDone()` and
 * `_claimed` together. When an event completes the task, `AchievementLevelDone` carries the level
 * to whoever listens.
 */
#pragma once

#include "quarlo/achievements/QuestKinds.h"
#include "quarlo/base/Object.h"
#include "quarlo/events/Event.h"
#include "quarlo/localization/LocalizedString.h"

#include <memory>
#include <string>

namespace quarlo {

// Only declared, because Achievement.h includes this header.
class Achievement;

struct QuestLevelRecord {
    LocalizedString description{};
    /// No banner when it is done.
    bool noNotification = false;
    /// Settings of their kinds.
    Json task{}, reward{};
};

/// A task and what it pays.
class AchievementLevel : public Object, public std::enable_shared_from_this<AchievementLevel> {
public:
    static constexpr const char* LEVELUP_EVENT = "AchievementLevel";

    /// The quest owns it and lives longer.
    AchievementLevel(const Achievement& quest, const QuestLevelRecord& record, TaskPointer task,
                     RewardPointer reward);

    [[nodiscard]] const Achievement& getQuest() const { return _quest; }
    [[nodiscard]] const LocalizedString& getTitle() const;
    [[nodiscard]] const std::string& getIcon() const;
    [[nodiscard]] const LocalizedString& getDescription() const { return _description; }
    [[nodiscard]] bool shouldDisplayNotification() const { return !_noNotification; }
    [[nodiscard]] AchievementTask& getTask() const { return *_task; }
    /// nullptr when it pays nothing.
    [[nodiscard]] const RewardPointer& getReward() const { return _reward; }
    [[nodiscard]] QuestProgress getProgress() const { return _task->getProgress(); }

    [[nodiscard]] bool isDone() const { return _task->isDone(); }
    // An open task is neither claimable nor finished; a done one is exactly one of the two.
    [[nodiscard]] bool isClaimable() const { return isDone() && !_claimed; }
    [[nodiscard]] bool isFinished() const { return isDone() && _claimed; }

    void onStart() { _task->onStart(); }
    void onGameLoaded() { _task->onGameLoaded(); }
    void abort() { _task->abort(); }
    void claim();
    void handleEvent(const Event& event);

    // Texts and reward come from the quest table, so a record needs only progress and claim.
    [[nodiscard]] Json serialize() const { return {{"task", _task->serialize()}, {"claimed", _claimed}}; }
    void deserialize(const Json& record);

private:
    // A plain reference: a shared pointer back to the owner would form a cycle that keeps both
    // alive.
    const Achievement& _quest;
    LocalizedString _description;
    bool _noNotification;
    // Must not be null, as the constructor already uses it; `createAchievement` gives up the quest
    // when a task can't be made.
    TaskPointer _task;
    RewardPointer _reward;
    bool _claimed = false;
};

/// A level's task has just been done.
struct AchievementLevelDone {
    static constexpr const char* name = AchievementLevel::LEVELUP_EVENT;
    std::shared_ptr<AchievementLevel> level;
};

}  // namespace quarlo
