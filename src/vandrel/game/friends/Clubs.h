#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/game/friends/Club.h"
#include "vandrel/game/online/ServerListener.h"
#include "vandrel/game/player/PlayerLookup.h"

#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace vandrel {

/// What the server has told about clubs: the player's own, those of friends, and what is said in them. It
/// stays for the whole run, whatever city stands on the map.
///
/// Clubs are founded, joined, changed and left through `gameClient()`. Whoever hears the same answers in a
/// `ServerListener` finds them here already. The clubs that the player is in are `player().getClubs()`.
class Clubs : public quarlo::EventHandler {
public:
    Clubs();

    /// Asks which clubs the player is in, and for all that is missing about them and about the friends'
    /// clubs. Answers are told by the events CLUB_IDS_RECEIVED and CLUB_DATA_RECEIVED.
    void refresh();
    /// Asks for these clubs, known or not.
    void request(const std::vector<std::string>& clubIds);

    /// nullptr while the server has not described it. Look only: the next answer may replace it.
    [[nodiscard]] const Club* getClub(const std::string& clubId) const;
    /// The clubs of each friend, by the friend's id.
    [[nodiscard]] const std::map<std::string, std::vector<std::string>>& getFriendsClubs() const {
        return _friendsClubs;
    }
    /// An owner, or somebody who has written in a chat; nullptr until CLUB_DATA_RECEIVED tells that they are
    /// known.
    [[nodiscard]] const FriendRecord* getMember(const std::string& userId) const;

    // The clubs' chats, of which one is open at a time.

    void joinChat(const std::string& clubId);
    /// Its messages stay.
    void leaveChat();
    /// The club whose chat the server has opened.
    [[nodiscard]] std::optional<std::string> getActiveChat() const;
    /// The newest first.
    [[nodiscard]] const std::vector<ClubMessage>& getMessages(const std::string& clubId) const;
    /// Says it in the open chat. Nothing is said when it is blank.
    void say(const std::string& text);
    /// Asks for what was said before the oldest message.
    void requestHistory();

    void handleEvent(const quarlo::Event& event) override;

private:
    struct Chat {
        std::string clubId, chatId;
    };

    void hearOwnClubs(const pelk::Json& details);
    void hearClubs(const pelk::Json& answer);
    void hearLeft(const std::string& clubId);
    void requestMissing();
    void hearMessages(const pelk::Json& messages);
    void meet(std::set<std::string> userIds);

    std::map<std::string, Club> _clubs;
    std::map<std::string, std::vector<std::string>> _friendsClubs;
    std::set<std::string> _asked;  ///< since the last refresh: who got no answer is not asked for again
    std::map<std::string, FriendRecord> _members;
    std::optional<Chat> _chat;
    std::map<std::string, std::vector<ClubMessage>> _messages;
    ServerListener _server;
    PlayerLookup _lookup;
};

[[nodiscard]] Clubs& clubs();

}  // namespace vandrel
