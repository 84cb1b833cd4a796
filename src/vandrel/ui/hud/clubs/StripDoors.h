#pragma once

#include "quarlo/base/GameLoop.h"
#include "quarlo/events/Events.h"
#include "vandrel/game/friends/ClubInvitation.h"
#include "vandrel/game/player/people/PlayerLookup.h"
#include "vandrel/ui/base/Screen.h"

#include <deque>
#include <memory>
#include <string>

namespace vandrel {

class FriendsStrip;

/// Connects the strip of friends with the windows of chats and clubs, and asks the player about invitations
/// to clubs.
class StripDoors : public quarlo::EventHandler {
public:
    explicit StripDoors(FriendsStrip& strip);

    void handleEvent(const quarlo::Event& event) override;

private:
    struct Waiting {
        ClubInvitation invitation;
        std::string inviterId;
    };
    void askNext();
    void ask(const ClubInvitation& invitation, const FriendRecord& inviter);

    std::deque<Waiting> _waiting;  ///< one for each inviter: the chat keeps them all
    quarlo::GameLoop _asking;
    PlayerLookup _inviters;             ///< finds the names of inviters who became friends a moment ago
    std::weak_ptr<Screen> _invitation;  ///< the question that the player has not answered yet
    std::string _asked;                 ///< the club that it is about
};

}  // namespace vandrel
