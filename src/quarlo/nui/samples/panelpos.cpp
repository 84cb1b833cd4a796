/*
 * Shows three blocks of nine squares, each block laid around a different alignment of the frame.
 */
#include "quarlo/nui/samples/parts.h"
#include "quarlo/nui/samples/samples.h"

namespace quarlo::nui::samples {

std::shared_ptr<Panel> panelpos() {
    PanelDescription frame{.scaler = Scaler::UI, .size = {500, 500}, .debug = true};
    for (const Align align : {Align::Center, Align::TopLeft, Align::BottomRight}) {
        std::vector<PanelDescription> nine;
        // Offsets of 60 between squares of 50 leave 10 free. As y grows upwards, starting at 60
        // puts the top row first.
        for (const double y : {60, 0, -60}) {
            for (const double x : {-60, 0, 60}) nine.push_back(square("", 50, align, {x, y}));
        }
        frame.children.insert(frame.children.end(), nine.begin(), nine.end());
    }
    return create(frame);
}

}  // namespace quarlo::nui::samples
