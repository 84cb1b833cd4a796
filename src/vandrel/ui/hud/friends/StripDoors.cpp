#include "vandrel/ui/hud/friends/StripDoors.h"

#include "vandrel/game/friends/Chats.h"
#include "vandrel/game/friends/Clubs.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/Profile.h"
#include "vandrel/ui/hud/friends/ChatWindowController.h"
#include "vandrel/ui/hud/friends/FriendChat.h"
#include "vandrel/ui/hud/friends/clubScreens.h"

namespace vandrel {

StripDoors::StripDoors(ChatWindowController& strip) : _strip(strip) {
    _strip.doors = {.openChat = [](const std::string& friendId) { Screen::open<FriendChat>(friendId); },
                    .openClubChat = openClubChat,
                    .openClubs = openClubList,
                    .createClub = foundClub};
    quarlo::events().addEventHandler(*this, {ReceivedChatMessage::name});
}

void StripDoors::handleEvent(const quarlo::Event& event) {
    const auto* received = event.as<ReceivedChatMessage>();
    if (!received) return;
    const std::string& friendId = received->friendId;
    // The chats that aren't known yet come marked by the server.
    if (!friendId.empty() && chats().getPartner() != friendId) _strip.markUnread(friendId);
    // Whoever writes a hundred of them fills the chat, not the screen.
    const bool isAsked = !_invitation.expired();
    if (!received->invitation || isAsked || player().isInClub(received->invitation->clubId)) return;
    // Whether it is still there is known by the time the player has read.
    clubs().request({received->invitation->clubId});
    const FriendRecord* sender = player().getFriendManager().getFriend(friendId);
    _invitation = showInvitation(*received->invitation, profileOf(sender ? *sender : FriendRecord()).name);
}

}  // namespace vandrel
