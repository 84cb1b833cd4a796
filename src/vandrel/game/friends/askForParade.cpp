#include "vandrel/game/friends/askForParade.h"

#include "vandrel/game/friends/Inbox.h"
#include "vandrel/game/friends/Outbox.h"
#include "vandrel/game/player/people/FriendMarks.h"

namespace vandrel {

void askForParade(const std::string& friendId) {
    constexpr const char* request = Note::Types::RequestParade;
    friendMarks().setRequestParadeTime(friendId);
    outbox().post(request, friendId, {request});
}

}  // namespace vandrel
