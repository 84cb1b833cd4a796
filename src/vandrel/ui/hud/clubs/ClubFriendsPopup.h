#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/game/player/people/FriendRecord.h"
#include "vandrel/ui/hud/clubs/ClubStep.h"

#include <memory>
#include <string>
#include <vector>

namespace vandrel {

/// Lets the player tick the friends to invite to a club. Its members are left out.
class ClubFriendsPopup : public ClubStep, public quarlo::EventHandler {
public:
    /// Without an id: for a club that is still to be founded.
    explicit ClubFriendsPopup(const std::string& clubId = {});

    struct Friend {
        std::string userId;
        FriendRecord record;
    };
    [[nodiscard]] std::vector<Friend> getSelectedFriends() const;

    /// The friends have come.
    void handleEvent(const quarlo::Event& event) override;

private:
    class Rows;
    void tickAll();
    void refreshAll();

    std::string _clubId;
    std::shared_ptr<Rows> _rows;
};

}  // namespace vandrel
