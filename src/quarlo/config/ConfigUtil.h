#pragma once

#include <map>
#include <vector>

namespace quarlo {

/// What tables of the configuration are turned into.
struct ConfigUtil {
    static constexpr const char* kClassName = "quarlo.config.ConfigUtil";

    /// Each key as many times as its number says: {a: 2, b: 1} gives a, a, b.
    template <class Key>
    [[nodiscard]] static std::vector<Key> dictToArray(const std::map<Key, int>& counts) {
        std::vector<Key> keys;
        for (const auto& [key, count] : counts) {
            for (int i = 0; i < count; ++i) keys.push_back(key);
        }
        return keys;
    }
};

}  // namespace quarlo
