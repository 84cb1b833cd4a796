/*
 * Lines children up in cells, row by row in their own order. `measure` adds cells and gaps up to
 * the size of the whole, and `placeChildren` walks the same cells from the edge where the flow
 * begins. Both take their sizes from `cellOf`, which keeps the measured room and the places in
 * step.
 */
#include "quarlo/nui/panels/Grid.h"

#include "quarlo/nui/Extent.h"

#include <algorithm>
#include <cassert>
#include <utility>

namespace quarlo::nui {
namespace {

pelk::Size times(pelk::Size size, double factor) { return {size.width * factor, size.height * factor}; }

}  // namespace

Grid::Grid(Body body, const std::string& scaler, const Settings& settings)
    : Panel(std::move(body)),
      _flow(settings.flow),
      _columns(static_cast<std::size_t>(std::max(settings.columns, 1))),
      _rows(settings.rows),
      _gaps(times(settings.gaps, factorOf(scaler))) {
    // Where asserts are off, one column is still kept, because `getRowCount` divides by the
    // number.
    assert(settings.columns >= 1);
    if (settings.cell) _cell = times(*settings.cell, factorOf(scaler));
}

std::size_t Grid::getRowCount() const {
    // Rounds up: 7 children in 3 columns give (7 + 2) / 3 = 3 rows. With a fixed number of rows,
    // children beyond them are neither measured nor placed.
    return _rows > 0 ? static_cast<std::size_t>(_rows) : (getChildren().size() + _columns - 1) / _columns;
}

Panel* Grid::childIn(std::size_t row, std::size_t column) const {
    const std::size_t index = row * _columns + column;
    return index < getChildren().size() ? getChildren()[index].get() : nullptr;
}

pelk::Size Grid::cellOf(const Panel* child) const {
    return _cell ? *_cell : child ? child->getSize() : pelk::Size{};
}

/// Without the gaps.
pelk::Size Grid::sizeOfRow(std::size_t row) const {
    pelk::Size size;
    for (std::size_t column = 0; column < _columns; ++column) {
        const pelk::Size cell = cellOf(childIn(row, column));
        size = {size.width + cell.width, std::max(size.height, cell.height)};
    }
    return size;
}

pelk::Size Grid::measure() {
    // Once it has held children, an emptied grid keeps the room of fixed rows and cells.
    _hasHeldChildren |= !getChildren().empty();
    if (!_hasHeldChildren) return {};
    pelk::Size size;
    double gapsBetweenRows = 0;
    for (std::size_t row = 0; row < getRowCount(); ++row) {
        const pelk::Size ofRow = sizeOfRow(row);
        size = {std::max(size.width, ofRow.width), size.height + ofRow.height};
        // A row without children adds no gap, though fixed cells still give it height: 3 children
        // in 2 columns and 3 fixed rows, with cells of 10 and gaps of 2, measure 22 by 32.
        if (row > 0 && childIn(row, 0)) gapsBetweenRows += _gaps.height;
    }
    return {size.width + _gaps.width * static_cast<double>(_columns - 1), size.height + gapsBetweenRows};
}

void Grid::placeChildren() {
    const double right = has(_flow, Flow::Left) ? -1 : 1,
                 down = has(_flow, Flow::Down) && !has(_flow, Flow::Up) ? -1 : 1;
    const bool fromSide = has(_flow, Flow::Left | Flow::Right), fromEnd = has(_flow, Flow::Up | Flow::Down);
    // Heights grow upwards from the middle: a content of 100 by 60 that flows down and right
    // starts at -50 and 30, so a first cell of 20 by 10 has its middle at -40 and 25.
    const double startX = fromSide ? -right * getContentSize().width / 2 : 0;
    double y = fromEnd ? -down * getContentSize().height / 2 : 0;
    for (std::size_t row = 0; row < getRowCount(); ++row) {
        double x = startX;
        for (std::size_t column = 0; column < _columns; ++column) {
            Panel* child = childIn(row, column);
            // Children fill the cells without holes, so none follows the first missing one.
            if (!child) return;
            const pelk::Size cell = cellOf(child);
            place(*child,
                  child->getPos() + pelk::Vec2{x + right * cell.width / 2, y + down * cell.height / 2});
            x += right * (cell.width + _gaps.width);
        }
        y += down * (sizeOfRow(row).height + _gaps.height);
    }
}

}  // namespace quarlo::nui
