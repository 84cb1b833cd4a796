#pragma once

#include "quarlo/base/GameLoop.h"
#include "vandrel/game/friends/ClubInvitation.h"

#include <deque>
#include <string>
#include <vector>

namespace vandrel {

/// Invites friends to clubs by messages in the chats with them. They go out one after the other: the server
/// takes only so many at a time, and a friend may need a chat first.
class Invitations {
public:
    enum class Push { no, yes };
    struct Text {
        std::string said;
        ClubInvitation invitation;
        Push push = Push::no;  ///< to the friend's phone
    };
    void send(const std::vector<std::string>& friendIds, const Text& text);

private:
    struct Letter {
        std::string friendId;
        Text text;
        double waited = 0;  ///< seconds for the chat; 0 before it was asked for
    };
    void sendNext(double seconds);
    void tellUnreached();

    std::deque<Letter> _letters;
    std::vector<std::string> _unreached;  ///< ids of friends
    quarlo::GameLoop _sending;
};

}  // namespace vandrel
