#include "vandrel/game/online/Schema.h"

#include "quarlo/log/Logger.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

using pelk::Json;
using Type = Schema::Type;

constinit const quarlo::Logger logger("vandrel.game.online.Schema");

bool hasType(const Json& value, Type type) {
    switch (type) {
        case Type::text:
            return value.is_string();
        case Type::number:
            return pelk::asNumber(value).has_value();
        case Type::flag:
            return value.is_boolean();
        case Type::object:
            return value.is_object();
        case Type::list:
            return value.is_array();
        case Type::anything:
            return true;
    }
    return false;
}

const char* nameOf(Type type) {
    switch (type) {
        case Type::text:
            return "string";
        case Type::number:
            return "number";
        case Type::flag:
            return "boolean";
        case Type::object:
        case Type::list:
        case Type::anything:
            break;
    }
    return "table";
}

bool isBad(const Json& value, const Schema& schema) {
    return value == "" || std::ranges::find(schema.badValues, value) != schema.badValues.end();
}

std::optional<std::string> findMisfit(Json& value, const std::string& name, const Schema& schema) {
    if (!hasType(value, schema.type)) return name + " is not a " + nameOf(schema.type);
    if (isBad(value, schema)) return name + " is bad";
    return vandrel::findMisfit(value, schema);
}

std::optional<std::string> keepMembers(Json& object,
                                       const std::vector<std::pair<std::string, Schema>>& members) {
    Json kept = Json::object();
    for (const auto& [name, schema] : members) {
        const auto member = object.find(name);
        const bool isAbsent = member == object.end() || member->is_null();
        if (!schema.isRequired && (isAbsent || isBad(*member, schema))) continue;
        if (isAbsent) return name + " is missing";
        if (auto wrong = findMisfit(*member, name, schema)) {
            if (!schema.costsItself) return wrong;
            logger.warn("Left out:", name + ",", *wrong);
            continue;
        }
        kept[name] = std::move(*member);
    }
    object = std::move(kept);
    return std::nullopt;
}

void keepFitting(Json& table, const Schema& element) {
    for (auto value = table.begin(); value != table.end();) {
        const auto wrong = findMisfit(*value, "An element", element);
        if (wrong) logger.warn("Left out of a list:", *wrong);
        value = wrong ? table.erase(value) : std::next(value);
    }
}

}  // namespace

std::optional<std::string> findMisfit(Json& value, const Schema& schema) {
    if (!hasType(value, schema.type)) return "Validator or data are empty";
    if (!schema.each.empty()) keepFitting(value, schema.each.front());
    return schema.members.empty() ? std::nullopt : keepMembers(value, schema.members);
}

}  // namespace vandrel
