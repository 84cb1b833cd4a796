#include "vandrel/game/online/Form.h"

#include "quarlo/log/Logger.h"

#include <utility>

namespace vandrel {
namespace {

using pelk::Json;
using Type = Form::Type;

constinit const quarlo::Logger logger("vandrel.game.online.Form");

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
            break;
    }
    return "table";
}

std::optional<std::string> findMisfit(Json& value, const std::string& name, const Form& form) {
    if (!hasType(value, form.type)) return name + " is not a " + nameOf(form.type);
    if (value == "") return name + " is bad";
    return vandrel::findMisfit(value, form);
}

std::optional<std::string> keepMembers(Json& object,
                                       const std::vector<std::pair<std::string, Form>>& members) {
    Json kept = Json::object();
    for (const auto& [name, form] : members) {
        const auto member = object.find(name);
        const bool isAbsent = member == object.end() || member->is_null();
        if (!form.isRequired && (isAbsent || *member == "")) continue;
        if (isAbsent) return name + " is missing";
        if (auto wrong = findMisfit(*member, name, form)) return wrong;
        kept[name] = std::move(*member);
    }
    object = std::move(kept);
    return std::nullopt;
}

void keepFitting(Json& table, const Form& element) {
    for (auto value = table.begin(); value != table.end();) {
        const auto wrong = findMisfit(*value, "An element", element);
        if (wrong) logger.warn("Left out of a list:", *wrong);
        value = wrong ? table.erase(value) : std::next(value);
    }
}

}  // namespace

std::optional<std::string> findMisfit(Json& value, const Form& form) {
    if (!hasType(value, form.type)) return "Validator or data are empty";
    if (!form.each.empty()) keepFitting(value, form.each.front());
    return form.members.empty() ? std::nullopt : keepMembers(value, form.members);
}

}  // namespace vandrel
