#include "vandrel/game/clubs/Invitations.h"

#include "quarlo/localization/Localization.h"
#include "vandrel/game/clubs/clubMessages.h"
#include "vandrel/game/friends/Chats.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/game/player/people/Profile.h"

#include <utility>

namespace vandrel {
namespace {

using quarlo::tr;

constexpr double secondsBetween = 0.05, patience = 10;

std::string nameOf(const std::string& friendId) {
    const FriendRecord* record = friendManager().getFriend(friendId);
    return profileOf(record ? *record : FriendRecord()).name;
}

}  // namespace

void Invitations::send(const std::vector<std::string>& friendIds, const Text& text) {
    for (const std::string& friendId : friendIds) _letters.push_back({friendId, text});
    if (!_letters.empty() && !_sending.isBusy())
        _sending = quarlo::GameLoop(secondsBetween, [this](double seconds) { sendNext(seconds); });
}

void Invitations::sendNext(double seconds) {
    if (_letters.empty()) {
        _sending.stop();
        return tellUnreached();
    }
    Letter& next = _letters.front();
    const bool isSent =
        gameClient().isLoggedIn() && chats().invite(next.friendId, next.text.said, next.text.invitation);
    if (isSent && next.text.push == Push::yes)
        gameClient().sendPushv1(next.friendId, GameClient::Push::inviteToClub);
    if (!isSent && next.waited == 0) gameClient().openChat(next.friendId);
    next.waited += seconds;
    if (!isSent && next.waited < patience) return;
    if (!isSent) _unreached.push_back(next.friendId);
    _letters.pop_front();
}

void Invitations::tellUnreached() {
    constexpr std::size_t mostNames = 5;
    if (_unreached.empty()) return;
    const std::vector<std::string> unreached = std::exchange(_unreached, {});
    std::string names;
    for (std::size_t i = 0; i < unreached.size() && i < mostNames; ++i)
        names += (i > 0 ? ", " : "") + nameOf(unreached[i]);
    if (unreached.size() > mostNames) names += ", ...";
    tellAboutClub(
        tr("CLUB_NOT_INVITED_TITLE", "Not invited yet"),
        format(tr("CLUB_NOT_INVITED", "${names} could not be reached. Please invite them again later."),
               {{"names", names}}));
}

}  // namespace vandrel
