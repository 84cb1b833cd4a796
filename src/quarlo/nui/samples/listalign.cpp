/*
 * Shows how an item's own alignment places it across the flow of its list. Two lists run right and
 * two run down, one in each corner of the frame.
 */
#include "quarlo/nui/samples/parts.h"
#include "quarlo/nui/samples/samples.h"

namespace quarlo::nui::samples {
namespace {

PanelDescription list(Flow flow, Align align, std::vector<PanelDescription> items) {
    return {.type = List::Settings{.flow = flow},
            .align = align,
            .width = 200,
            .height = 200,
            .debug = true,
            .children = std::move(items)};
}

}  // namespace

std::shared_ptr<Panel> listalign() {
    // Lists that run right have height to spare, 200 for items of 50, so these items differ in
    // their vertical alignment.
    const std::vector<PanelDescription> up = {square("top", 50, Align::Top),
                                              square("bottom", 50, Align::Bottom), square("center", 50)};
    // The same for lists that run down, which have width to spare.
    const std::vector<PanelDescription> aside = {square("left", 50, Align::Left),
                                                 square("right", 50, Align::Right), square("center", 50)};
    return create(
        {.scaler = Scaler::UI,
         .size = {800, 800},
         .debug = true,
         .children = {list(Flow::Right, Align::TopLeft, up), list(Flow::Right, Align::BottomLeft, up),
                      list(Flow::Down, Align::BottomRight, aside),
                      list(Flow::Down, Align::TopRight, aside)}});
}

}  // namespace quarlo::nui::samples
