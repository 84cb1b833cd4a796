#include "vandrel/game/player/people/FriendManager.h"

#include "quarlo/base/textOf.h"
#include "quarlo/events/Events.h"
#include "quarlo/localization/Localization.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/online/ServerEvents.h"
#include "vandrel/game/player/people/Persona.h"

#include <utility>
#include <vector>

namespace vandrel {
namespace {

using pelk::Json;

/// More than anybody can have: only a forged save lists so many.
constexpr std::size_t mostFriends = 5000;
/// Anybody can make themselves a friend and write much about themselves: this many bytes of it at most lie in
/// the player's save. Whoever is left out comes from the server again.
constexpr std::size_t roomInSave = 300'000;

/// Stands for the player among the friends.
constexpr const char* mayor = "mayor";

FriendManager::Friends readFriends(const quarlo::SavedRecord& friendManager) {
    FriendManager::Friends friends;
    for (const auto& [userId, record] : friendManager.at("friends").json().items()) {
        if (friends.size() == mostFriends) break;
        if (record.is_object()) friends[userId] = readFriendRecord(record);
    }
    return friends;
}

}  // namespace

FriendManager::FriendManager() {
    _server.on(ServerEvents::FRIENDS, [this](const Json& answer) { hearFriends(answer); });
}

FriendManager::Friends FriendManager::getFriends() const {
    Friends all = _friends;
    for (const auto& [userId, record] : _extraFriends) {
        const auto known = all.find(userId);
        all[userId] = known == all.end() ? record : completed(record, known->second);
    }
    return all;
}

const FriendRecord* FriendManager::getFriend(const std::string& userId) const {
    for (const Friends* friends : {&_friends, &_extraFriends}) {
        if (const auto found = friends->find(userId); found != friends->end()) return &found->second;
    }
    return nullptr;
}

std::string FriendManager::retrieveName(const SocialInfo* network, const FriendRecord& record) {
    const auto& name = network && network->uname ? network->uname : record.name;
    return name ? *name : quarlo::tr("ANONYMOUS", "Anonymous").get();
}

std::string FriendManager::retrieveImage(const SocialInfo* network, const FriendRecord& record) {
    return (network ? network->image : record.imageUrl).value_or("");
}

AvatarConfig FriendManager::getAvatarParts(const std::string& userId) const {
    if (userId == mayor) return persona().getAvatarConfig();
    const FriendRecord* record = getFriend(userId);
    return record ? record->avatar : AvatarConfig();
}

void FriendManager::refreshFriends() {
    if (gameClient().isOffline()) return;
    getSpinner().show();
    _isSpinning = true;
    refreshQuietly();
}

void FriendManager::refreshQuietly() {
    if (gameClient().isOffline()) return;
    _isAsking = true;
    gameClient().getFriends();
}

void FriendManager::dropRefresh() {
    if (std::exchange(_isAsking, false)) stopSpinner();
}

/// Others may wait for something else under it.
void FriendManager::stopSpinner() {
    if (std::exchange(_isSpinning, false)) getSpinner().hide();
}

void FriendManager::hearFriends(const Json& answer) {
    _listed.clear();
    for (const Json& entry : answer["list"]) _listed.insert(entry["userid"].get<std::string>());
    if (!std::exchange(_isAsking, false)) return quarlo::events().fire(FRIENDS_LISTED);
    std::erase_if(_friends, [this](const auto& known) { return !_listed.contains(known.first); });
    if (_lookup.isBusy() || _listed.empty()) {
        stopSpinner();
        return quarlo::events().fire(FRIENDS_LISTED);
    }
    _lookup.find({_listed.begin(), _listed.end()}, [this](const Friends& records) { hearRecords(records); });
}

void FriendManager::hearRecords(const Friends& records) {
    for (const auto& [userId, record] : records) {
        // The friendship may have ended meanwhile.
        if (_listed.contains(userId)) _friends[userId] = record;
    }
    if (_lookup.isBusy()) return;
    chooseRemembered();
    stopSpinner();
    quarlo::events().fire(Refreshed{_friends});
}

/// Newcomers push nobody out whom the save holds already.
void FriendManager::chooseRemembered() {
    const std::set<std::string> before = std::exchange(_remembered, {});
    std::size_t room = roomInSave;
    for (const bool isKnown : {true, false}) {
        for (const auto& [userId, record] : _friends) {
            if (before.contains(userId) != isKnown) continue;
            const std::size_t size = userId.size() + quarlo::jsonText(savedFriendRecord(record)).size();
            if (size > room) continue;
            room -= size;
            _remembered.insert(userId);
        }
    }
}

void FriendManager::setGuestFriendManager(const std::string& userId, const Json& playerRecord) {
    _extraFriends = readFriends(quarlo::SavedRecord(playerRecord).at("friendManager"));
    _extraFriends[userId] = readFriendRecord(playerRecord);
    quarlo::events().fire(Refreshed{getFriends()});
}

void FriendManager::setGuestFriendManager() {
    _extraFriends.clear();
    quarlo::events().fire(Refreshed{getFriends()});
}

Json FriendManager::serialize() const {
    Json friends = Json::object();
    for (const auto& [userId, record] : _friends) {
        if (_remembered.contains(userId)) friends[userId] = savedFriendRecord(record);
    }
    return {{"friends", std::move(friends)}};
}

void FriendManager::deserialize(const quarlo::SavedRecord& record) {
    _friends = readFriends(record);
    chooseRemembered();
}

}  // namespace vandrel
