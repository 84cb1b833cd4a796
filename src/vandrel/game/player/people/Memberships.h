#pragma once

#include <map>
#include <optional>
#include <string>

namespace vandrel {

/// The clubs that the player is in, by their ids; the server tells them after every load. `FriendsClub` knows
/// what they are like.
class Memberships {
public:
    struct ClubMembership {
        std::optional<std::string> owner;  ///< for a club that the player founded
    };
    [[nodiscard]] std::map<std::string, ClubMembership>& getClubs() { return _clubs; }
    [[nodiscard]] bool isInClub(const std::string& clubId) const { return _clubs.contains(clubId); }
    void addClub(const std::string& clubId) { _clubs[clubId] = {}; }
    void setLastClubPaymentTimestamp(const std::string& clubId, double time) {
        _clubPaymentTimestamps[clubId] = time;
    }
    [[nodiscard]] std::optional<double> getLastClubPaymentTimestamp(const std::string& clubId) const;
    void forgetClub(const std::string& clubId);

    /// What is saved of it, as members of the player's record.
    template <class Self, class Visit>
    static void eachMember(Self& memberships, const Visit& visit) {
        visit("clubPaymentTimestamps", memberships._clubPaymentTimestamps);
    }

private:
    std::map<std::string, double> _clubPaymentTimestamps;  ///< by the club
    std::map<std::string, ClubMembership> _clubs;
};

/// The current player's.
[[nodiscard]] Memberships& memberships();

}  // namespace vandrel
