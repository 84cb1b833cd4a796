/*
 * Overlays one JSON value on another recursively; where the two aren't both objects or both
 * arrays, the overlay replaces the base whole, null included.
 */
#include "quarlo/base/merge.h"

namespace quarlo {

using pelk::Json;

Json merge(Json base, const Json& changes) {
    if (base.is_object() && changes.is_object()) {
        for (const auto& [key, value] : changes.items()) {
            Json& member = base[key];
            member = merge(std::move(member), value);
        }
        return base;
    }
    if (base.is_array() && changes.is_array()) {
        for (std::size_t i = 0; i < changes.size(); ++i) {
            // One new slot is enough, as the index rises by one: [1] under [5, 6] grows once and
            // becomes [5, 6].
            if (i == base.size()) base.emplace_back();
            base[i] = merge(std::move(base[i]), changes[i]);
        }
        return base;
    }
    return changes;
}

}  // namespace quarlo
