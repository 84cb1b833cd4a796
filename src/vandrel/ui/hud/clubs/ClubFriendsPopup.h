#pragma once

#include "quarlo/ui/elements/Rig.h"
#include "vandrel/ui/hud/clubs/ClubStep.h"

#include <set>
#include <string>
#include <vector>

namespace vandrel {

/// Ticks the friends who are to join a club. Those who are in it already don't stand there.
class ClubFriendsPopup : public ClubStep {
public:
    /// Without a club for one that is still to be founded.
    explicit ClubFriendsPopup(const std::string& clubId = {});

    [[nodiscard]] std::vector<std::string> getSelectedFriends() const;

private:
    class Rows;
    void tickAll();
    void refreshAll();

    std::shared_ptr<Rows> _rows;
};

}  // namespace vandrel
