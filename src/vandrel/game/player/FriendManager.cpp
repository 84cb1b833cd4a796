#include "vandrel/game/player/FriendManager.h"

#include "quarlo/base/merge.h"

namespace vandrel {

pelk::Json FriendManager::getFriends() const { return quarlo::merge(_friends, _extraFriends); }

const pelk::Json* FriendManager::getFriend(const std::string& userId) const {
    const pelk::Json* own = pelk::findMember(_friends, userId);
    return own ? own : pelk::findMember(_extraFriends, userId);
}

pelk::Json FriendManager::serialize() const { return {{"friends", _friends}}; }

void FriendManager::deserialize(const quarlo::SavedRecord& record) {
    pelk::Json friends;
    if (record.read("friends", friends) && friends.is_object()) _friends = std::move(friends);
}

}  // namespace vandrel
