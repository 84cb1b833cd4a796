/*
 * Sets out a row for each of three angles and a column for each of five pivots, with a turned
 * square inside an upright one of twice its size.
 */
#include "quarlo/nui/samples/parts.h"
#include "quarlo/nui/samples/samples.h"

namespace quarlo::nui::samples {

std::shared_ptr<Panel> pivot() {
    PanelDescription rows{.type = List::Settings{.flow = Flow::Down, .gap = 10}, .scaler = Scaler::UI};
    for (const double rot : {0, 45, -33}) {
        // Stays valid while its row is filled, as rows.children grows only when the next round
        // begins.
        PanelDescription& row = rows.children.emplace_back();
        row.type = List::Settings{.gap = 10};
        for (const pelk::Vec2 pivot : {pelk::Vec2{}, {25, 25}, {25, -25}, {-25, 25}, {-25, -25}}) {
            PanelDescription turned = square("", 100);
            turned.pivot = pivot;
            turned.rot = rot;
            row.children.push_back(square("", 200));
            row.children.back().children = {turned};
        }
    }
    return create(rows);
}

}  // namespace quarlo::nui::samples
