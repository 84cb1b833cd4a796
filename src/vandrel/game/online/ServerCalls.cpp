#include "vandrel/game/online/ServerCalls.h"

#include <initializer_list>
#include <utility>

namespace vandrel {
namespace {

using Type = Schema::Type;
using Members = std::initializer_list<std::pair<const char*, Type>>;

/// Members that may be there are held against their types, too.
Schema record(Members required, Members optional = {}) {
    Schema schema;
    for (const auto& [name, type] : required) schema.props.push_back({name, {.vartype = type}});
    for (const auto& [name, type] : optional)
        schema.props.push_back({name, {.vartype = type, .required = false}});
    return schema;
}

/// What else belongs to the call goes along unchecked.
Schema withMore(Schema schema) {
    schema.redundant = true;
    return schema;
}

}  // namespace

const std::map<std::string, Schema>& ServerCalls::schemas() {
    static const std::map<std::string, Schema> schemas = {
        {CALL::REGISTER,
         record({{"deviceid", Type::text}, {"platform", Type::text}}, {{"isNew", Type::flag}})},
        {CALL::LOGIN,
         record({{"userid", Type::text}, {"secret", Type::text}},
                {{"isRelogin", Type::flag}, {"stateChecksum", Type::text}, {"configChecksum", Type::text}})},
        {CALL::CONNECT_SOCNET,
         record({{"type", Type::text}, {"uid", Type::text}, {"uname", Type::text}}, {{"force", Type::flag}})},
        {CALL::GET_FRIEND_STATE, record({{"userid", Type::text}})},
        {CALL::OPEN_CHAT, record({{"receiverid", Type::text}})},
        {CALL::GET_CHAT_MESSAGES, withMore(record({{"chatid", Type::text}}))},
        {CALL::SEND_CHAT_MESSAGE, withMore(record({{"chatid", Type::text}, {"message", Type::text}}))}};
    return schemas;
}

}  // namespace vandrel
