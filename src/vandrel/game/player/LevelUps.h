#pragma once

#include "vandrel/game/base/Screens.h"

#include <optional>

namespace vandrel {

/// The player's level, and the popups that tell of won missions: each waits until the parade's result is
/// closed.
class LevelUps {
public:
    struct EVENTS {
        static constexpr const char* ClosedLevelupPopup = "closedLevelupPopup";
    };

    static constexpr int FINAL_LEVEL = 40;  ///< where everything is unlocked
    [[nodiscard]] int getLevel() const;
    /// The newest chapter's mission is won. The reward comes with the popup.
    void advanceLevel();
    /// An old chapter's mission is won again.
    void queueParadeFinishedPopup(double score, int chapter);
    /// Whether the player has still to be told of a won mission.
    [[nodiscard]] bool hasNews() const { return _next.isQueued || _next.isPending; }
    /// Shows what is queued, or tells that nothing covers the city: "screenFreed".
    void dequeueLevelupPopup();

    /// What is saved of it, as members of the player's record.
    template <class Self, class Visit>
    static void eachMember(Self& levelUps, const Visit& visit) {
        visit("level", levelUps._level);
        visit("rewardedLevel", levelUps._rewardedLevel);
    }
    enum class Rewards { known, unknown };
    /// After a load, whose record may come from anywhere. Older ones don't tell which rewards were paid: all
    /// count as paid.
    void repair(Rewards rewards);

private:
    void showLevelUp();
    void payReward(int level);

    int _level = 1;
    int _rewardedLevel = 1;  ///< the last one whose coins were paid
    // Not saved.
    struct {
        bool isQueued = false;
        bool isPending = false;                   ///< shows in a moment
        std::optional<MissionWonAgain> wonAgain;  ///< when absent it is a new level
    } _next;
};

/// The current player's.
[[nodiscard]] LevelUps& levelUps();

}  // namespace vandrel
