#include "quarlo/base/textOf.h"
#include "quarlo/device/System.h"
#include "quarlo/log/Logger.h"
#include "vandrel/game/online/GameClient.h"

#include <utility>

namespace vandrel {
namespace {

using pelk::Json;

constinit const quarlo::Logger logger(GameClient::kClassName);

constexpr int messagesOnAPage = 15;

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

void GameClient::call(const std::string& name, const Json& payload,
                      std::initializer_list<const char*> required) {
    for (const char* text : required) {
        if (payload[text] != "") continue;
        logger.error("Incorrect call data!", name, "without", text);
        return;
    }
    _socket.emit(name, quarlo::jsonText(payload));
}

// The account

void GameClient::registerDevice() { call("register", deviceRecord(), {"deviceid", "platform"}); }

void GameClient::login(const std::string& userId, const std::string& secret,
                       const std::optional<std::string>& configChecksum) {
    Json payload = {{"userid", userId}, {"secret", secret}};
    if (configChecksum) payload["configChecksum"] = *configChecksum;
    call("login", payload, {"userid", "secret"});
}

void GameClient::logout() { call("logout", Json::object()); }

void GameClient::connectSocnet(const std::string& network, const std::string& uid, const std::string& name,
                               Force force) {
    call("connectSocnet", {{"type", network}, {"uid", uid}, {"uname", name}, {"force", force == Force::yes}},
         {"type", "uid", "uname"});
}

void GameClient::reportSocFriends(const std::string& network, const std::vector<std::string>& uids) {
    call("reportSocFriends", {{"type", network}, {"uids", uids}});
}

void GameClient::reportInterest(const std::string& gender) { call("reportInterest", {{"gender", gender}}); }

void GameClient::reportInterest(double latitude, double longitude) {
    call("reportInterest", {{"latitude", latitude}, {"longitude", longitude}});
}

void GameClient::registerRemoteNotification(const std::string& token) {
    Json payload = deviceRecord();
    payload["token"] = token;
    call("registerRemoteNotification", payload);
}

// The city

void GameClient::pushState(const std::string& save, const std::string& checksum) {
    // A whole city: base64 needs no escaping, and each look at it or copy would cost the frame its time.
    std::string json;
    json.reserve(save.size() + checksum.size() + 30);
    json.append(R"({"data":")").append(save).append(R"(","checksum":")").append(checksum).append(R"("})");
    _socket.emit("pushState", json);
}

void GameClient::pullState() { call("pullState", Json::object()); }
void GameClient::getServerTimestamp() { call("getCurrentTime", Json::object()); }

// Rewards

void GameClient::sendRedeemCode(const std::string& code) { call("redeemCode", {{"code", code}}); }

void GameClient::sendInappVerificationRequest(const Purchase& purchase) {
    const Json transaction = {{"transaction_id", purchase.transactionId},
                              {"receipt", purchase.receipt},
                              {"signature", purchase.signature},
                              {"product_id", purchase.productId}};
    call("iap",
         {{"transaction", transaction}, {"platform", quarlo::system().getPlatformId()}, {"sandbox", false}});
}

void GameClient::setScore(int chapter, double score) {
    call("setScore", {{"level", chapter}, {"score", score}});
}

void GameClient::getScores(const std::vector<std::string>& userIds) {
    call("getScores", {{"userids", userIds}});
}

// Other players

void GameClient::getFriends() { call("getFriends", Json::object()); }
void GameClient::addFriend(const std::string& userId) { call("addFriend", {{"userid", userId}}); }
void GameClient::removeFriend(const std::string& userId) { call("removeFriend", {{"userid", userId}}); }

void GameClient::getFriendState(const std::string& userId) {
    call("getFriendState", {{"userid", userId}}, {"userid"});
}

void GameClient::getPlayerStates(const std::vector<std::string>& userIds,
                                 const std::vector<std::string>& filter) {
    call("getPlayersStates", {{"userids", userIds}, {"filter", filter}});
}

void GameClient::getRndPlayers(const Strangers& wanted) {
    Json payload = {{"number", wanted.number}, {"type", "fb"}, {"genders", wanted.genders}};
    if (wanted.near) {
        payload["location"] = {{"latitude", wanted.near->latitude}, {"longitude", wanted.near->longitude}};
    }
    call("getRndPlayers", payload);
}

// Messages

void GameClient::getNotifications() { call("getNotifications", Json::object()); }

void GameClient::postNotification(const std::string& type, const std::string& receiverId,
                                  const Json& payload) {
    call("postNotification",
         {{"type", type}, {"receiverid", receiverId}, {"payload", quarlo::jsonText(payload)}});
}

void GameClient::dismissNotifications(const std::vector<std::string>& ids) {
    call("dismissNotifications", {{"ids", ids}});
}

void GameClient::getChats() { call("getChats", Json::object()); }

void GameClient::openChat(const std::string& receiverId) {
    call("openChat", {{"receiverid", receiverId}}, {"receiverid"});
}

void GameClient::getChatMessages(const std::string& chatId, int count, double beforeTime) {
    call("getChatMessages",
         {{"chatid", chatId}, {"messages_count", count}, {"messages_before_ts", beforeTime}}, {"chatid"});
}

void GameClient::sendChatMessage(const std::string& chatId, const std::string& message, const Json& data) {
    Json payload = {{"chatid", chatId}, {"message", message}};
    addIfAny(payload, "data", data);
    call("sendChatMessage", payload, {"chatid", "message"});
}

void GameClient::sendPushv1(const std::string& receiverId, Push type) {
    call("sendPushv1", {{"receiverid", receiverId}, {"type", static_cast<int>(type)}});
}

// Clubs

void GameClient::createClub(const std::string& name, const std::string& description,
                            const Billboard& billboard) {
    call("createClub", {{"name", name}, {"description", description}, {"billboard", recordOf(billboard)}});
}

void GameClient::joinClub(const std::string& clubId) { call("joinClub", {{"clubid", clubId}}); }
void GameClient::leaveClub(const std::string& clubId) { call("leaveClub", {{"clubid", clubId}}); }

void GameClient::setClubData(const std::string& clubId, const std::optional<std::string>& description,
                             const std::optional<Billboard>& billboard) {
    Json data = Json::object();
    if (description) data["description"] = *description;
    if (billboard) data["billboard"] = recordOf(*billboard);
    call("setClubData", {{"clubid", clubId}, {"data", data}});
}

void GameClient::getClubsData(const std::vector<std::string>& clubIds) {
    call("getClubsData", {{"clubids", clubIds}});
}

void GameClient::getUserDetails(const std::string& userId) { call("getUserDetails", {{"userid", userId}}); }

void GameClient::joinGroupChat(const std::string& clubId) { call("joinGroupChat", {{"clubid", clubId}}); }
void GameClient::leaveGroupChat(const std::string& chatId) { call("leaveGroupChat", {{"chatid", chatId}}); }

void GameClient::postGroupChat(const std::string& chatId, const std::string& message, const Json& data) {
    Json payload = {{"chatid", chatId}, {"message", message}};
    addIfAny(payload, "data", data);
    call("postGroupChat", payload);
}

void GameClient::getGroupChatHistory(const std::string& chatId, double beforeTime) {
    call("getGroupChatHistory",
         {{"chatid", chatId}, {"messages_before_ts", beforeTime}, {"messages_count", messagesOnAPage}});
}

}  // namespace vandrel
