/*
 * Shows the six lists twice in one frame, with gaps of 10 and of -10, and moves the copies apart.
 */
#include "quarlo/nui/samples/parts.h"
#include "quarlo/nui/samples/samples.h"

namespace quarlo::nui::samples {

std::shared_ptr<Panel> listgaps() {
    PanelDescription frame{.scaler = Scaler::UI, .size = {800, 800}, .debug = true};
    const auto add = [&frame](double gap, const std::vector<pelk::Vec2>& places) {
        std::vector<PanelDescription> lists = sixLists(gap, cells());
        for (std::size_t i = 0; i < lists.size(); ++i) {
            // Needs a place for each list: six entries, in the order in which `sixLists` gives
            // them.
            lists[i].pos = places[i];
            frame.children.push_back(lists[i]);
        }
    };
    add(10, {{}, {}, {}, {}, {0, -30}, {-30, 0}});
    // The overlapping ones stand beside them.
    add(-10, {{0, -60}, {0, 60}, {-60, 0}, {60, 0}, {0, 30}, {30, 0}});
    return create(frame);
}

}  // namespace quarlo::nui::samples
