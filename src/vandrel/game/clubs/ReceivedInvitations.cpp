#include "vandrel/game/clubs/ReceivedInvitations.h"

#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/clubs/FriendsClub.h"
#include "vandrel/game/friends/Chats.h"
#include "vandrel/game/online/ServerEvents.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/game/player/people/Profile.h"

#include <utility>

namespace vandrel {

using quarlo::tr;

ReceivedInvitations::ReceivedInvitations() {
    _server.on(ServerEvents::CLUBS_DATA, [this](const pelk::Json& answer) {
        if (_latest && answer["data"].contains(_latest->clubId)) ask(*std::exchange(_latest, std::nullopt));
    });
    quarlo::events().addEventHandler(*this, {ReceivedChatMessage::name});
}

void ReceivedInvitations::handleEvent(const quarlo::Event& event) {
    const auto* received = event.as<ReceivedChatMessage>();
    const bool isFriends = received && friendManager().getOwnFriends().contains(received->friendId);
    if (!isFriends || !received->invitation) return;
    // Of those that come without end the player is asked about the first one.
    constexpr double peace = 60;
    const double now = gameClock().getTime(), since = now - std::exchange(_heardAt, now);
    if (!_asked.expired() || (since >= 0 && since < peace)) return;
    _latest = {received->friendId, received->invitation->clubId};
    clubs().request({_latest->clubId});
}

/// Names are those that the player knows, whatever the invitation says.
void ReceivedInvitations::ask(const Invitation& invitation) {
    const FriendRecord* inviter = friendManager().getFriend(invitation.friendId);
    const Club* club = clubs().getClubData(invitation.clubId);
    if (!inviter || !club) return;
    const auto asked = std::make_shared<const Invitation>(invitation);
    _asked = asked;
    screens().showMessage(
        {.title = tr("CLUB_INVITATION", "Club invitation"),
         .text = format(tr("FRIENDS_CLUB_INVITATION_POPUP_TEXT",
                           "${name} has invited you to '${club_name}', would you like to join?"),
                        {{"name", profileOf(*inviter).name}, {"club_name", club->name}}),
         .buttons = {{.title = tr("CLUB_INVITATION_JOIN", "Join"),
                      .onPress = [asked] { quarlo::events().fire(AcceptedInvitation{asked->clubId}); }},
                     {.title = tr("CLUB_INVITATION_CANCEL", "Cancel"), .skin = Message::Style::red}}});
}

}  // namespace vandrel
