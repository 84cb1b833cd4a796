/*
 * Makes the descriptions that samples share, and works on the panels that come of them. Functions
 * that return a description only build values, nested by copy or move; a panel exists once
 * create() has been given the tree. The others take such a live Panel and change its items or
 * listen to it.
 */
#include "quarlo/nui/samples/parts.h"

namespace quarlo::nui::samples {

PanelDescription square(const std::string& id, double size, Align align, pelk::Vec2 pos) {
    return {.id = id, .align = align, .pos = pos, .size = {size, size}, .debug = true};
}

std::vector<PanelDescription> cells(int count, double size) {
    std::vector<PanelDescription> cells;
    for (int i = 1; i <= count; ++i) cells.push_back(square(std::to_string(i), size));
    return cells;
}

std::vector<PanelDescription> sixLists(double gap, const std::vector<PanelDescription>& items) {
    const auto list = [&](const char* id, Flow flow, Align align) {
        // Each list gets its own copy of the items, so their ids repeat in all six.
        return PanelDescription{
            .id = id, .type = List::Settings{.flow = flow, .gap = gap}, .align = align, .children = items};
    };
    return {list("tlr", Flow::Right, Align::TopLeft), list("brl", Flow::Left, Align::BottomRight),
            list("trd", Flow::Down, Align::TopRight), list("blu", Flow::Up, Align::BottomLeft),
            list("cr", Flow::Right, Align::Center),   list("cd", Flow::Down, Align::Center)};
}

void addItem(Panel& list, std::optional<pelk::Color> color) {
    list.add(create({.scaler = Scaler::UI, .size = {50, 50}, .debug = true, .color = color}));
}

void removeItem(Panel& list) {
    if (!list.getChildren().empty()) list.remove(*list.getChildren().back());
}

PanelDescription buttons(const std::vector<std::string>& ids) {
    PanelDescription row{.type = List::Settings{.gap = 10}, .align = Align::Top};
    for (const std::string& id : ids) {
        row.children.push_back({.id = id, .size = {200, 100}, .debug = true});
    }
    return row;
}

PanelDescription withButtons(const std::vector<std::string>& ids, PanelDescription content) {
    return {.scaler = Scaler::UI, .size = ScreenSize, .children = {buttons(ids), std::move(content)}};
}

void onTap(Panel& sample, const std::string& id, std::function<void(Panel&)> action) {
    // The callback is kept within the sample, so a shared pointer here would keep the sample alive
    // through itself. The weak one is locked at each tap, and the sample then stays until the
    // action is done. The id must belong to a panel in the sample.
    sample.find(id)->onTap([waiting = sample.weak_from_this(), action = std::move(action)] {
        if (const auto held = waiting.lock()) action(*held);
    });
}

}  // namespace quarlo::nui::samples
