#include "vandrel/game/friends/Clubs.h"

#include "vandrel/game/Credentials.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/online/ServerEvents.h"
#include "vandrel/game/player/FriendManager.h"
#include "vandrel/game/player/Player.h"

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

bool isBlank(const std::string& text) { return text.find_first_not_of(" \t\r\n") == std::string::npos; }

}  // namespace

Clubs::Clubs() {
    using E = ServerEvents;
    _server.on(E::USER_DETAILS, [this](const Json& answer) { hearOwnClubs(answer); });
    _server.on(E::CLUBS_DATA, [this](const Json& answer) { hearClubs(answer); });
    _server.on(E::FRIENDS, [this](const Json& answer) {
        _friendsClubs.clear();
        for (const Json& entry : answer["list"])
            _friendsClubs[entry["userid"].get<std::string>()] = clubsIn(entry);
    });
    _server.on(E::CLUB_CREATED, [this](const Json& answer) {
        const std::string clubId = idIn(answer);
        if (answer["success"] != true || clubId.empty()) return;
        player().getClubs()[clubId] = {.owner = credentials().getUserId()};
        request({clubId});
    });
    _server.on(E::CLUB_JOINED, [this](const Json& answer) {
        player().getClubs().try_emplace(idIn(answer));
        quarlo::events().fire(GameEvents::WORTH_SAVING);
        request({idIn(answer)});
    });
    _server.on(E::CLUB_LEFT, [this](const Json& answer) { hearLeft(idIn(answer)); });
    _server.on(E::CLUB_DATA_SET, [this](const Json& answer) { request({idIn(answer)}); });

    _server.on(E::GROUP_CHAT_JOINED, [this](const Json& answer) {
        _chat = {.clubId = idIn(answer), .chatId = answer["chatid"].get<std::string>()};
        _messages[_chat->clubId].clear();
        hearMessages(answer["messages"]);
    });
    _server.on(E::GROUP_CHAT_HISTORY, [this](const Json& answer) { hearMessages(answer["messages"]); });
    _server.on(E::GROUP_CHAT_MESSAGE, [this](const Json& message) {
        if (!_chat) return;
        auto& messages = _messages[_chat->clubId];
        messages.insert(messages.begin(), readClubMessage(message));
        meet({messages.front().userId});
    });
    quarlo::events().addEventHandler(*this, {GameEvents::STARTUP});
}

// Membership and records

void Clubs::handleEvent(const quarlo::Event& /*event*/) { refresh(); }

void Clubs::refresh() {
    const std::string userId = credentials().getUserId();
    if (!userId.empty() && !gameClient().isOffline()) gameClient().getUserDetails(userId);
}

void Clubs::request(const std::vector<std::string>& clubIds) {
    _asked.insert(clubIds.begin(), clubIds.end());
    gameClient().getClubsData(clubIds);
}

void Clubs::hearOwnClubs(const Json& details) {
    if (details["userid"] != credentials().getUserId()) return;
    const std::vector<std::string> list = clubsIn(details);
    const std::set<std::string> clubIds(list.begin(), list.end());
    auto& own = player().getClubs();
    for (const std::string& clubId : clubIds) own.try_emplace(clubId);
    std::erase_if(own, [&](const auto& club) { return !clubIds.contains(club.first); });
    quarlo::events().fire(GameEvents::CLUB_IDS_RECEIVED);
    _asked.clear();
    requestMissing();
}

void Clubs::requestMissing() {
    std::vector<std::string> missing;
    const auto want = [&](const std::string& clubId) {
        if (missing.size() == clubsOnAPage || _clubs.contains(clubId)) return;
        if (_asked.insert(clubId).second) missing.push_back(clubId);
    };
    for (const auto& [clubId, membership] : player().getClubs()) want(clubId);
    for (const auto& [userId, clubIds] : _friendsClubs) {
        for (const std::string& clubId : clubIds) want(clubId);
    }
    if (!missing.empty()) gameClient().getClubsData(missing);
}

void Clubs::hearClubs(const Json& answer) {
    std::set<std::string> owners;
    for (const auto& [clubId, record] : answer["data"].items()) {
        const Club& club = _clubs[clubId] = readClub(record);
        owners.insert(club.ownerId);
    }
    quarlo::events().fire(GameEvents::CLUB_DATA_RECEIVED);
    meet(std::move(owners));
    requestMissing();
}

void Clubs::hearLeft(const std::string& clubId) {
    player().getClubs().erase(clubId);
    player().setLastClubPaymentTimestamp(clubId, std::nullopt);
    quarlo::events().fire(GameEvents::CLUB_IDS_RECEIVED);
    quarlo::events().fire(GameEvents::WORTH_SAVING);
}

const Club* Clubs::getClub(const std::string& clubId) const {
    const auto found = _clubs.find(clubId);
    return found != _clubs.end() ? &found->second : nullptr;
}

const FriendRecord* Clubs::getMember(const std::string& userId) const {
    if (const FriendRecord* known = player().getFriendManager().getFriend(userId)) return known;
    const auto found = _members.find(userId);
    return found != _members.end() ? &found->second : nullptr;
}

void Clubs::meet(std::set<std::string> userIds) {
    userIds.erase(credentials().getUserId());
    std::erase_if(userIds, [this](const std::string& userId) { return getMember(userId) != nullptr; });
    _lookup.find({userIds.begin(), userIds.end()}, [this](const PlayerLookup::Records& found) {
        for (const auto& [userId, record] : found) _members[userId] = record;
        quarlo::events().fire(GameEvents::CLUB_DATA_RECEIVED);
    });
}

// Chats

void Clubs::joinChat(const std::string& clubId) { gameClient().joinGroupChat(clubId); }

void Clubs::leaveChat() {
    if (_chat) gameClient().leaveGroupChat(_chat->chatId);
}

std::optional<std::string> Clubs::getActiveChat() const {
    return _chat ? std::optional(_chat->clubId) : std::nullopt;
}

const std::vector<ClubMessage>& Clubs::getMessages(const std::string& clubId) const {
    static const std::vector<ClubMessage> none;
    const auto found = _messages.find(clubId);
    return found != _messages.end() ? found->second : none;
}

void Clubs::say(const std::string& text) {
    if (!_chat || isBlank(text)) return;
    gameClient().postGroupChat(_chat->chatId, text);
    // The server tells it to the others only.
    auto& messages = _messages[_chat->clubId];
    messages.insert(messages.begin(),
                    {.userId = credentials().getUserId(), .text = text, .time = gameClock().getTime()});
}

void Clubs::requestHistory() {
    if (!_chat) return;
    const auto& messages = getMessages(_chat->clubId);
    if (!messages.empty()) gameClient().getGroupChatHistory(_chat->chatId, messages.back().time);
}

void Clubs::hearMessages(const Json& messages) {
    if (!_chat) return;
    std::set<std::string> senders;
    for (const Json& message : messages) {
        const ClubMessage& said = _messages[_chat->clubId].emplace_back(readClubMessage(message));
        senders.insert(said.userId);
    }
    meet(std::move(senders));
}

}  // namespace vandrel
