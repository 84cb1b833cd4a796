#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/game/online/ServerListener.h"

#include <memory>
#include <optional>
#include <string>

namespace vandrel {

/// Asks the player about invitations to clubs: those of friends, to clubs that exist, one at a time. All
/// others are only words in a chat.
class ReceivedInvitations : public quarlo::EventHandler {
public:
    ReceivedInvitations();

    /// A friend has written.
    void handleEvent(const quarlo::Event& event) override;

private:
    struct Invitation {
        std::string friendId, clubId;
    };
    void ask(const Invitation& invitation);

    std::optional<Invitation> _latest;  ///< until the server has described its club
    double _heardAt = 0;
    std::weak_ptr<const Invitation> _asked;  ///< as long as its question shows
    ServerListener _server;
};

/// The player would like to join the club.
struct AcceptedInvitation {
    static constexpr const char* name = "acceptedInvitation";
    std::string clubId;
};

}  // namespace vandrel
