#include "vandrel/game/online/ServerDataValidator.h"

#include "pelk/base/contains.h"
#include "quarlo/log/Logger.h"

#include <iterator>
#include <optional>
#include <utility>
#include <vector>

namespace vandrel {
namespace {

using pelk::Json;
using Type = Schema::Type;

constinit const quarlo::Logger serverDataValidatorLog(ServerDataValidator::kClassName);

/// What is wrong, if anything.
using Mistake = std::optional<std::string>;
Mistake reduce(Json& value, const Schema& schema);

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
    return value == "" || pelk::contains(schema.badValues, value);
}

Mistake reduceNamed(Json& value, const std::string& name, const Schema& schema) {
    if (!hasType(value, schema.vartype)) return name + " is not a " + nameOf(schema.vartype);
    if (isBad(value, schema)) return name + " is bad";
    return reduce(value, schema);
}

Mistake reduceProps(Json& object, const Schema& schema) {
    Json kept = Json::object();
    for (const auto& [name, member] : schema.props) {
        const auto found = object.find(name);
        const bool isAbsent = found == object.end() || found->is_null();
        const bool isLeftOut = !member.required && (isAbsent || isBad(*found, member));
        if (isAbsent && !isLeftOut) return name + " is missing";
        if (!isLeftOut) {
            const Mistake wrong = reduceNamed(*found, name, member);
            if (wrong && !member.costsItself) return wrong;
            if (wrong) {
                serverDataValidatorLog.warn("Left out:", name + ",", *wrong);
            } else {
                kept[name] = std::move(*found);
            }
        }
        if (found != object.end()) object.erase(found);
    }
    if (schema.redundant) kept.update(object);
    object = std::move(kept);
    return std::nullopt;
}

void keepFitting(Json& table, const Schema& element) {
    for (auto value = table.begin(); value != table.end();) {
        const Mistake wrong = reduceNamed(*value, "An element", element);
        if (wrong) serverDataValidatorLog.warn("Left out of a list:", *wrong);
        value = wrong ? table.erase(value) : std::next(value);
    }
}

/// Leaves in the value what the schema names.
Mistake reduce(Json& value, const Schema& schema) {
    if (!schema.elements.empty()) keepFitting(value, schema.elements.front());
    return schema.props.empty() ? std::nullopt : reduceProps(value, schema);
}

}  // namespace

ServerDataValidator::Result ServerDataValidator::validate(Json payload, const Schema& schema) {
    const Mistake wrong =
        hasType(payload, schema.vartype) ? reduce(payload, schema) : "Validator or data are empty";
    if (wrong) return {.msg = *wrong, .data = {}};
    return {.status = true, .msg = {}, .data = std::move(payload)};
}

}  // namespace vandrel
