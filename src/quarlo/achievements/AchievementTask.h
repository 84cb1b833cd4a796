#pragma once

#include "pelk/base/Json.h"
#include "quarlo/events/Event.h"

#include <algorithm>
#include <memory>
#include <string>
#include <utility>

namespace quarlo {

using pelk::Json;

/// How far a quest is: three houses of five.
struct QuestProgress {
    double done = 0, total = 0;

    [[nodiscard]] static QuestProgress of(double count, double required) {
        return {std::min(count, required), required};
    }
    friend bool operator==(QuestProgress, QuestProgress) = default;
};

class AchievementLevel;

/// What the player has to do for a quest. It learns from the game's events what was done.
class AchievementTask {
public:
    virtual ~AchievementTask() = default;

    /// The setting `description`. What a quest shows is the text of its level.
    [[nodiscard]] const std::string& getDescription() const { return _description; }
    void setDescription(std::string description) { _description = std::move(description); }
    /// The level that it belongs to; nullptr for a part of another task.
    [[nodiscard]] const AchievementLevel* getLevel() const { return _level; }
    void setLevel(const AchievementLevel& level) { _level = &level; }

    /// The task's turn has come. Called again after each load, as long as it isn't finished.
    virtual void onStart() {}
    /// The task's turn is over. May come twice.
    virtual void onFinish() {}
    /// The city goes away in the middle of it.
    virtual void abort() {}
    virtual void onGameLoaded() {}

    [[nodiscard]] virtual QuestProgress getProgress() const { return {}; }
    [[nodiscard]] virtual bool isDone() const {
        const QuestProgress progress = getProgress();
        return progress.done >= progress.total;
    }

    /// Hears the game's events until the task is done.
    virtual void handleEvent(const Event& /*event*/) {}

    [[nodiscard]] virtual Json serialize() const { return Json::object(); }
    /// Takes the progress from a record. What that lacks, or has in another form, is as at the start.
    virtual void deserialize(const Json& /*record*/) {}

private:
    std::string _description;
    const AchievementLevel* _level = nullptr;
};
using TaskPointer = std::shared_ptr<AchievementTask>;

}  // namespace quarlo
