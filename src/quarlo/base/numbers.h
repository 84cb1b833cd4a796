#pragma once

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <utility>

namespace quarlo {

/// 1, 0 or -1.
[[nodiscard]] constexpr int sign(double x) { return (x > 0) - (x < 0); }

/// A step of this length towards the target, and never past it.
[[nodiscard]] inline double approach(double start, double target, double amount) {
    const double step = std::abs(amount);
    return start < target ? std::min(start + step, target) : std::max(start - step, target);
}

/// The newest `size` values: the first one goes when there is no room for another.
template <class List, class Value>
List& insertAndShift(List& list, std::size_t size, Value&& value) {
    if (!list.empty() && list.size() >= size) list.erase(list.begin());
    list.push_back(std::forward<Value>(value));
    return list;
}

}  // namespace quarlo
