#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/game/clubs/Club.h"
#include "vandrel/ui/hud/clubs/BillboardPreview.h"
#include "vandrel/ui/hud/friends/StripScreen.h"

#include <memory>

namespace vandrel {

class ClubStep;

/// Everything that the owner of a club can do with it.
class ClubManagementPopup : public StripScreen, public quarlo::EventHandler {
public:
    explicit ClubManagementPopup(const Club& club);

    /// There is news of a club.
    void handleEvent(const quarlo::Event& event) override;

protected:
    [[nodiscard]] bool ignoresTapsBeside() const override { return true; }

private:
    void invite();
    void editDescription();
    void editBillboard();
    void askToDestroy();
    /// Gives way to the step, and comes back when the player cancels it.
    void leaveTo(ClubStep& step);

    Club _club;
    BillboardPreview _preview;
};

}  // namespace vandrel
