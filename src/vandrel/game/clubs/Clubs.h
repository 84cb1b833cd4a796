#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/game/clubs/Club.h"
#include "vandrel/game/online/ServerListener.h"
#include "vandrel/game/player/people/PlayerLookup.h"

#include <map>
#include <set>
#include <string>
#include <vector>

namespace vandrel {

/// The player was in a club that its owner has ended.
struct ClubEnded {
    static constexpr const char* name = "clubEnded";
    std::string clubName;
};

/// What the server has told about clubs: the player's own and those of friends. It stays for the whole run,
/// whatever city stands on the map.
///
/// Clubs are founded, joined and changed through `gameClient()`. Whoever hears the same answers in a
/// `ServerListener` finds them here already. The clubs that the player is in are `memberships().getClubs()`.
class Clubs : public quarlo::EventHandler {
public:
    Clubs();

    /// Asks which clubs the player is in, and what they and the friends' clubs are like now. Answers are told
    /// by the events CLUB_IDS_RECEIVED and CLUB_DATA_RECEIVED.
    void refresh();
    /// Asks for the records of these clubs anew, also for those that are known.
    void request(const std::vector<std::string>& clubIds);
    void leave(const std::string& clubId);

    /// nullptr while the server has not described it. Look only: the next answer may replace it.
    [[nodiscard]] const Club* getClub(const std::string& clubId) const;
    /// The server doesn't know it any more.
    [[nodiscard]] bool isGone(const std::string& clubId) const { return _gone.contains(clubId); }
    /// The player's clubs in which others have written since the player has last read there.
    [[nodiscard]] const std::set<std::string>& getUnread() const { return _unread; }
    /// `newest`: the time of the last message that the player has seen.
    void markRead(const std::string& clubId, double newest = 0);
    /// The clubs of each friend, by the friend's id.
    [[nodiscard]] const std::map<std::string, std::vector<std::string>>& getFriendsClubs() const {
        return _friendsClubs;
    }
    /// An owner, or somebody who has written in a chat; nullptr until CLUB_DATA_RECEIVED tells that they are
    /// known.
    [[nodiscard]] const FriendRecord* getMember(const std::string& userId) const;

    /// Asks the server for the names and faces of those who are not known yet.
    void meet(std::set<std::string> userIds);

    void handleEvent(const quarlo::Event& event) override;

private:
    void hearOwnClubs(const pelk::Json& details);
    void hearClubs(const pelk::Json& answer);
    void hearLeft(const std::string& clubId);
    void requestNext();
    void payUpkeep(const std::string& clubId);
    void findUnread();

    std::map<std::string, Club> _clubs;
    std::set<std::string> _gone, _unread;
    std::set<std::string> _leaving;  ///< because the player wants to
    std::map<std::string, std::vector<std::string>> _friendsClubs;
    std::set<std::string> _asked;  ///< since the last refresh
    std::map<std::string, FriendRecord> _members;
    ServerListener _server;
    PlayerLookup _lookup;
};

[[nodiscard]] Clubs& clubs();

}  // namespace vandrel
