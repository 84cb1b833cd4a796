#pragma once

#include "vandrel/game/clubs/Club.h"
#include "vandrel/ui/hud/clubs/BillboardPreviewController.h"
#include "vandrel/ui/hud/friends/StripScreen.h"

namespace vandrel {

class ClubStep;

/// Everything that the owner of a club can do with it.
class ClubManagementPopup : public StripScreen {
public:
    explicit ClubManagementPopup(const Club& club);

protected:
    [[nodiscard]] ChatWindowController::Beside takesBeside() const override {
        return ChatWindowController::Beside::everything;
    }

private:
    void invite();
    void editDescription();
    void editBillboard();
    void askToDestroy();
    /// Gives way to the step, and comes back when the player cancels it.
    void leaveTo(ClubStep& step);

    Club _club;
    BillboardPreviewController _preview;
};

}  // namespace vandrel
