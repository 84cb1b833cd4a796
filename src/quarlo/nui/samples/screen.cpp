/*
 * Makes a panel as large as the screen and marks two opposite corners of it with squares of 100.
 */
#include "quarlo/nui/samples/parts.h"
#include "quarlo/nui/samples/samples.h"

namespace quarlo::nui::samples {

std::shared_ptr<Panel> screen() {
    return create({.scaler = Scaler::UI,
                   .size = ScreenSize,
                   .debug = true,
                   .children = {square("topleft", 100, Align::TopLeft),
                                square("bottomright", 100, Align::BottomRight)}});
}

}  // namespace quarlo::nui::samples
