#include "quarlo/nui/samples/parts.h"
#include "quarlo/nui/samples/samples.h"

namespace quarlo::nui::samples {

std::shared_ptr<Panel> scrollersub() {
    PanelDescription rows{.type = List::Settings{.flow = Flow::Down, .gap = 5}};
    constexpr int count = 6;
    for (int i = 0; i < count; ++i) {
        rows.children.push_back(
            {.type = Scroll::Settings{},
             .size = {800, 200},
             .clipping = true,
             .debug = true,
             .color = colorOf(i / (count - 1.0)),
             .children = {{.id = "1", .align = Align::Left, .size = {2000, 200}, .image = wallpaper()}}});
    }
    return create({.type = Scroll::Settings{.direction = Direction::Vertical, .noscrollcancel = true},
                   .scaler = Scaler::UI,
                   .size = {800, 800},
                   .clipping = true,
                   .debug = true,
                   .children = {rows}});
}

}  // namespace quarlo::nui::samples
