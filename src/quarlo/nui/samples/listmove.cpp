/*
 * Moves a marked item through six lists by two buttons, one place at a tap, going round at the
 * ends.
 */
#include "quarlo/nui/samples/parts.h"
#include "quarlo/nui/samples/samples.h"

namespace quarlo::nui::samples {
namespace {

/// From the last place to the first, and back.
void moveMarked(Panel& list, int step) {
    const Panel& marked = *list.find("x");
    const int count = static_cast<int>(list.getChildren().size());
    const int place = static_cast<int>(*list.getIndex(marked));
    // Adding the count keeps the remainder from going negative: of 10 items, place 0 and step -1
    // give 9 % 10 = 9, and place 9 and step 1 give 20 % 10 = 0.
    list.move(marked, static_cast<std::size_t>((place + step + count) % count));
}

}  // namespace

std::shared_ptr<Panel> listmove() {
    std::vector<PanelDescription> items = cells();
    items[0].id = "x";
    items[0].color = pelk::Color{0.5f, 0, 0, 0.5f};
    const auto sample = create(
        withButtons({"-1", "+1"}, {.size = {800, 800}, .debug = true, .children = sixLists(5, items)}));
    for (const int step : {-1, 1}) {
        onTap(*sample, step < 0 ? "-1" : "+1", [step](Panel& panels) {
            for (const char* id : sixListIds) moveMarked(*panels.find(id), step);
        });
    }
    return sample;
}

}  // namespace quarlo::nui::samples
