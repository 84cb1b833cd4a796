#include "vandrel/ui/hud/clubs/StripDoors.h"

#include "vandrel/game/clubs/Clubs.h"
#include "vandrel/game/friends/Chats.h"
#include "vandrel/game/player/people/Memberships.h"
#include "vandrel/game/player/people/Profile.h"
#include "vandrel/ui/hud/clubs/clubScreens.h"
#include "vandrel/ui/hud/friends/FriendChat.h"
#include "vandrel/ui/hud/friends/FriendsStrip.h"

#include <utility>

namespace vandrel {

StripDoors::StripDoors(FriendsStrip& strip) {
    strip.doors = {
        .openChat = [](const std::string& friendId) { Screen::open<FriendChat>(friendId); },
        .openClubChat = openClubChat,
        .openClubs = openClubList,
        .createClub = foundClub,
        .joinClub =
            [](const ClubInvitation& invitation) { joinClub(invitation.clubId, invitation.billboardStyle); }};
    quarlo::events().addEventHandler(*this, {ReceivedChatMessage::name});
}

void StripDoors::handleEvent(const quarlo::Event& event) {
    const auto* received = event.as<ReceivedChatMessage>();
    if (!received || !received->invitation) return;
    const ClubInvitation& invitation = *received->invitation;
    if (!_invitation.expired() && _asked == invitation.clubId) return;
    const std::string inviterId = received->friendId.empty() ? invitation.inviterId : received->friendId;
    std::erase_if(_waiting, [&](const Waiting& one) { return one.inviterId == inviterId; });
    _waiting.push_back({invitation, inviterId});
    askNext();
    constexpr double pause = 1;
    _asking = quarlo::GameLoop(pause, [this](double) { askNext(); });
}

void StripDoors::askNext() {
    if (_waiting.empty()) return _asking.stop();
    if (!_invitation.expired() || _inviters.isBusy()) return;
    const auto [invitation, inviterId] = std::move(_waiting.front());
    _waiting.pop_front();
    if (memberships().isInClub(invitation.clubId)) return;
    // By the time the player has read the question, the server has told whether the club still exists.
    clubs().request({invitation.clubId});
    const FriendRecord* known = clubs().getMember(inviterId);
    if (known || inviterId.empty()) return ask(invitation, known ? *known : FriendRecord());
    _inviters.find({inviterId}, [this, invitation = invitation, inviterId = inviterId](const auto& found) {
        const auto inviter = found.find(inviterId);
        ask(invitation, inviter != found.end() ? inviter->second : FriendRecord());
    });
}

void StripDoors::ask(const ClubInvitation& invitation, const FriendRecord& inviter) {
    const bool hasName = inviter.name || findFacebook(inviter.socialInfo);
    _asked = invitation.clubId;
    _invitation =
        showInvitation(invitation, hasName ? profileOf(inviter).name
                                           : invitation.inviterName.value_or(profileOf(inviter).name));
}

}  // namespace vandrel
