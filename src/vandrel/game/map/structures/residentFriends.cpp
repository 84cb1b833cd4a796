#include "vandrel/game/map/structures/residentFriends.h"

#include "pelk/base/contains.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"

#include <memory>

namespace vandrel {

ResidentFriends getResidentFriends() {
    const FriendManager::Friends friends = friendManager().getFriends();
    if (friends.empty()) return {};
    ResidentFriends residents;
    for (const auto& structure : city().getMapObjects()) {
        const bool isHome = std::dynamic_pointer_cast<Building>(structure) && !structure->isGrayBuilding();
        const auto& resident = structure->getResident().getFriend();
        if (isHome && resident) residents.occupied.push_back(*resident);
    }
    for (const auto& [userId, record] : friends) {
        if (!pelk::contains(residents.occupied, userId)) residents.unoccupied.push_back(userId);
    }
    return residents;
}

}  // namespace vandrel
