#pragma once

#include <optional>

namespace pelk {

/// What a map holds for the key; nothing when it has none.
template <class Map, class Key>
[[nodiscard]] std::optional<typename Map::mapped_type> findValue(const Map& map, const Key& key) {
    const auto found = map.find(key);
    return found == map.end() ? std::nullopt : std::optional(found->second);
}

}  // namespace pelk
