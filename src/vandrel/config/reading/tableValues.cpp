#include "vandrel/config/reading/tableValues.h"

#include <algorithm>
#include <cctype>
#include <utility>

namespace vandrel {
namespace {

template <typename Number>
bool readPair(const Json& value, Number& first, Number& second) {
    Number a{}, b{};
    if (!value.is_array() || value.size() != 2 || !readValue(value[0], a) || !readValue(value[1], b))
        return false;
    first = a;
    second = b;
    return true;
}

}  // namespace

std::string inCapitals(std::string id) {
    std::ranges::transform(id, id.begin(), [](unsigned char c) { return std::toupper(c); });
    return id;
}

bool readValue(const Json& value, double& target) {
    const std::optional<double> number = pelk::asNumber(value);
    if (number) target = *number;
    return number.has_value();
}

bool readValue(const Json& value, int& target) {
    if (!value.is_number_integer()) return false;
    const auto number = value.get<long long>();
    if (!std::in_range<int>(number)) return false;
    target = static_cast<int>(number);
    return true;
}

bool readValue(const Json& value, bool& target) {
    if (!value.is_boolean()) return false;
    target = value.get<bool>();
    return true;
}

bool readValue(const Json& value, std::string& target) {
    if (!value.is_string()) return false;
    target = value.get<std::string>();
    return true;
}

bool readValue(const Json& value, pelk::Vec2& target) { return readPair(value, target.x, target.y); }
bool readValue(const Json& value, pelk::Size& target) { return readPair(value, target.width, target.height); }
bool readValue(const Json& value, quarlo::Cell& target) { return readPair(value, target.x, target.y); }

bool readValue(const Json& value, quarlo::Footprint& target) {
    quarlo::Footprint size;
    if (!readPair(value, size.width, size.height) || std::min(size.width, size.height) < 1 ||
        std::max(size.width, size.height) > longestSide) {
        return false;
    }
    target = size;
    return true;
}

bool readValue(const Json& value, GameText& target) {
    if (!value.is_object() || value.size() != 1 || !value.begin()->is_string()) return false;
    target = {value.begin().key(), value.begin()->get<std::string>()};
    return true;
}

bool readValue(const Json& value, HsvShift& target) {
    std::vector<double> parts;
    if (!readValue(value, parts) || parts.size() < 3 || parts.size() > 4) return false;
    target = {parts[0], parts[1], parts[2], parts.size() == 4 ? parts[3] : 1};
    return true;
}

bool readValue(const Json& value, pelk::Rect& target) {
    std::vector<double> sides;
    if (!readValue(value, sides) || sides.size() != 4) return false;
    target = {sides[0], sides[1], sides[2], sides[3]};
    return true;
}

bool readValue(const Json& value, Json& target) {
    if (value.is_object()) target = value;
    return value.is_object();
}

}  // namespace vandrel
