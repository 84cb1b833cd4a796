#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/game/clubs/Invitations.h"
#include "vandrel/game/map/structures/Billboard.h"
#include "vandrel/game/online/ServerListener.h"

#include <deque>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace vandrel {

/// A club that the player wants to found.
struct NewClub {
    std::string name, description;
    BillboardStyle billboard;
    std::vector<std::string> invited;  ///< ids of friends
};

/// Whoever is in a club has its billboard in their city, so a club is founded and joined by placing one. The
/// server's list of members counts: a billboard that lost its club is taken down, whatever was lost on the
/// way.
class ClubBillboards : public quarlo::EventHandler {
public:
    ClubBillboards();

    enum class Obstacle { offline, visiting, busy, member };
    /// What keeps the player from placing this club's billboard; without a club id, that of a new club.
    [[nodiscard]] std::optional<Obstacle> whyNotPlace(const std::string& clubId = {}) const;

    // `placed` is the billboard that the player has just put into the city for the club.

    void join(const std::string& clubId, Billboard& placed);
    void found(const NewClub& club, Billboard& placed);

    /// Invites friends to a club that exists already.
    void invite(const std::string& clubId, const std::vector<std::string>& friendIds);

    /// Another city has been loaded.
    void handleEvent(const quarlo::Event& event) override;

private:
    /// A club to join or to found, until the server has answered.
    struct Order {
        int number;
        std::string clubId;  ///< empty for one that is to be founded
        NewClub club{};
        enum class Stage { saving, waiting, sent } stage = Stage::saving;
    };
    using Orders = std::deque<Order>;

    void place(Order order);
    void sendWaiting();
    /// false when the server would refuse it.
    [[nodiscard]] bool send(Order& order);
    void onClubCreated(const pelk::Json& answer);
    void hearRefused(bool wasFounding, const std::string& why = {});
    void hearLogin();
    [[nodiscard]] Orders::iterator findSent(bool isFounding);

    void settle();
    void adopt(const std::shared_ptr<Billboard>& homeless);
    void begin(const std::string& clubId, const std::string& clubName, Billboard& billboard);
    /// Only of these clubs, unless none is named.
    void updateBillboards(const pelk::Json& records = {});

    Orders _orders;  ///< the oldest first
    int _lastNumber = 0;
    std::set<std::string> _refused;  ///< clubs that didn't take the player in, who has heard of it
    Invitations _invitations;
    bool _knowsClubs = false;  ///< the server has told the player's clubs since the city was loaded
    ServerListener _server;
};

[[nodiscard]] ClubBillboards& clubBillboards();

}  // namespace vandrel
