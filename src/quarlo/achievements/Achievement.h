#pragma once

#include "quarlo/achievements/AchievementLevel.h"
#include "quarlo/localization/LocalizedString.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace quarlo {

/// What a quest is made from.
struct QuestRecord {
    std::string id;
    /// The table that it stands in, for whoever edits that.
    std::string file{};
    LocalizedString title{};
    std::string icon{};
    /// Higher ones are given first.
    double priority = 0;
    /// The ids of its counterparts in the networks' lists of achievements, by network.
    std::map<std::string, std::string> externalIds{};
    bool automaticClaim = false;
    /// Settings of its kind; null for a quest that everybody gets.
    Json requirement{};
    std::vector<QuestLevelRecord> levels{};
};

/// A quest: one level after the other, each with a task and a reward.
class Achievement : public Object, public std::enable_shared_from_this<Achievement> {
public:
    static constexpr const char* kClassName = "quarlo.achievements.Achievement";

    [[nodiscard]] const std::string& getId() const { return _record.id; }
    [[nodiscard]] const LocalizedString& getTitle() const { return _record.title; }
    [[nodiscard]] const std::string& getIcon() const { return _record.icon; }
    [[nodiscard]] double getPriority() const { return _record.priority; }
    [[nodiscard]] const std::map<std::string, std::string>& getExternalIds() const {
        return _record.externalIds;
    }

    [[nodiscard]] const std::vector<std::shared_ptr<AchievementLevel>>& getLevels() const { return _levels; }
    /// The level that the player is at: the last one also when it was claimed.
    [[nodiscard]] AchievementLevel& getCurrentLevel() const { return *_levels[_currentLevel]; }
    [[nodiscard]] AchievementLevel& getLevel() const { return getCurrentLevel(); }
    [[nodiscard]] AchievementLevel& getLevel(std::size_t index) const { return *_levels.at(index); }
    /// How many levels are claimed or begun, of all.
    [[nodiscard]] QuestProgress getLevelProgress() const {
        return {static_cast<double>(_currentLevel + 1), static_cast<double>(_levels.size())};
    }
    // What the current level says and asks.
    [[nodiscard]] const LocalizedString& getDescription() const { return getCurrentLevel().getDescription(); }
    [[nodiscard]] QuestProgress getProgress() const { return getCurrentLevel().getProgress(); }
    [[nodiscard]] const RewardPointer& getReward() const { return getCurrentLevel().getReward(); }

    [[nodiscard]] bool meetsRequirements() const;
    [[nodiscard]] bool isClaimable() const;
    /// The last level was claimed.
    [[nodiscard]] bool isDone() const { return getLevel().isFinished(); }
    [[nodiscard]] bool isAutomaticClaim() const { return _record.automaticClaim || !getReward(); }

    /// Pays the reward of the level and goes on to the next. Harmless when there is nothing to claim.
    void claim();
    void abort() { getCurrentLevel().abort(); }
    void handleEvent(const Event& event);

    [[nodiscard]] Json serialize() const;
    void deserialize(const Json& record);

private:
    friend class AchievementService;
    explicit Achievement(const QuestRecord& record) : _record(record) {}

    QuestRecord _record;
    RequirementPointer _requirement;
    std::vector<std::shared_ptr<AchievementLevel>> _levels;
    std::size_t _currentLevel = 0;
};

}  // namespace quarlo
