#pragma once

#include <map>
#include <optional>
#include <string>

namespace vandrel {

/// The clubs that the player is in, by their ids; the server tells them after every load. `Clubs` knows what
/// they are like.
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
    /// What the player has noticed of a club, in the server's seconds: messages up to `read`, and who had
    /// joined up to `met`. Nothing before the club's first record has come.
    struct Attention {
        std::optional<double> read, met;
    };
    [[nodiscard]] Attention getAttention(const std::string& clubId) const;
    void noteRead(const std::string& clubId, double time) { _clubReadTimestamps[clubId] = time; }
    void noteMet(const std::string& clubId, double time) { _clubMetTimestamps[clubId] = time; }
    void forgetClub(const std::string& clubId);

protected:
    // Saved with the rest of the player, by the club.
    std::map<std::string, double> _clubPaymentTimestamps, _clubReadTimestamps, _clubMetTimestamps;

private:
    std::map<std::string, ClubMembership> _clubs;
};

/// The current player's.
[[nodiscard]] Memberships& memberships();

}  // namespace vandrel
