#pragma once

#include "quarlo/achievements/AchievementTask.h"

#include <vector>

namespace quarlo {

class PartSettings;

/// Several tasks at once. All hear everything, and only the group as a whole is started.
class GroupAchievementTask : public AchievementTask {
public:
    static constexpr const char* ID = "group";
    explicit GroupAchievementTask(PartSettings& settings);

    [[nodiscard]] QuestProgress getProgress() const override;
    [[nodiscard]] bool isDone() const override;
    void handleEvent(const Event& event) override;
    [[nodiscard]] Json serialize() const override;
    void deserialize(const Json& record) override;

private:
    std::vector<TaskPointer> _tasks;
};

/// One task after the other: only the current one hears what happens.
class SequenceAchievementTask : public AchievementTask {
public:
    static constexpr const char* ID = "sequence";
    explicit SequenceAchievementTask(PartSettings& settings);

    void onStart() override;
    void onFinish() override;
    void abort() override;
    [[nodiscard]] QuestProgress getProgress() const override;
    [[nodiscard]] bool isDone() const override;
    void handleEvent(const Event& event) override;
    [[nodiscard]] Json serialize() const override;
    void deserialize(const Json& record) override;

private:
    void startCurrent();
    void advance();
    [[nodiscard]] bool hasCurrentTask() const { return _currentTask < _tasks.size(); }

    std::vector<TaskPointer> _tasks;
    std::size_t _currentTask = 0;
};

}  // namespace quarlo
