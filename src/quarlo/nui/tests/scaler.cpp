/*
 * Shows squares in the four corners of a panel, three created along with it and one added
 * afterwards.
 */
#include "quarlo/nui/tests/parts.h"
#include "quarlo/nui/tests/samples.h"

namespace quarlo::nui::tests {

std::shared_ptr<Panel> scaler() {
    PanelDescription cleared = square("cleared 100x100", 100, Align::TopRight);
    // Set before the square is put into the list of children, which takes a copy of it as it is
    // then.
    cleared.scaler = Scaler::None;
    PanelDescription forced = square("forced 100x100", 100, Align::BottomLeft);
    forced.scaler = Scaler::UI;
    const auto sample =
        create({.scaler = Scaler::UI,
                .size = {800, 800},
                .debug = true,
                .children = {square("inherited 100x100", 100, Align::TopLeft), cleared, forced}});
    // Described by itself, so it knows of no scaler.
    sample->add(create(square("dynamic 100x100", 100, Align::BottomRight)));
    return sample;
}

}  // namespace quarlo::nui::tests
