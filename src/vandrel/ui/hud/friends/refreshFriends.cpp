#include "vandrel/ui/hud/friends/refreshFriends.h"

#include "vandrel/game/player/FriendManager.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/ui/notifications/SpinnerNotification.h"

#include <memory>

namespace vandrel {

void refreshFriends() {
    player().getFriendManager().refreshFriends();
    if (!player().getFriendManager().isRefreshing()) return;
    const auto spinner = std::make_shared<SpinnerNotification>();
    spinner->turnWhile([] { return player().getFriendManager().isRefreshing(); });
    spinner->queue();
}

}  // namespace vandrel
