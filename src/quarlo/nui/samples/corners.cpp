/*
 * Builds a frame of 500 by 500 with nine squares, each named after the alignment it is given, to
 * show where that puts a panel.
 */
#include "quarlo/nui/samples/parts.h"
#include "quarlo/nui/samples/samples.h"

namespace quarlo::nui::samples {

std::shared_ptr<Panel> corners() {
    PanelDescription frame{.scaler = Scaler::UI, .size = {500, 500}, .debug = true};
    // No square gets an offset here, so its place comes from the alignment alone.
    frame.children = {square("topleft", 100, Align::TopLeft),
                      square("top", 100, Align::Top),
                      square("topright", 100, Align::TopRight),
                      square("right", 100, Align::Right),
                      square("bottomright", 100, Align::BottomRight),
                      square("bottom", 100, Align::Bottom),
                      square("bottomleft", 100, Align::BottomLeft),
                      square("left", 100, Align::Left),
                      square("center", 100)};
    return create(frame);
}

}  // namespace quarlo::nui::samples
