#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/game/base/Updated.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace vandrel {

/// Asks the player about invitations to clubs: those of friends, to clubs that exist, one at a time and each
/// friend's a minute after the last one. All others are only words in a chat.
class ReceivedInvitations : public Updated, public quarlo::EventHandler {
public:
    ReceivedInvitations();

    /// A friend has written.
    void handleEvent(const quarlo::Event& event) override;
    void update(double seconds) override;

private:
    struct Invitation {
        std::string friendId, clubId;
        bool operator==(const Invitation&) const = default;
    };
    [[nodiscard]] bool isNew(const Invitation& invitation) const;
    [[nodiscard]] bool canAsk(const Invitation& invitation) const;
    void ask(const std::shared_ptr<const Invitation>& invitation);

    std::vector<Invitation> _waiting;
    std::weak_ptr<const Invitation> _asked;  ///< from its turn on until its question closes
    std::map<std::string, double> _askedAt;  ///< by the friend who has invited last
};

/// The player would like to join the club.
struct AcceptedInvitation {
    static constexpr const char* name = "acceptedInvitation";
    std::string clubId;
};

}  // namespace vandrel
