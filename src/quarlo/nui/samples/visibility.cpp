/*
 * Hides and shows a parent and its child separately by two buttons, with the child hidden at
 * first.
 */
#include "quarlo/nui/samples/parts.h"
#include "quarlo/nui/samples/samples.h"

namespace quarlo::nui::samples {
namespace {

void toggle(Panel& panel) {
    if (panel.isShowing()) {
        panel.hide();
    } else {
        panel.show();
    }
}

}  // namespace

std::shared_ptr<Panel> visibility() {
    PanelDescription parent = square("parent", 800), child = square("child", 400);
    // Has to come before the next line, which copies the child; later changes to this one would
    // not reach the parent's copy.
    child.visible = false;
    parent.children = {child};
    const auto sample = create(withButtons({"toggle parent", "toggle child"}, parent));
    for (const std::string id : {"parent", "child"}) {
        onTap(*sample, "toggle " + id, [id](Panel& panels) { toggle(*panels.find(id)); });
    }
    return sample;
}

}  // namespace quarlo::nui::samples
