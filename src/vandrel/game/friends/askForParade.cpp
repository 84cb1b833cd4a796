#include "vandrel/game/friends/askForParade.h"

#include "vandrel/game/friends/Inbox.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/player/people/FriendMarks.h"

namespace vandrel {

void askForParade(const std::string& friendId) {
    constexpr const char* request = Note::Types::RequestParade;
    gameClient().postNotification(request, friendId, {request});
    friendMarks().setRequestParadeTime(friendId);
}

}  // namespace vandrel
