/*
 * Compares four equal squares, one in each corner of a larger panel, that differ in how they come
 * by a scaler.
 */
#include "quarlo/nui/samples/parts.h"
#include "quarlo/nui/samples/samples.h"

namespace quarlo::nui::samples {

std::shared_ptr<Panel> scaler() {
    std::vector<PanelDescription> squares = {
        square("inherited 100x100", 100, Align::TopLeft), square("forced 100x100", 100, Align::BottomLeft),
        square("cleared 100x100", 100, Align::TopRight), square("dynamic 100x100", 100, Align::BottomRight)};
    // By place in the list above: 1 is "forced", 2 is "cleared". The other two name no scaler of
    // their own.
    squares[1].scaler = Scaler::UI;
    squares[2].scaler = Scaler::None;
    const auto sample = create({.scaler = Scaler::UI,
                                .size = {800, 800},
                                .debug = true,
                                .children = {squares[0], squares[1], squares[2]}});
    // Described by itself, so it knows of no scaler.
    sample->add(create(squares[3]));
    return sample;
}

}  // namespace quarlo::nui::samples
