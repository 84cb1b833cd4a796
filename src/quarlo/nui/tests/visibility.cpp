/*
 * Gives a parent and the child inside it a button each that switches between hidden and shown.
 */
#include "quarlo/nui/tests/parts.h"
#include "quarlo/nui/tests/samples.h"

namespace quarlo::nui::tests {
namespace {

void toggle(Panel& panel) {
    // Asks the panel each time instead of keeping a flag, so it stays right if something else
    // shows or hides the panel.
    if (panel.isShowing()) {
        panel.hide();
    } else {
        panel.show();
    }
}

}  // namespace

std::shared_ptr<Panel> visibility() {
    PanelDescription parent = square("parent", 800), child = square("child", 400);
    child.visible = false;
    parent.children = {child};
    const auto sample = create(withButtons({"toggle parent", "toggle child"}, parent));
    for (const std::string id : {"parent", "child"}) {
        onTap(*sample, "toggle " + id, [id](Panel& panels) { toggle(*panels.find(id)); });
    }
    return sample;
}

}  // namespace quarlo::nui::tests
