#include "vandrel/ui/hud/friends/refreshFriends.h"

#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/ui/notifications/SpinnerNotification.h"

#include <memory>

namespace vandrel {

void refreshFriends() {
    friendManager().refreshFriends();
    if (!friendManager().isRefreshing()) return;
    const auto spinner = std::make_shared<SpinnerNotification>();
    spinner->turnWhile([] { return friendManager().isRefreshing(); });
    spinner->queue();
}

}  // namespace vandrel
