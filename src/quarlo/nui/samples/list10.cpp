/*
 * Shows six lists of the same cells, without gaps, in one frame of 800.
 */
#include "quarlo/nui/samples/parts.h"
#include "quarlo/nui/samples/samples.h"

namespace quarlo::nui::samples {

std::shared_ptr<Panel> list10() {
    return create(
        {.scaler = Scaler::UI, .size = {800, 800}, .debug = true, .children = sixLists(0, cells())});
}

}  // namespace quarlo::nui::samples
