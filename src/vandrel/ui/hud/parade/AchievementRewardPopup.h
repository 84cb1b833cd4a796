#pragma once

#include "vandrel/ui/base/Screen.h"

#include <string>

namespace vandrel {

/// What the player is told of a parade mission.
struct MissionCard {
    enum class TextType { reward, description };

    double coins = 0, gems = 0;
    TextType about = TextType::reward;
    std::string mission{};  ///< its number, for its picture
};

/// A small card about a parade mission: what it asks for, or what it has brought. It only tells: the reward
/// is paid by whoever opens it.
class AchievementRewardPopup : public Screen {
public:
    struct EVENTS {
        static constexpr const char* ClosedAchievementRewardPopup = "closed_achievement_reward_popup";
    };

    explicit AchievementRewardPopup(const MissionCard& card);
    void hide() override;
};

}  // namespace vandrel
