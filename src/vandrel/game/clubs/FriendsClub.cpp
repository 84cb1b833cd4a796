#include "vandrel/game/clubs/FriendsClub.h"

#include "pelk/base/contains.h"
#include "pelk/base/findValue.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/base/whenTownIsFree.h"
#include "vandrel/game/clubs/clubMessages.h"
#include "vandrel/game/clubs/clubUpkeep.h"
#include "vandrel/game/login/Credentials.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/online/ServerEvents.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/game/player/people/Memberships.h"
#include "vandrel/game/save/SyncController.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

using pelk::Json;

constexpr std::size_t clubsOnAPage = 200;

std::string idIn(const Json& answer) { return pelk::readText(answer, "clubid").value_or(""); }

std::vector<std::string> clubsIn(const Json& answer) {
    const Json* clubIds = pelk::findMember(answer, "clubs");
    return clubIds ? clubIds->get<std::vector<std::string>>() : std::vector<std::string>();
}

}  // namespace

FriendsClub::FriendsClub() {
    using E = ServerEvents;
    _server.on(E::USER_DETAILS, [this](const Json& answer) { onReceivedClubIds(answer); });
    _server.on(E::CLUBS_DATA, [this](const Json& answer) { onReceivedClubData(answer); });
    _server.on(E::FRIENDS, [this](const Json& answer) {
        _friendsClubs.clear();
        for (const Json& entry : answer["list"])
            _friendsClubs.push_back({entry["userid"].get<std::string>(), clubsIn(entry)});
        askForClubs();
    });
    _server.on(E::CLUB_CREATED, [this](const Json& answer) {
        const std::string clubId = idIn(answer);
        if (answer["success"] != true || clubId.empty()) return;
        memberships().getClubs()[clubId] = {.owner = credentials().getUserId()};
        request({clubId});
    });
    _server.on(E::CLUB_JOINED, [this](const Json& answer) {
        memberships().getClubs().try_emplace(idIn(answer));
        _left.erase(idIn(answer));
        quarlo::events().fire(GameEvents::CLUB_IDS_RECEIVED);
        quarlo::events().fire(WorthSaving());
        request({idIn(answer)});
    });
    _server.on(E::CLUB_LEFT, [this](const Json& answer) { onClubLeft(idIn(answer)); });
    _server.on(E::CLUB_DATA_SET, [this](const Json& answer) { request({idIn(answer)}); });
    quarlo::events().addEventHandler(*this, {CameOnline::name, AvatarUpdate::name});
}

// Membership and records

void FriendsClub::handleEvent(const quarlo::Event& event) {
    if (const auto* updated = event.as<AvatarUpdate>()) {
        _ownAvatar = updated->picture;
    } else {
        refresh();
    }
}

void FriendsClub::refresh() {
    const std::string userId = credentials().getUserId();
    if (!userId.empty() && !gameClient().isOffline()) gameClient().getUserDetails(userId);
}

void FriendsClub::request(const std::vector<std::string>& clubIds) {
    _asked.insert(clubIds.begin(), clubIds.end());
    gameClient().getClubsData(clubIds);
}

void FriendsClub::onReceivedClubIds(const Json& details) {
    if (details["userid"] != credentials().getUserId()) return;
    const std::vector<std::string> list = clubsIn(details);
    const std::set<std::string> clubIds(list.begin(), list.end());
    auto& own = memberships().getClubs();
    for (const std::string& clubId : clubIds) own.try_emplace(clubId);
    for (const auto& [clubId, membership] : own) {
        if (!clubIds.contains(clubId)) tellIfUnpaid(clubId);  // the answer to the leaving was lost
    }
    std::erase_if(own, [&](const auto& club) { return !clubIds.contains(club.first); });
    quarlo::events().fire(GameEvents::CLUB_IDS_RECEIVED);
    // Also those that are known: others join, leave and rename them.
    _asked.clear();
    askForClubs();
}

void FriendsClub::askForClubs() {
    std::vector<std::string> next;
    const auto want = [&](const std::string& clubId) {
        if (next.size() < clubsOnAPage && _asked.insert(clubId).second) next.push_back(clubId);
    };
    for (const auto& [clubId, membership] : memberships().getClubs()) want(clubId);
    for (const auto& [friendId, clubIds] : _friendsClubs) {
        for (const std::string& clubId : clubIds) want(clubId);
    }
    if (!next.empty()) gameClient().getClubsData(next);
}

void FriendsClub::onReceivedClubData(const Json& answer) {
    std::set<std::string> owners;
    for (const auto& [clubId, record] : answer["data"].items()) {
        const Club& club = _clubs[clubId] = readClub(record);
        owners.insert(club.ownerId);
        // While the player chooses between two cities, this may be the one that knows nothing of the last
        // payments, and has no coins.
        if (club.ownerId == credentials().getUserId() && getSyncController().maySend()) payUpkeep(clubId);
    }
    quarlo::events().fire(GameEvents::CLUB_DATA_RECEIVED);
    meet(std::move(owners));
    askForClubs();
}

/// The player owns this club and pays for the months since the last payment.
void FriendsClub::payUpkeep(const std::string& clubId) {
    if (_unpaid.contains(clubId)) return leave(clubId);  // the server may not have heard it
    // Who sets the device's clock ahead owes nothing for the years between.
    const double now = gameClock().getServerTimestamp().value_or(gameClock().getTime());
    const auto paidAt = memberships().getLastClubPaymentTimestamp(clubId);
    const MiscSettings& misc = tables().misc;
    const Upkeep upkeep = getUpkeep({.sincePaid = now - paidAt.value_or(now),
                                     .coins = wallet().getCoins(),
                                     .period = misc.clubPaymentFrequency,
                                     .price = misc.clubPaymentAmount});
    if (upkeep.paid > 0) wallet().payCoins(upkeep.paid, Wallet::PaySound::none);
    if (!upkeep.isCovered) {
        _unpaid[clubId] = _clubs[clubId].name;
        leave(clubId);
    } else if (!paidAt || upkeep.paid > 0) {
        memberships().setLastClubPaymentTimestamp(clubId, now);
    }
}

void FriendsClub::leave(const std::string& clubId) {
    _left.insert(clubId);
    gameClient().leaveClub(clubId);
}

void FriendsClub::tellIfUnpaid(const std::string& clubId) {
    if (const auto unpaid = _unpaid.extract(clubId))
        whenTownIsFree([name = unpaid.mapped()] { tellUpkeepUnpaid(name); });
}

void FriendsClub::onClubLeft(const std::string& clubId) {
    tellIfUnpaid(clubId);
    memberships().forgetClub(clubId);
    // It may have ended. If not, the record of a club of friends comes again.
    _clubs.erase(clubId);
    _asked.erase(clubId);
    quarlo::events().fire(GameEvents::CLUB_IDS_RECEIVED);
    quarlo::events().fire(WorthSaving());
    askForClubs();
}

bool FriendsClub::isFriendInClub(const std::string& friendId, const std::string& clubId) const {
    const auto found = std::ranges::find(_friendsClubs, friendId, &FriendsClubs::friendId);
    return found != _friendsClubs.end() && pelk::contains(found->clubIds, clubId);
}

const Club* FriendsClub::getClubData(const std::string& clubId) const { return pelk::findIn(_clubs, clubId); }

const FriendRecord* FriendsClub::getMember(const std::string& userId) const {
    const FriendRecord* known = friendManager().getFriend(userId);
    return known ? known : pelk::findIn(_members, userId);
}

void FriendsClub::meet(std::set<std::string> userIds) {
    userIds.erase(credentials().getUserId());
    std::erase_if(userIds, [this](const std::string& userId) { return getMember(userId) != nullptr; });
    _lookup.find({userIds.begin(), userIds.end()}, [this](const PlayerLookup::Records& found) {
        for (const auto& [userId, record] : found) _members[userId] = record;
        quarlo::events().fire(MetMembers());
    });
}

}  // namespace vandrel
