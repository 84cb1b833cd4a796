#include "vandrel/ui/hud/clubs/StripDoors.h"

#include "vandrel/game/clubs/Clubs.h"
#include "vandrel/game/friends/Chats.h"
#include "vandrel/game/player/people/Memberships.h"
#include "vandrel/game/player/people/Profile.h"
#include "vandrel/ui/hud/clubs/clubScreens.h"
#include "vandrel/ui/hud/friends/FriendChat.h"
#include "vandrel/ui/hud/friends/FriendsStrip.h"

namespace vandrel {

StripDoors::StripDoors(FriendsStrip& strip) {
    strip.doors = {.openChat = [](const std::string& friendId) { Screen::open<FriendChat>(friendId); },
                   .openClubChat = openClubChat,
                   .openClubs = openClubList,
                   .createClub = foundClub};
    quarlo::events().addEventHandler(*this, {ReceivedChatMessage::name});
}

void StripDoors::handleEvent(const quarlo::Event& event) {
    const auto* received = event.as<ReceivedChatMessage>();
    if (!received || !received->invitation) return;
    const ClubInvitation& invitation = *received->invitation;
    hearInvitation(invitation, received->friendId.empty() ? invitation.inviterId : received->friendId);
}

void StripDoors::hearInvitation(const ClubInvitation& invitation, const std::string& inviterId) {
    // One question at a time: a hundred invitations fill the chat, not the screen.
    const bool isAsked = !_invitation.expired() || _inviters.isBusy();
    if (isAsked || memberships().isInClub(invitation.clubId)) return;
    // By the time the player has read the question, the server has told whether the club still exists.
    clubs().request({invitation.clubId});
    const FriendRecord* known = clubs().getMember(inviterId);
    if (known || invitation.inviterName || inviterId.empty())
        return ask(invitation, known ? *known : FriendRecord());
    _inviters.find({inviterId}, [this, invitation, inviterId](const PlayerLookup::Records& found) {
        const auto inviter = found.find(inviterId);
        ask(invitation, inviter != found.end() ? inviter->second : FriendRecord());
    });
}

void StripDoors::ask(const ClubInvitation& invitation, const FriendRecord& inviter) {
    _invitation = showInvitation(invitation, profileOf(inviter).name);
}

}  // namespace vandrel
