#pragma once

#include "quarlo/ui/elements/Rig.h"
#include "vandrel/ui/hud/clubs/ClubStep.h"

#include <set>
#include <string>
#include <vector>

namespace vandrel {

/// Lets the player tick the friends to invite to a club. Its members are left out.
class ClubFriendsPopup : public ClubStep {
public:
    /// Without an id: for a club that is still to be founded.
    explicit ClubFriendsPopup(const std::string& clubId = {});

    [[nodiscard]] std::vector<std::string> getSelectedFriends() const;

private:
    class Rows;
    void tickAll();
    void refreshAll();

    std::shared_ptr<Rows> _rows;
};

}  // namespace vandrel
