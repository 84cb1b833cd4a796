#pragma once

#include "pelk/base/Json.h"
#include "pelk/base/geometry.h"
#include "quarlo/map/Cell.h"
#include "vandrel/config/reading/GameText.h"
#include "vandrel/config/reading/HsvShift.h"

#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

/// How the tables write the values of a record. Each function is false, and leaves `target` alone, when the
/// value has another form.
namespace vandrel {

using pelk::Json;

/// In cells. Nothing in a city is larger or reaches farther, and every cell costs time.
constexpr int longestSide = 64;

[[nodiscard]] bool readValue(const Json& value, double& target);
[[nodiscard]] bool readValue(const Json& value, int& target);
[[nodiscard]] bool readValue(const Json& value, bool& target);
[[nodiscard]] bool readValue(const Json& value, std::string& target);
[[nodiscard]] bool readValue(const Json& value, pelk::Vec2& target);         // [x, y]
[[nodiscard]] bool readValue(const Json& value, pelk::Size& target);         // [width, height]
[[nodiscard]] bool readValue(const Json& value, pelk::Rect& target);         // [left, bottom, right, top]
[[nodiscard]] bool readValue(const Json& value, quarlo::Cell& target);       // [x, y]
[[nodiscard]] bool readValue(const Json& value, quarlo::Footprint& target);  // [width, height]
[[nodiscard]] bool readValue(const Json& value, GameText& target);           // {"KEY": "English text"}
[[nodiscard]] bool readValue(const Json& value, HsvShift& target);  // [hue, saturation, value, alpha]
[[nodiscard]] bool readValue(const Json& value, Json& target);      // an object whose members its user knows

/// An id as it stands in the keys of texts: "library_1" is LIBRARY_1.
[[nodiscard]] std::string inCapitals(std::string id);

template <typename T>
[[nodiscard]] bool readValue(const Json& value, std::optional<T>& target) {
    T present{};
    if (!readValue(value, present)) return false;
    target = std::move(present);
    return true;
}

template <typename T>
[[nodiscard]] bool readValue(const Json& value, std::vector<T>& target) {
    if (!value.is_array()) return false;
    std::vector<T> list;
    for (const Json& entry : value) {
        T& added = list.emplace_back();
        if (!readValue(entry, added)) return false;
    }
    target = std::move(list);
    return true;
}

[[nodiscard]] inline bool readValue(const Json& value, std::set<std::string>& target) {
    std::vector<std::string> entries;
    if (!readValue(value, entries)) return false;
    target = {entries.begin(), entries.end()};
    return true;
}

template <typename T>
[[nodiscard]] bool readValue(const Json& value, std::map<std::string, T>& target) {
    if (!value.is_object()) return false;
    std::map<std::string, T> entries;
    for (const auto& [key, entry] : value.items()) {
        if (!readValue(entry, entries[key])) return false;
    }
    target = std::move(entries);
    return true;
}

}  // namespace vandrel
