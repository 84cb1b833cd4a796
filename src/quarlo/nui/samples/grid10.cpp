/*
 * Shows nine grids filled with the same cells, as three rows in a downward list. The first row
 * varies the row limit and the cell size, the second the flow, the third the gaps and the cell
 * size.
 */
#include "quarlo/nui/samples/parts.h"
#include "quarlo/nui/samples/samples.h"

namespace quarlo::nui::samples {
namespace {

PanelDescription rowOf(const std::vector<Grid::Settings>& grids) {
    PanelDescription row{.type = List::Settings{.gap = 10}};
    for (const Grid::Settings& grid : grids) {
        row.children.push_back({.type = grid, .debug = true, .text = "", .children = cells()});
    }
    return row;
}

}  // namespace

std::shared_ptr<Panel> grid10() {
    // With this in place of a number of rows, only the columns are fixed.
    constexpr int all = Grid::InfiniteRows;
    const pelk::Size cell{50, 50};
    // The last grid's gaps of -15 draw neighbouring cells over one another instead of apart.
    return create({.type = List::Settings{.flow = Flow::Down, .gap = 10},
                   .scaler = Scaler::UI,
                   .children = {rowOf({{.columns = 3, .rows = 6},
                                       {.columns = 3, .rows = 6, .cell = cell},
                                       {.columns = 3, .rows = all}}),
                                rowOf({{.flow = Flow::DownLeft, .columns = 4, .rows = all},
                                       {.flow = Flow::UpRight, .columns = 4, .rows = all},
                                       {.flow = Flow::UpLeft, .columns = 4, .rows = all}}),
                                rowOf({{.columns = 5, .rows = all, .gaps = {10, 10}},
                                       {.columns = 5, .rows = all, .cell = pelk::Size{60, 80}},
                                       {.columns = 5, .rows = all, .gaps = {-15, -15}}})}});
}

}  // namespace quarlo::nui::samples
