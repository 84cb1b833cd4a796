#include "vandrel/game/map/structures/Resident.h"

#include "pelk/base/contains.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/bubbles/FriendBubble.h"
#include "vandrel/game/map/bubbles/MayorBubble.h"
#include "vandrel/game/map/inFront.h"
#include "vandrel/game/map/structures/Structure.h"

#include <utility>

namespace vandrel {

bool Resident::isMayor() const { return pelk::contains(tables().map.mayorsHouse, _home.getId()); }

void Resident::setFriend(std::optional<std::string> friendId, std::optional<FriendRecord> friendData) {
    if (isMayor() || (friendId && _friendId)) return;
    _friendId = std::move(friendId);
    _friendData = std::move(friendData);
    endSign();
    showSign();
}

void Resident::showSign() {
    if (!_home.getMap()) return;
    if (!_bubble && isMayor())
        _bubble = std::make_shared<MayorBubble>(_home.getLayer(), _home.shared_from_this());
    if (!_bubble && _friendId)
        _bubble = std::make_shared<FriendBubble>(_home.getLayer(), _home.shared_from_this(), *_friendId,
                                                 _friendData);
    if (!_bubble) return;
    _bubble->show();
    _bubble->setPriority(_home.getPriority() + InFront::nameTag);
}

void Resident::endSign() { endBubble(_bubble); }

}  // namespace vandrel
