/*
 * Nests clipping panels: a frame that clips, in it a square that clips too, and in that one square
 * with clipping off and one left as `square` makes it.
 */
#include "quarlo/nui/samples/parts.h"
#include "quarlo/nui/samples/samples.h"

namespace quarlo::nui::samples {

std::shared_ptr<Panel> clipping() {
    PanelDescription escaping = square("no clip", 100, Align::TopLeft);
    escaping.clipping = false;
    escaping.color = pelk::Color{0.5f, 1, 0.5f, 0.5f};
    PanelDescription inner = square("double clip", 100, Align::BottomRight, {50, -50});
    inner.color = pelk::Color{1, 0.5f, 0.5f, 0.5f};
    // Shifted out over the frame's corner, so that the frame has something to cut.
    PanelDescription single = square("single clip", 200, Align::TopLeft, {-100, 100});
    single.clipping = true;
    single.children = {escaping, inner};
    return create(
        {.scaler = Scaler::UI, .size = {400, 400}, .clipping = true, .debug = true, .children = {single}});
}

}  // namespace quarlo::nui::samples
