/*
 * Covers the screen with one framed panel and holds a square at its first and last corner, top
 * left and bottom right.
 */
#include "quarlo/nui/tests/parts.h"
#include "quarlo/nui/tests/samples.h"

namespace quarlo::nui::tests {

std::shared_ptr<Panel> screen() {
    return create({.scaler = Scaler::UI,
                   .size = ScreenSize,
                   .debug = true,
                   .children = {square("topleft", 100, Align::TopLeft),
                                square("bottomright", 100, Align::BottomRight)}});
}

}  // namespace quarlo::nui::tests
