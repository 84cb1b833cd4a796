/*
 * Nests scrolls in a scroll: six rows, each with a content of 2000 in a view of 800, stand in a
 * vertical one.
 */
#include "quarlo/nui/samples/parts.h"
#include "quarlo/nui/samples/samples.h"

namespace quarlo::nui::samples {

std::shared_ptr<Panel> scrollersub() {
    PanelDescription rows{.type = List::Settings{.flow = Flow::Down, .gap = 5}};
    // Six rows of 200 with five gaps of 5 come to 1225, so the outer scroll, 800 high, has a way
    // to go as well.
    for (int i = 0; i < 6; ++i) {
        rows.children.push_back(
            {.type = Scroll::Settings{},
             .size = {800, 200},
             .clipping = true,
             .debug = true,
             .children = {{.id = "1", .align = Align::Left, .size = {2000, 200}, .debug = true}}});
    }
    return create({.type = Scroll::Settings{.direction = Direction::Vertical, .noscrollcancel = true},
                   .scaler = Scaler::UI,
                   .size = {800, 800},
                   .clipping = true,
                   .debug = true,
                   .children = {rows}});
}

}  // namespace quarlo::nui::samples
