#pragma once

#include "pelk/text/TextBox.h"
#include "quarlo/map/Cell.h"

#include <memory>

namespace quarlo {

class Map;

/// Stands in the draw order for a cell that something moves across.
class CellPrioritySetter {
public:
    /// Writes each cell's priority on the map.
    static constexpr bool DEBUG_MODE = false;

    CellPrioritySetter(Map& map, Cell cell) : _map(&map), _cell(cell) {}

    [[nodiscard]] Cell getCell() const { return _cell; }
    void setPriority(double priority);

private:
    void showPriority(double priority);

    Map* _map;
    Cell _cell;
    std::unique_ptr<pelk::TextBox> _label;
};

}  // namespace quarlo
