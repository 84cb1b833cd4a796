#pragma once

#include "quarlo/base/GameLoop.h"
#include "vandrel/game/friends/ClubInvitation.h"

#include <deque>
#include <string>
#include <vector>

namespace vandrel {

/// Invites friends to clubs by messages in the chats with them. They go out one after the other: the server
/// takes only so many at a time.
class Invitations {
public:
    enum class Push { no, yes };
    struct Text {
        std::string said;
        ClubInvitation invitation;
        Push push = Push::no;  ///< also to the phones of friends without a chat
    };
    void send(const std::vector<std::string>& friendIds, const Text& text);

private:
    struct Letter {
        std::string friendId;
        Text text;
    };
    void sendNext();

    std::deque<Letter> _letters;
    quarlo::GameLoop _sending;
};

}  // namespace vandrel
