#pragma once

#include <algorithm>
#include <functional>

namespace pelk {

/// Whether a list holds the value. With a projection, whether that of one of its elements is the value:
/// `contains(orders, clubId, &Order::clubId)`.
template <class List, class Value, class Projection = std::identity>
[[nodiscard]] constexpr bool contains(const List& list, const Value& value, Projection projection = {}) {
    return std::ranges::find(list, value, projection) != std::ranges::end(list);
}

}  // namespace pelk
