#pragma once

#include <algorithm>
#include <functional>

namespace pelk {

/// Whether a list holds the value. With a projection, whether that of one of its elements is the value:
/// `contains(orders, clubId, &Order::clubId)`.
template <class Range, class Value, class Projection = std::identity>
[[nodiscard]] constexpr bool contains(const Range& range, const Value& value, Projection projection = {}) {
    return std::ranges::find(range, value, projection) != std::ranges::end(range);
}

}  // namespace pelk
