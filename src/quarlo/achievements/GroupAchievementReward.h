#pragma once

#include "quarlo/achievements/QuestKinds.h"

#include <utility>
#include <vector>

namespace quarlo {

/// Pays what its members pay, one after the other.
class GroupAchievementReward : public AchievementReward {
public:
    explicit GroupAchievementReward(std::vector<RewardPointer> rewards) : _rewards(std::move(rewards)) {}
    /// Made from the settings `rewards`.
    explicit GroupAchievementReward(PartSettings& settings);

    [[nodiscard]] const std::vector<RewardPointer>& getRewards() const { return _rewards; }
    void claim() override {
        for (const RewardPointer& reward : _rewards) reward->claim();
    }

private:
    std::vector<RewardPointer> _rewards;
};

}  // namespace quarlo
