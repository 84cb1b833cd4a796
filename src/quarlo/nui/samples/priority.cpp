/*
 * Lets buttons raise and lower three overlapping squares, each with a smaller one inside, next to
 * a fourth that has an absolute priority of 10. The squares are coloured and nested as
 * descriptions, created in one tree, and reached by id from then on.
 */
#include "quarlo/nui/samples/parts.h"
#include "quarlo/nui/samples/samples.h"

#include <cmath>

namespace quarlo::nui::samples {
namespace {

PanelDescription colored(PanelDescription panel, pelk::Color color) {
    panel.color = color;
    return panel;
}

PanelDescription nested(PanelDescription panel, pelk::Color color, pelk::Color inner) {
    panel.children = {colored(square("", 100), inner)};
    return colored(std::move(panel), color);
}

// The label is built after the change, so it tells the new overall priority and, in brackets, the
// local one. Until its first tap a square shows its plain id.
void raise(Panel& square, double by) {
    square.setLocalPriority(square.getLocalPriority() + by);
    const auto text = [](double priority) { return std::to_string(std::lround(priority)); };
    square.getDebug()->setText(text(square.getPriority()) + "( " + text(square.getLocalPriority()) + ")");
}

}  // namespace

std::shared_ptr<Panel> priority() {
    PanelDescription absolute =
        colored(square("10 absolute", 100, Align::Center, {-250, -100}), {0.8f, 0.8f, 0.5f, 1});
    absolute.flags = Flags::AbsolutePriority;
    absolute.priority = 10;
    const auto sample = create(withButtons(
        {"+1 red", "-1 red", "+1 green", "-1 green", "+1 blue", "-1 blue"},
        {.size = {800, 800},
         .debug = true,
         .children = {nested(square("red", 500, Align::TopLeft), {1, 0, 0, 1}, {0.8f, 0.2f, 0.2f, 1}),
                      nested(square("green", 500, Align::BottomRight), {0, 1, 0, 1}, {0.2f, 0.8f, 0.2f, 1}),
                      nested(square("blue", 500), {0, 0, 1, 1}, {0.2f, 0.2f, 0.8f, 1}), absolute}}));
    for (const std::string id : {"red", "green", "blue"}) {
        // The id is copied into the action, since the loop's own string is gone by the time of a
        // tap.
        onTap(*sample, "+1 " + id, [id](Panel& all) { raise(*all.find(id), 1); });
        onTap(*sample, "-1 " + id, [id](Panel& all) { raise(*all.find(id), -1); });
    }
    return sample;
}

}  // namespace quarlo::nui::samples
