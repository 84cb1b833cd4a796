#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/game/map/structures/Billboard.h"
#include "vandrel/game/online/ServerListener.h"

#include <deque>
#include <memory>
#include <optional>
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
/// server's list of members counts: a billboard that lost its club, or never got one, is taken down, whatever
/// was lost on the way.
class ClubBillboards : public quarlo::EventHandler {
public:
    ClubBillboards();

    enum class Obstacle { offline, visiting, busy, member, gone };
    /// Without a club: whether one can be founded.
    [[nodiscard]] std::optional<Obstacle> whyNotPlace(const std::string& clubId = {}) const;

    // What was just placed for it. The server is asked once the billboard is in the save.

    void join(const std::string& clubId, Billboard& placed);
    void found(const NewClub& club, Billboard& placed);

    /// Another city stands.
    void handleEvent(const quarlo::Event& event) override;

private:
    /// Something that the server is to do.
    struct Order {
        int number;
        std::string clubId;  ///< empty for one that is to be founded
        NewClub club{};
        enum class Stage { saving, waiting, sent } stage = Stage::saving;
    };
    using Orders = std::deque<Order>;

    void place(Order order);
    void sendWaiting();
    void hearCreated(const pelk::Json& answer);
    void hearRefused(bool wasFounding);
    void hearLogin();
    [[nodiscard]] Orders::iterator findSent(bool isFounding);

    void settle();
    void adopt(const std::shared_ptr<Billboard>& homeless);
    void applyStyles();

    Orders _orders;  ///< the oldest first
    int _lastNumber = 0;
    bool _knowsClubs = false;  ///< of the player in this city
    ServerListener _server;
};

[[nodiscard]] ClubBillboards& clubBillboards();

/// Of a club that exists, for those who are to join it.
void inviteToClub(const std::string& clubId, const std::vector<std::string>& friendIds);

}  // namespace vandrel
