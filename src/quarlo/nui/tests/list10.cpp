/*
 * Fills a panel of 800 with what sixLists() makes of the default cells, without gaps.
 */
#include "quarlo/nui/tests/parts.h"
#include "quarlo/nui/tests/samples.h"

namespace quarlo::nui::tests {

std::shared_ptr<Panel> list10() {
    return create(
        {.scaler = Scaler::UI, .size = {800, 800}, .debug = true, .children = sixLists(0, cells())});
}

}  // namespace quarlo::nui::tests
