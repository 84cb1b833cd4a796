#pragma once

#include "vandrel/game/clubs/ClubBillboards.h"
#include "vandrel/ui/hud/clubs/ClubStep.h"

#include <memory>

namespace vandrel {

/// Leads the player to a new club: name and description, billboard, friends to invite, and the placing of the
/// billboard. Who leaves a step open finds it again.
class ClubCreatePopup {
public:
    void show();
    void hide();
    [[nodiscard]] bool isShowing() const { return _step && _step->isShowing(); }
    /// The next time it begins with the first step.
    void reset();

private:
    void open();
    void askForName();
    void askForBillboard();
    void askForFriends();
    void placeBillboard();
    /// Puts a step in place of the one before.
    void enter(const std::shared_ptr<ClubStep>& step);

    std::shared_ptr<ClubStep> _step;
    NewClub _club;
};

}  // namespace vandrel
