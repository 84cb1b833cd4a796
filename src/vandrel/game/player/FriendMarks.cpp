#include "vandrel/game/player/FriendMarks.h"

#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/tables.h"

#include <utility>

namespace vandrel {
namespace {

std::optional<double> findTime(const std::map<std::string, double>& times, const std::string& friendId) {
    const auto found = times.find(friendId);
    return found == times.end() ? std::nullopt : std::optional(found->second);
}

bool isSet(const std::map<std::string, bool>& marks, const std::string& name) {
    const auto found = marks.find(name);
    return found != marks.end() && found->second;
}

/// A time that lies ahead was noted by a clock that went wrong: nobody waits for it.
bool hasPassed(std::optional<double> since, double delay) {
    const double elapsed = since ? gameClock().getTime() - *since : delay;
    return elapsed >= delay || elapsed < 0;
}

}  // namespace

FriendMarks::FriendMarks() : _lastChatTimestamp(gameClock().getTime()) {}

FriendMarks::GuestParade FriendMarks::canLaunchGuestParade(const std::string& friendId) const {
    const std::optional<double> last = findTime(_paradeTimestamps, friendId);
    if (!last) return {};
    const double delay = tables().misc.guestingDelay;
    return {hasPassed(last, delay), delay - (gameClock().getTime() - *last)};
}

void FriendMarks::setGuestParadeTime(const std::string& friendId) {
    if (canLaunchGuestParade(friendId).allowed) _paradeTimestamps[friendId] = gameClock().getTime();
}

bool FriendMarks::canRequestParade(const std::string& friendId) const {
    return hasPassed(findTime(_requestParadeTimestamps, friendId), tables().misc.requestingDelay);
}

void FriendMarks::setRequestParadeTime(const std::string& friendId) {
    _requestParadeTimestamps[friendId] = gameClock().getTime();
}

bool FriendMarks::wasPlayerInvited(const std::string& friendId) const {
    return isSet(_invitedFriends, friendId);
}

bool FriendMarks::receiveQuizReply(const std::string& friendId) {
    return wasPlayerInvited(friendId) && !std::exchange(_quizReplies[friendId], true);
}

bool FriendMarks::getFriendsFilterOption(const std::string& option) const {
    return isSet(_friendsFilterSettings, option);
}

}  // namespace vandrel
