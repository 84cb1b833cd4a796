#pragma once

#include "vandrel/game/map/RoadDesignElement.h"

#include <cstddef>
#include <map>
#include <memory>
#include <utility>
#include <vector>

namespace vandrel {

/// Arrows on the road that show a way. Arrows of an old way are used again for the next one.
class RouteArrows {
public:
    using Arrow = std::shared_ptr<RoadDesignElement>;

    explicit RouteArrows(quarlo::Map& map) : _map(map) {}
    ~RouteArrows();

    /// For a way that comes from one direction and leaves to another. nullptr where it would turn back on the
    /// spot.
    Arrow place(quarlo::Cell cell, int from, int to);
    void clear();
    /// The arrows of the way shown now, in the order in which they were placed.
    [[nodiscard]] const std::vector<Arrow>& getShown() const { return _shown; }

private:
    struct Look {
        std::vector<Arrow> made;
        std::size_t shown = 0;
    };

    quarlo::Map& _map;
    std::map<std::pair<int, int>, Look> _looks;
    std::vector<Arrow> _shown;
};

}  // namespace vandrel
