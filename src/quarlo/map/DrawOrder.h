#pragma once

#include "quarlo/map/MapGeometry.h"

#include <vector>

namespace quarlo {

/// What stands on a map and what moves across it, from the back to the front. Screen height alone doesn't do:
/// buildings cover several cells and hide what is behind them. So for each it is known who must be drawn
/// before, and the order follows from that.
struct DrawOrder {
    struct Object {
        Cell anchor;
        Footprint footprint;
        /// The object's height in cells: so far it hides what is behind.
        int verticalSize = 5;
    };

    /// Ranks count from 1. Only objects that share ground can be behind each other in a ring, and only they
    /// may end up in the wrong order.
    std::vector<int> objectRanks;
    std::vector<int> cellRanks;  ///< for every cell of the map; 0 where nothing moves
    int highestRank = 0;
};

/// Something may move on `cells`. It takes the least time when they come from the back to the front.
[[nodiscard]] DrawOrder findDrawOrder(const MapGeometry& geometry,
                                      const std::vector<DrawOrder::Object>& objects,
                                      const std::vector<Cell>& cells);

/// Whether `a` stands where the picture of `b` can hide it.
[[nodiscard]] bool isBehind(const DrawOrder::Object& a, const DrawOrder::Object& b);

}  // namespace quarlo
