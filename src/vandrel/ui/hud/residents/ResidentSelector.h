#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/game/map/structures/Structure.h"

#include <memory>

namespace vandrel {

/// Finds somebody for a residence in which nobody lives: a friend, or a stranger who is asked whether they
/// think alike. It offers that by itself when a residence opens or has new colours.
class ResidentSelector : public quarlo::EventHandler {
public:
    static constexpr const char* kClassName = "vandrel.ui.hud.residents.ResidentSelector";
    struct EVENTS {
        static constexpr const char* FriendInviteSelection = "friendInviteSelection";
        static constexpr const char* QuizFinished = "quiz_finished";
    };

    ResidentSelector();

    enum class Force { no, yes };
    /// `Force::yes` offers strangers even before the tutorial has come to them.
    static void selectResident(const std::shared_ptr<Structure>& structure, Force force = Force::no);

    void handleEvent(const quarlo::Event& event) override;
};

}  // namespace vandrel
