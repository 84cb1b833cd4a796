#include "pelk/base/Json.h"

#include <cmath>
#include <cstdlib>

namespace pelk {
namespace {

/// Copying and writing a document descends into it call by call, so a message that is nothing but brackets
/// would end the game.
constexpr int deepest = 256;

bool isTooDeep(std::string_view text) {
    int depth = 0;
    bool quoted = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        if (c == '"') quoted = !quoted;
        if (quoted) {
            if (c == '\\') ++i;
        } else if (c == '[' || c == '{') {
            if (++depth > deepest) return true;
        } else if (c == ']' || c == '}') {
            --depth;
        }
    }
    return false;
}

std::optional<double> numberFromText(const std::string& text) {
    char* end = nullptr;
    const double value = std::strtod(text.c_str(), &end);
    if (text.empty() || end != text.c_str() + text.size() || !std::isfinite(value)) return std::nullopt;
    return value;
}

}  // namespace

std::optional<Json> parseJson(std::string_view text) {
    if (isTooDeep(text)) return std::nullopt;
    Json document = Json::parse(text, nullptr, false);
    if (document.is_discarded()) return std::nullopt;
    return document;
}

const Json* findMember(const Json& object, std::string_view key) {
    if (!object.is_object()) return nullptr;
    const auto member = object.find(key);
    if (member == object.end() || member->is_null()) return nullptr;
    return &*member;
}

std::optional<double> asNumber(const Json& value, NumericText numericText) {
    if (value.is_number()) {
        const double number = value.get<double>();
        if (std::isfinite(number)) return number;
        return std::nullopt;
    }
    if (numericText == NumericText::accept && value.is_string()) {
        return numberFromText(value.get_ref<const std::string&>());
    }
    return std::nullopt;
}

std::optional<double> readNumber(const Json& object, std::string_view key) {
    const Json* member = findMember(object, key);
    return member ? asNumber(*member) : std::nullopt;
}

std::optional<int> asInt(const Json& value) {
    const std::optional<double> number = asNumber(value);
    if (!number || *number < -2147483648.0 || *number > 2147483647.0 || *number != std::floor(*number)) {
        return std::nullopt;
    }
    return static_cast<int>(*number);
}

std::optional<int> readInt(const Json& object, std::string_view key) {
    const Json* member = findMember(object, key);
    return member ? asInt(*member) : std::nullopt;
}

std::optional<bool> readBool(const Json& object, std::string_view key) {
    const Json* member = findMember(object, key);
    if (!member || !member->is_boolean()) return std::nullopt;
    return member->get<bool>();
}

std::optional<std::string> readText(const Json& object, std::string_view key) {
    const Json* member = findMember(object, key);
    if (!member || !member->is_string()) return std::nullopt;
    return member->get<std::string>();
}

}  // namespace pelk
