/*
 * Puts a list into a scroll and lets a button switch its anchor. Ten cells of 100 with nine gaps
 * of 5 take up 1045, more than the 800 of the view.
 */
#include "quarlo/nui/samples/parts.h"
#include "quarlo/nui/samples/samples.h"

namespace quarlo::nui::samples {

std::shared_ptr<Panel> scrolleranchor() {
    PanelDescription screen = withButtons(
        {"toggle anchor"}, {.id = "scroll",
                            .type = Scroll::Settings{},
                            .scaler = Scaler::UI,
                            .size = {800, 800},
                            .clipping = true,
                            .debug = true,
                            .children = {{.type = List::Settings{.gap = 5}, .children = cells(10, 100)}}});
    screen.scaler.reset();  // the scroll has one of its own
    const auto sample = create(screen);
    onTap(*sample, "toggle anchor", [](Panel& all) {
        // Looked up at each tap, and the state is read from the scroll itself, so there is no
        // second flag to keep in step.
        const auto scroll = all.find<Scroll>("scroll");
        scroll->setAnchor(!scroll->isAnchored());
    });
    return sample;
}

}  // namespace quarlo::nui::samples
