#include "vandrel/game/online/ServerEvents.h"

#include <utility>

namespace vandrel {
namespace {

using Type = Schema::Type;

Schema object(std::vector<Schema::Member> members = {}) {
    return {.vartype = Type::object, .props = std::move(members)};
}
Schema listOf(Schema element) { return {.vartype = Type::list, .elements = {std::move(element)}}; }
Schema byId(Schema element) { return {.vartype = Type::object, .elements = {std::move(element)}}; }
Schema maybe(Schema schema) {
    schema.required = false;
    return schema;
}

std::map<std::string, Schema> makeSchemas() {
    using E = ServerEvents;
    const Schema text{Type::text}, number{Type::number}, flag{Type::flag};
    const Schema anyObject = object();
    const Schema texts = listOf(text);

    const Schema account = object({{"userid", text}, {"secret", text}});
    // The checksum tells apart what this device has sent from what came from another one.
    const Schema signature =
        object({{"timestamp", maybe(number)}, {"level", maybe(number)}, {"checksum", maybe(text)}});
    const Schema time{.vartype = Type::number, .badValues = {0}};
    // Who is badly known on one network is still a friend.
    Schema networkUser = maybe(object({{"uid", text}, {"uname", text}}));
    networkUser.costsItself = true;
    const Schema billboard =
        object({{"text", maybe(text)}, {"styleIndex", maybe(number)}, {"fontIndex", maybe(number)}});
    // The text may lie in a record of its own, and either name may stand for the sender.
    const Schema said = object({{"message", maybe({Type::anything})},
                                {"date_ts", number},
                                {"senderid", maybe(text)},
                                {"userid", maybe(text)},
                                {"data", maybe(anyObject)}});
    const Schema playerState = object({{"userid", text}, {"data", text}});

    return {
        {E::CREDS, account},
        {E::LOGGEDIN, object({{"userData", object({{"userid", text}, {"code", text}})},
                              {"current_ts", maybe(time)},
                              {"stateSignature", maybe({Type::anything})},
                              {"config", maybe(object({{"data", text}, {"checksum", text}}))}})},
        {E::LOGGEDIN_OTHER_DEVICE, anyObject},
        {E::LOGGEDOUT, anyObject},
        {E::ERROR, object({{"type", text}, {"msg", text}, {"call", maybe(text)}, {"property", maybe(text)}})},
        {E::CONNECTED_SOCNET, object({{"force", maybe(flag)}})},
        {E::RELOGIN_SOCNET, object({{"type", text},
                                    {"uid", text},
                                    {"uname", text},
                                    {"stateSignature", maybe(signature)},
                                    {"credentials", account}})},
        {E::SOC_FRIENDS_REPORTED, anyObject},

        {E::STATE, object({{"data", text}, {"checksum", maybe(text)}})},
        {E::STATE_PUSHED, object({{"checksum", text}})},
        {E::SERVER_TIMESTAMP, object({{"date_ts", number}})},

        {E::REDEEM_CODE,
         object({{"code", text}, {"status", number}, {"error", maybe(text)}, {"payload", maybe(text)}})},
        {E::IAP_VERIFIED, object({{"product_id", text},
                                  {"transaction_id", text},
                                  {"success", flag},
                                  {"permanentError", maybe(flag)}})},
        {E::SCORES, object({{"list", byId(listOf(object({{"level", number}, {"score", number}})))}})},
        {E::SCORE_UPDATED, anyObject},

        {E::FRIENDS, object({{"list", listOf(object({{"userid", text},
                                                     {"clubs", maybe(texts)},
                                                     {"fb", networkUser},
                                                     {"gc", networkUser},
                                                     {"gp", networkUser}}))}})},
        {E::FRIEND_ADDED, anyObject},
        {E::FRIEND_REMOVED, anyObject},
        {E::FRIEND_STATE, playerState},
        {E::PLAYER_STATES, byId(playerState)},
        {E::RANDOM_PLAYERS, object({{"list", listOf(object({{"userid", text}}))}})},
        {E::RND_PLAYERS, object({{"list", listOf(object({{"userid", text}}))}})},

        {E::SHOW_MESSAGE,
         object({{"title", maybe(text)}, {"message", maybe(text)}, {"button", maybe(text)}})},
        {E::NOTIFICATIONS,
         object({{"list",
                  listOf(object({{"id", text}, {"type", text}, {"originid", text}, {"payload", text}}))}})},
        {E::NOTIFICATIONS_DISMISSED, anyObject},
        {E::NOTIFICATION_POSTED, anyObject},
        {E::CHATS, object({{"list", listOf(object({{"chatid", text},
                                                   {"receiverid", text},
                                                   {"unread_count_messages", maybe({Type::anything})}}))}})},
        {E::OPENED_CHAT, object({{"chatid", text}, {"receiverid", maybe(text)}, {"messages", listOf(said)}})},
        {E::CHAT_MESSAGES, object({{"chatid", text}, {"messages", listOf(said)}})},
        {E::CHAT_MESSAGE,
         object(
             {{"chatid", text}, {"message", text}, {"date_ts", maybe(number)}, {"data", maybe(anyObject)}})},
        {E::SENT_CHAT_MESSAGE, object({{"chatid", text}})},

        {E::CLUB_CREATED, object({{"success", flag}, {"clubid", maybe(text)}})},
        {E::CLUB_JOINED, object({{"clubid", text}})},
        {E::CLUB_LEFT, object({{"clubid", text}})},
        {E::CLUB_DATA_SET, object({{"clubid", text}})},
        {E::CLUBS_DATA, object({{"data", byId(object({{"clubid", text},
                                                      {"ownerid", text},
                                                      {"name", text},
                                                      {"description", maybe(text)},
                                                      {"members_amount", maybe(number)},
                                                      {"billboard", maybe(billboard)}}))}})},
        {E::USER_DETAILS, object({{"userid", text}, {"clubs", maybe(texts)}})},
        {E::GROUP_CHAT_JOINED, object({{"clubid", text}, {"chatid", text}, {"messages", listOf(said)}})},
        {E::GROUP_CHAT_LEFT, anyObject},
        {E::GROUP_CHAT_MESSAGE, said},
        {E::GROUP_CHAT_HISTORY, object({{"messages", listOf(said)}})},
    };
}

}  // namespace

const std::map<std::string, Schema>& ServerEvents::schemas() {
    static const std::map<std::string, Schema> schemas = makeSchemas();
    return schemas;
}

}  // namespace vandrel
