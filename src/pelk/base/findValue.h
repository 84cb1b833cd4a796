#pragma once

#include <optional>

namespace pelk {

/// What a map holds for the key; nullptr when it has nothing.
template <class Map, class Key>
[[nodiscard]] const typename Map::mapped_type* findIn(const Map& map, const Key& key) {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}

/// A copy of it, or nothing: `findValue(prices, id).value_or(100)`.
template <class Map, class Key>
[[nodiscard]] std::optional<typename Map::mapped_type> findValue(const Map& map, const Key& key) {
    const auto* found = findIn(map, key);
    return found ? std::optional<typename Map::mapped_type>(*found) : std::nullopt;
}

}  // namespace pelk
