#pragma once

#include "quarlo/achievements/QuestKinds.h"

namespace vandrel {

/// Coins and gems.
class GenericAchievementReward : public quarlo::AchievementReward {
public:
    explicit GenericAchievementReward(quarlo::PartSettings& settings);

    void claim() override;
    [[nodiscard]] double getCoins() const { return _coins; }
    [[nodiscard]] double getGems() const { return _gems; }

private:
    double _coins, _gems;
};

}  // namespace vandrel
