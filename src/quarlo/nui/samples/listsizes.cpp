/*
 * Fills six lists with the same eleven items of unlike sizes, numbered and ever darker, to show
 * how lists place uneven items.
 */
#include "quarlo/nui/samples/parts.h"
#include "quarlo/nui/samples/samples.h"

namespace quarlo::nui::samples {

std::shared_ptr<Panel> listsizes() {
    const pelk::Size sizes[] = {{50, 50}, {40, 40}, {30, 30}, {20, 20}, {10, 10}, {40, 50},
                                {20, 50}, {10, 50}, {50, 40}, {50, 20}, {50, 10}};
    std::vector<PanelDescription> items;
    for (const auto& [width, height] : sizes) {
        // Reads the size before the push, so the first item gets 1 and the eleventh 0. A twelfth
        // would fall below zero.
        const float grey = 1 - 0.1f * static_cast<float>(items.size());
        items.push_back({.id = std::to_string(items.size() + 1),
                         .size = {width, height},
                         .debug = true,
                         .color = pelk::Color{grey, grey, grey, 0.5f}});
    }
    return create({.scaler = Scaler::UI, .size = {800, 800}, .debug = true, .children = sixLists(0, items)});
}

}  // namespace quarlo::nui::samples
