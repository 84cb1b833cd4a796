#pragma once

#include <string>

namespace vandrel {

/// A small card about a parade mission: what it asks for, or what it has brought.
struct AchievementRewardPopup {
    static constexpr const char* kClassName = "vandrel.ui.popups.AchievementRewardPopup";
    struct EVENTS {
        static constexpr const char* ClosedAchievementRewardPopup = "closed_achievement_reward_popup";
    };

    enum class About { reward, description };
    struct Card {
        double coins = 0, gems = 0;
        About about = About::reward;
        std::string mission{};  ///< its number, for its picture
    };
    /// It only tells: the reward is paid by whoever opens it.
    static void open(const Card& card);
};

}  // namespace vandrel
