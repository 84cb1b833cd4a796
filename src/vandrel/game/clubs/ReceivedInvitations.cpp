#include "vandrel/game/clubs/ReceivedInvitations.h"

#include "pelk/base/contains.h"
#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/whenTownIsFree.h"
#include "vandrel/game/clubs/ClubBillboards.h"
#include "vandrel/game/clubs/FriendsClub.h"
#include "vandrel/game/friends/Chats.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/game/player/people/Profile.h"
#include "vandrel/game/save/SyncController.h"

#include <algorithm>

namespace vandrel {

using quarlo::tr;

ReceivedInvitations::ReceivedInvitations() {
    quarlo::events().addEventHandler(*this, {ReceivedChatMessage::name});
    gameLoops().addUIObject(*this);
}

void ReceivedInvitations::handleEvent(const quarlo::Event& event) {
    const auto* received = event.as<ReceivedChatMessage>();
    const bool isFriends = received && friendManager().getOwnFriends().contains(received->friendId);
    if (!isFriends || !received->invitation) return;
    const Invitation invitation{received->friendId, received->invitation->clubId};
    if (!isNew(invitation)) return;
    _waiting.push_back(invitation);
    clubs().request({invitation.clubId});
}

/// Some friends send invitations without end.
bool ReceivedInvitations::isNew(const Invitation& invitation) const {
    constexpr std::ptrdiff_t mostOfOne = 10;
    const auto asked = _asked.lock();
    return !(asked && *asked == invitation) && !pelk::contains(_waiting, invitation) &&
           std::ranges::count(_waiting, invitation.friendId, &Invitation::friendId) < mostOfOne;
}

bool ReceivedInvitations::canAsk(const Invitation& invitation) const {
    constexpr double peace = 60;
    const auto last = _askedAt.find(invitation.friendId);
    const double since = last == _askedAt.end() ? peace : gameClock().getTime() - last->second;
    const bool isPeace = since >= 0 && since < peace;
    return !isPeace && clubs().getClubData(invitation.clubId);
}

void ReceivedInvitations::update(double /*seconds*/) {
    // Friends and clubs come at the end of a lesson; the inbox waits for that, too.
    if (!_asked.expired() || !getSyncController().canDisplayNotifications()) return;
    const auto next =
        std::ranges::find_if(_waiting, [this](const Invitation& waiting) { return canAsk(waiting); });
    if (next == _waiting.end()) return;
    const auto invitation = std::make_shared<const Invitation>(*next);
    _waiting.erase(next);
    _asked = invitation;
    whenTownIsFree([this, invitation] { ask(invitation); });
}

/// Names are those that the player knows, whatever the invitation says.
void ReceivedInvitations::ask(const std::shared_ptr<const Invitation>& invitation) {
    const FriendRecord* inviter = friendManager().getFriend(invitation->friendId);
    const Club* club = clubs().getClubData(invitation->clubId);
    // Another friend may have brought the player there meanwhile.
    const bool isMember =
        clubBillboards().whyNotPlace(invitation->clubId) == ClubBillboards::Obstacle::member;
    if (!inviter || !club || isMember) return;
    _askedAt[invitation->friendId] = gameClock().getTime();
    screens().showMessage(
        {.title = tr("CLUB_INVITATION", "Club invitation"),
         .text = format(tr("FRIENDS_CLUB_INVITATION_POPUP_TEXT",
                           "${name} has invited you to '${club_name}', would you like to join?"),
                        {{"name", profileOf(*inviter).name}, {"club_name", club->name}}),
         .buttons = {
             {.title = tr("CLUB_INVITATION_JOIN", "Join"),
              .onPress = [invitation] { quarlo::events().fire(AcceptedInvitation{invitation->clubId}); }},
             {.title = tr("CLUB_INVITATION_CANCEL", "Cancel"), .skin = Message::Style::red}}});
}

}  // namespace vandrel
