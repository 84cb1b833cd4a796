#include "quarlo/base/strings.h"
#include "quarlo/base/textOf.h"
#include "quarlo/device/System.h"
#include "quarlo/log/Logger.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/online/ServerCalls.h"
#include "vandrel/game/online/ServerDataValidator.h"

#include <utility>

namespace vandrel {
namespace {

using pelk::Json;
using CALL = ServerCalls::CALL;

constinit const quarlo::Logger callsLog(GameClient::kClassName);

Json deviceRecord() {
    return {{"deviceid", quarlo::system().getDeviceId()}, {"platform", quarlo::system().getPlatformId()}};
}

Json recordOf(const GameClient::Billboard& billboard) {
    return {
        {"text", billboard.text}, {"styleIndex", billboard.styleIndex}, {"fontIndex", billboard.fontIndex}};
}

void addIfAny(Json& payload, const char* name, const Json& value) {
    if (!value.is_null()) payload[name] = value;
}

}  // namespace

void GameClient::call(const std::string& name, Json payload) {
    if (const auto schema = ServerCalls::schemas().find(name); schema != ServerCalls::schemas().end()) {
        ServerDataValidator::Result result =
            ServerDataValidator::validate(std::move(payload), schema->second);
        if (!result.status) {
            callsLog.error("Incorrect call data!", name + ":", result.msg);
            // Their answers are waited for.
            if (name == CALL::LOGIN) refuse(name, "InvalidCreds", result.msg);
            if (name == CALL::GET_FRIEND_STATE) refuse(name, "InvalidCall", result.msg);
            return;
        }
        payload = std::move(result.data);
    }
    _socket.emit(name, quarlo::jsonText(payload));
}

// The account

void GameClient::registerDevice() { call(CALL::REGISTER, deviceRecord()); }

void GameClient::login(const std::string& userId, const std::string& secret,
                       const std::optional<std::string>& configChecksum) {
    Json payload = {{"userid", userId}, {"secret", secret}};
    if (configChecksum) payload["configChecksum"] = *configChecksum;
    call(CALL::LOGIN, payload);
}

void GameClient::relogin(Json data) {
    data["isRelogin"] = true;
    call(CALL::LOGIN, std::move(data));
}

void GameClient::logout() { call(CALL::LOGOUT, Json::object()); }

void GameClient::connectSocnet(const std::string& network, const std::string& uid, const std::string& name,
                               Force force) {
    call(CALL::CONNECT_SOCNET,
         {{"type", network}, {"uid", uid}, {"uname", name}, {"force", force == Force::yes}});
}

void GameClient::reportSocFriends(const std::string& network, const std::vector<std::string>& uids) {
    call(CALL::REPORT_SOC_FRIENDS, {{"type", network}, {"uids", uids}});
}

void GameClient::reportInterest(const std::string& gender) {
    call(CALL::REPORT_INTEREST, {{"gender", gender}});
}

void GameClient::reportInterest(double latitude, double longitude) {
    call(CALL::REPORT_INTEREST, {{"latitude", latitude}, {"longitude", longitude}});
}

void GameClient::registerRemoteNotification(const std::string& token) {
    Json payload = deviceRecord();
    payload["token"] = token;
    call(CALL::REGISTER_REMOTE_NOTIFICATION, payload);
}

// The city

void GameClient::pushState(const std::string& save, const std::string& checksum) {
    // A whole city: base64 needs no escaping, and each look at it or copy would cost the frame its time.
    std::string json;
    json.reserve(save.size() + checksum.size() + 30);
    json.append(R"({"data":")").append(save).append(R"(","checksum":")").append(checksum).append(R"("})");
    _socket.emit(CALL::PUSH_STATE, json);
}

void GameClient::pullState() { call(CALL::PULL_STATE, Json::object()); }
void GameClient::getServerTimestamp() { call(CALL::SERVER_TIMESTAMP, Json::object()); }

// Rewards

void GameClient::sendRedeemCode(const std::string& code) { call(CALL::REDEEM_CODE, {{"code", code}}); }

void GameClient::sendInappVerificationRequest(const Purchase& purchase) {
    const Json transaction = {{"transaction_id", purchase.transactionId},
                              {"receipt", purchase.receipt},
                              {"signature", purchase.signature},
                              {"product_id", purchase.productId}};
    call(CALL::IAP,
         {{"transaction", transaction}, {"platform", quarlo::system().getPlatformId()}, {"sandbox", false}});
}

void GameClient::setScore(int chapter, double score) {
    call(CALL::SET_SCORE, {{"level", chapter}, {"score", score}});
}

void GameClient::getScores(const std::vector<std::string>& userIds) {
    call(CALL::GET_SCORES, {{"userids", userIds}});
}

// Other players

void GameClient::getFriends() { call(CALL::GET_FRIENDS, Json::object()); }
void GameClient::addFriend(const std::string& userId) { call(CALL::ADD_FRIEND, {{"userid", userId}}); }
void GameClient::removeFriend(const std::string& userId) { call(CALL::REMOVE_FRIEND, {{"userid", userId}}); }

void GameClient::getFriendState(const std::string& userId) {
    call(CALL::GET_FRIEND_STATE, {{"userid", userId}});
}

void GameClient::getPlayerStates(const std::vector<std::string>& userIds,
                                 const std::vector<std::string>& filter) {
    call(CALL::GET_PLAYER_STATES, {{"userids", userIds}, {"filter", filter}});
}

void GameClient::getRndPlayers(const Strangers& wanted) {
    Json payload = {{"number", wanted.number}, {"type", "fb"}, {"genders", wanted.genders}};
    if (wanted.near) {
        payload["location"] = {{"latitude", wanted.near->latitude}, {"longitude", wanted.near->longitude}};
    }
    call(CALL::GET_RND_PLAYERS, payload);
}

void GameClient::getRandomPlayers(const std::string& type, int number, const std::string& interest) {
    call(CALL::GET_RANDOM_PLAYERS, {{"type", type}, {"number", number}, {"interest", interest}});
}

// Messages

void GameClient::getNotifications() { call(CALL::GET_NOTIFICATIONS, Json::object()); }

void GameClient::postNotification(const std::string& type, const std::string& receiverId,
                                  const Json& payload) {
    call(CALL::POST_NOTIFICATION,
         {{"type", type}, {"receiverid", receiverId}, {"payload", quarlo::jsonText(payload)}});
}

void GameClient::dismissNotifications(const std::vector<std::string>& ids) {
    call(CALL::DISMISS_NOTIFICATIONS, {{"ids", ids}});
}

void GameClient::getChats() { call(CALL::GET_CHATS, Json::object()); }

void GameClient::openChat(const std::string& receiverId) {
    call(CALL::OPEN_CHAT, {{"receiverid", receiverId}});
}

void GameClient::getChatMessages(const std::string& chatId, int count, double beforeTime) {
    call(CALL::GET_CHAT_MESSAGES,
         {{"chatid", chatId}, {"messages_count", count}, {"messages_before_ts", beforeTime}});
}

void GameClient::sendChatMessage(const std::string& chatId, const std::string& message, const Json& data) {
    Json payload = {{"chatid", chatId}, {"message", message}};
    addIfAny(payload, "data", data);
    call(CALL::SEND_CHAT_MESSAGE, payload);
}

void GameClient::sendPush(const std::string& receiverId, PUSH_TYPES type) {
    call(CALL::SEND_PUSH, {{"receiverid", receiverId}, {"type", static_cast<int>(type)}});
}

void GameClient::sendPushv1(const std::string& receiverId, PUSH_TYPES type) {
    call(CALL::SEND_PUSH_V1, {{"receiverid", receiverId}, {"type", static_cast<int>(type)}});
}

// Clubs

bool GameClient::createClub(const std::string& name, const std::string& description,
                            const Billboard& billboard) {
    constexpr std::size_t longestRefused = 3;
    if (quarlo::withoutSpaces(name).size() <= longestRefused) return false;
    call(CALL::CREATE_CLUB,
         {{"name", name}, {"description", description}, {"billboard", recordOf(billboard)}});
    return true;
}

void GameClient::joinClub(const std::string& clubId) { call(CALL::JOIN_CLUB, {{"clubid", clubId}}); }
void GameClient::leaveClub(const std::string& clubId) { call(CALL::LEAVE_CLUB, {{"clubid", clubId}}); }

void GameClient::setClubData(const std::string& clubId, const std::optional<std::string>& description,
                             const std::optional<Billboard>& billboard) {
    Json data = Json::object();
    if (description) data["description"] = *description;
    if (billboard) data["billboard"] = recordOf(*billboard);
    call(CALL::SET_CLUB_DATA, {{"clubid", clubId}, {"data", data}});
}

void GameClient::getClubsData(const std::vector<std::string>& clubIds) {
    call(CALL::GET_CLUBS_DATA, {{"clubids", clubIds}});
}

void GameClient::getUserDetails(const std::string& userId) {
    call(CALL::GET_USER_DETAILS, {{"userid", userId}});
}

void GameClient::joinGroupChat(const std::string& clubId) {
    callsLog.info(CALL::JOIN_GROUP_CHAT, clubId);
    call(CALL::JOIN_GROUP_CHAT, {{"clubid", clubId}});
}

void GameClient::leaveGroupChat(const std::string& chatId) {
    callsLog.info(CALL::LEAVE_GROUP_CHAT, chatId);
    call(CALL::LEAVE_GROUP_CHAT, {{"chatid", chatId}});
}

void GameClient::postGroupChat(const std::string& chatId, const std::string& message, const Json& data) {
    Json payload = {{"chatid", chatId}, {"message", message}};
    addIfAny(payload, "data", data);
    callsLog.info(CALL::POST_GROUP_CHAT, payload);
    call(CALL::POST_GROUP_CHAT, payload);
}

void GameClient::getGroupChatHistory(const std::string& chatId, double beforeTime) {
    callsLog.info(CALL::GET_GROUP_CHAT_HISTORY, chatId, beforeTime);
    call(CALL::GET_GROUP_CHAT_HISTORY,
         {{"chatid", chatId}, {"messages_before_ts", beforeTime}, {"messages_count", MESSAGE_COUNT_TO_GET}});
}

}  // namespace vandrel
