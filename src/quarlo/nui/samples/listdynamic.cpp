/*
 * Shows six lists whose items are added and removed by two buttons.
 */
#include "quarlo/nui/samples/parts.h"
#include "quarlo/nui/samples/samples.h"

namespace quarlo::nui::samples {

std::shared_ptr<Panel> listdynamic() {
    const auto sample =
        create(withButtons({"add item", "remove item"},
                           {.id = "ui", .size = {800, 800}, .debug = true, .children = sixLists(5)}));
    // The label must match one given to `withButtons`, and each id in `sixListIds` must be found,
    // as the result is dereferenced.
    onTap(*sample, "add item", [](Panel& panels) {
        for (const char* id : sixListIds) addItem(*panels.find(id));
    });
    onTap(*sample, "remove item", [](Panel& panels) {
        for (const char* id : sixListIds) removeItem(*panels.find(id));
    });
    return sample;
}

}  // namespace quarlo::nui::samples
