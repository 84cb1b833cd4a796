#pragma once

#include "vandrel/game/map/structures/Structure.h"

#include <memory>

namespace vandrel {

/// Finds somebody for a residence in which nobody lives: a friend, or a stranger who is asked whether they
/// think alike.
class ResidentSelector {
public:
    static constexpr const char* kClassName = "vandrel.ui.hud.residents.ResidentSelector";
    struct EVENTS {
        static constexpr const char* FriendInviteSelection = "friendInviteSelection";
        static constexpr const char* QuizFinished = "quiz_finished";
    };

    enum class Force { no, yes };
    /// `Force::yes` offers strangers even before the tutorial has come to them.
    static void selectResident(const std::shared_ptr<Structure>& structure, Force force = Force::no);
};

}  // namespace vandrel
