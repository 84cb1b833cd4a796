#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace vandrel {

/// What the player and others have already done for each other, and when: so that nothing is asked, given or
/// paid too often.
class FriendMarks {
public:
    FriendMarks();

    // Parades in a friend's city, and requests for parades that were sent to friends

    struct GuestParade {
        bool allowed = true;
        std::optional<double> secondsLeft;  ///< nothing before the first one
    };
    [[nodiscard]] GuestParade canLaunchGuestParade(const std::string& friendId) const;
    void setGuestParadeTime(const std::string& friendId);
    [[nodiscard]] bool canRequestParade(const std::string& friendId) const;
    void setRequestParadeTime(const std::string& friendId);

    // Strangers who were invited to live in the city

    void markPlayerAsInvited(const std::string& friendId) { _invitedFriends[friendId] = true; }
    [[nodiscard]] bool wasPlayerInvited(const std::string& friendId) const;
    /// Notes that a friend has answered the quiz. true for the first answer of somebody who was invited: only
    /// that one may be paid.
    [[nodiscard]] bool receiveQuizReply(const std::string& friendId);
    /// Whether this player has already asked a quiz question. Nobody may ask, and be paid for, a second one.
    [[nodiscard]] bool wasAskedBy(const std::string& friendId) const;
    void markAsAskedBy(const std::string& friendId) { _quizQuestions[friendId] = true; }
    /// Whom the player looks for: "male", "female", "their" and "nearby".
    void setFriendsFilterOption(const std::string& option, bool on) { _friendsFilterSettings[option] = on; }
    [[nodiscard]] bool getFriendsFilterOption(const std::string& option) const;

    // Notes and messages

    /// Ids of notes from other players that are dealt with, until the server has dropped them.
    [[nodiscard]] std::vector<std::string>& getHandledNotes() { return _handledNotes; }
    /// Marks of the last notes that were dealt with. The same note may come again under another id.
    [[nodiscard]] std::vector<std::string>& getHandledMarks() { return _handledMarks; }
    [[nodiscard]] double getLastChatTimestamp() const { return _lastChatTimestamp; }
    void setLastChatTimestamp(double time) { _lastChatTimestamp = time; }

    /// What is saved of it, as members of the player's record.
    template <class Self, class Visit>
    static void eachMember(Self& friendMarks, const Visit& visit) {
        visit("paradeTimestamps", friendMarks._paradeTimestamps);
        visit("requestParadeTimestamps", friendMarks._requestParadeTimestamps);
        visit("invitedFriends", friendMarks._invitedFriends);
        visit("quizReplies", friendMarks._quizReplies);
        visit("quizQuestions", friendMarks._quizQuestions);
        visit("friendsFilterSettings", friendMarks._friendsFilterSettings);
        visit("handledNotes", friendMarks._handledNotes);
        visit("handledMarks", friendMarks._handledMarks);
        visit("lastChatTimestamp", friendMarks._lastChatTimestamp);
    }

private:
    std::map<std::string, double> _paradeTimestamps, _requestParadeTimestamps;
    std::map<std::string, bool> _invitedFriends, _quizReplies, _quizQuestions;
    std::map<std::string, bool> _friendsFilterSettings;
    std::vector<std::string> _handledNotes, _handledMarks;
    double _lastChatTimestamp;
};

/// The current player's.
[[nodiscard]] FriendMarks& friendMarks();

}  // namespace vandrel
