#include "vandrel/game/player/people/FriendMarks.h"

#include "pelk/base/findValue.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/tables.h"

#include <iterator>
#include <utility>

namespace vandrel {
namespace {

constexpr std::pair<const char*, bool> DEFAULT_FRIEND_FILTER_SETTINGS[] = {
    {"female", true}, {"male", true}, {"their", true}};

/// A time that lies in the future comes from a clock that was wrong, and nobody waits for it.
bool hasPassed(std::optional<double> since, double delay) {
    const double elapsed = since ? gameClock().getTime() - *since : delay;
    return elapsed >= delay || elapsed < 0;
}

}  // namespace

FriendMarks::FriendMarks()
    : _friendsFilterSettings(std::begin(DEFAULT_FRIEND_FILTER_SETTINGS),
                             std::end(DEFAULT_FRIEND_FILTER_SETTINGS)),
      _lastChatTimestamp(gameClock().getTime()) {}

FriendMarks::GuestParade FriendMarks::canLaunchGuestParade(const std::string& friendId) const {
    const std::optional<double> last = pelk::findValue(_paradeTimestamps, friendId);
    if (!last) return {};
    const double delay = tables().misc.guestingDelay;
    return {hasPassed(last, delay), delay - (gameClock().getTime() - *last)};
}

void FriendMarks::setGuestParadeTime(const std::string& friendId) {
    if (canLaunchGuestParade(friendId).allowed) _paradeTimestamps[friendId] = gameClock().getTime();
}

bool FriendMarks::canRequestParade(const std::string& friendId) const {
    return hasPassed(pelk::findValue(_requestParadeTimestamps, friendId), tables().misc.requestingDelay);
}

void FriendMarks::setRequestParadeTime(const std::string& friendId) {
    _requestParadeTimestamps[friendId] = gameClock().getTime();
}

bool FriendMarks::wasPlayerInvited(const std::string& friendId) const {
    return pelk::findValue(_invitedFriends, friendId).value_or(false);
}

bool FriendMarks::receiveQuizReply(const std::string& friendId) {
    return wasPlayerInvited(friendId) && !std::exchange(_quizReplies[friendId], true);
}

bool FriendMarks::wasAskedBy(const std::string& friendId) const {
    return pelk::findValue(_quizQuestions, friendId).value_or(false);
}

bool FriendMarks::getFriendsFilterOption(const std::string& option) const {
    return pelk::findValue(_friendsFilterSettings, option).value_or(false);
}

}  // namespace vandrel
