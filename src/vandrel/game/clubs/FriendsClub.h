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

/// What the server has told about clubs: the player's own and those of friends. It stays for the whole run,
/// whatever city stands on the map.
///
/// Clubs are founded, joined and changed through `gameClient()`. Whoever hears the same answers in a
/// `ServerListener` finds them here already. The clubs that the player is in are `memberships().getClubs()`.
class FriendsClub : public quarlo::EventHandler {
public:
    FriendsClub();

    /// Asks which clubs the player is in, and what these and the friends' clubs are like by now. Answers are
    /// told by the events CLUB_IDS_RECEIVED and CLUB_DATA_RECEIVED.
    void refresh();
    /// Asks for the records of these clubs anew, also for those that are known.
    void request(const std::vector<std::string>& clubIds);

    /// Whoever owns the club ends it for everybody.
    void leave(const std::string& clubId);
    /// Whether the player has left this club by himself since the game's start.
    [[nodiscard]] bool hasLeft(const std::string& clubId) const { return _left.contains(clubId); }

    /// nullptr while the server has not described it. Look only: the next answer may replace it.
    [[nodiscard]] const Club* getClubData(const std::string& clubId) const;
    /// The clubs of each friend, in the order of the server's list of friends.
    struct FriendsClubs {
        std::string friendId;
        std::vector<std::string> clubIds;
    };
    [[nodiscard]] const std::vector<FriendsClubs>& getFriendsClubs() const { return _friendsClubs; }
    [[nodiscard]] bool isFriendInClub(const std::string& friendId, const std::string& clubId) const;
    /// An owner, or somebody who has written in a chat; nullptr until `MetMembers` tells that they are known.
    [[nodiscard]] const FriendRecord* getMember(const std::string& userId) const;

    /// The player's own picture, as a network last told it.
    [[nodiscard]] const std::string& getOwnAvatar() const { return _ownAvatar; }

    /// Asks the server for the names and pictures of those who are not known yet.
    void meet(std::set<std::string> userIds);

    void handleEvent(const quarlo::Event& event) override;

private:
    void onReceivedClubIds(const pelk::Json& details);
    void onReceivedClubData(const pelk::Json& answer);
    void onClubLeft(const std::string& clubId);
    void askForClubs();
    void payUpkeep(const std::string& clubId);
    /// Why the club has ended, if it was left for its upkeep.
    void tellIfUnpaid(const std::string& clubId);

    std::map<std::string, Club> _clubs;
    std::vector<FriendsClubs> _friendsClubs;
    std::set<std::string> _asked;  ///< since the last refresh
    std::map<std::string, FriendRecord> _members;
    std::set<std::string> _left;
    std::map<std::string, std::string> _unpaid;  ///< names of own clubs that are being left for their upkeep
    std::string _ownAvatar;
    ServerListener _server;
    PlayerLookup _lookup;
};

/// Names and pictures of members have come.
struct MetMembers {
    static constexpr const char* name = "metMembers";
};

[[nodiscard]] FriendsClub& clubs();

}  // namespace vandrel
