#pragma once

#include <algorithm>
#include <utility>

namespace vandrel {

/// How long to wait before something that has failed is tried again: each time twice as long, up to an hour.
class GrowingPause {
public:
    explicit GrowingPause(double firstSeconds) : _first(firstSeconds), _next(firstSeconds) {}

    [[nodiscard]] double take() { return std::exchange(_next, std::min(2 * _next, longestSeconds)); }
    /// It has worked.
    void reset() { _next = _first; }

private:
    static constexpr double longestSeconds = 3600;

    double _first, _next;
};

}  // namespace vandrel
