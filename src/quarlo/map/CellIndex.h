#pragma once

#include "quarlo/map/Cell.h"

#include <algorithm>
#include <map>
#include <utility>
#include <vector>

namespace quarlo {

/// Finds what stands near a cell without looking at everything on the map.
template <class T>
class CellIndex {
public:
    void insert(Cell cell, T value) { _buckets[bucketOf(cell)].push_back({cell, std::move(value)}); }

    void remove(Cell cell, const T& value) {
        const auto bucket = _buckets.find(bucketOf(cell));
        if (bucket == _buckets.end()) return;
        std::erase_if(bucket->second, [&](const Entry& e) { return e.cell == cell && e.value == value; });
        if (bucket->second.empty()) _buckets.erase(bucket);
    }

    /// Calls `visit(value)` for what stands on cells from `low` up to, but not on, `high`.
    template <class Visit>
    void visit(Cell low, Cell high, Visit visit) const {
        const auto [firstX, firstY] = bucketOf(low);
        const auto [lastX, lastY] = bucketOf(high);
        for (int x = firstX; x <= lastX; ++x) {
            for (auto bucket = _buckets.lower_bound({x, firstY});
                 bucket != _buckets.end() && bucket->first <= std::pair(x, lastY); ++bucket) {
                for (const Entry& entry : bucket->second) {
                    const Cell c = entry.cell;
                    if (c.x >= low.x && c.x < high.x && c.y >= low.y && c.y < high.y) visit(entry.value);
                }
            }
        }
    }

private:
    struct Entry {
        Cell cell;
        T value;
    };
    static constexpr int side = 16;
    static std::pair<int, int> bucketOf(Cell cell) {
        // Shifted, so that division rounds down for negative cells as well.
        constexpr int shift = 1 << 20;
        return {(cell.x + shift * side) / side, (cell.y + shift * side) / side};
    }

    std::map<std::pair<int, int>, std::vector<Entry>> _buckets;
};

}  // namespace quarlo
