/*
 * Fills and empties eight lists at once, each in a scroll of its own, to compare how they grow.
 * Four scrolls are upright and four lie, in two groups that are found by id. The lists start out
 * empty; a tap on a button walks through both groups and changes every list by one item.
 */
#include "quarlo/nui/samples/parts.h"
#include "quarlo/nui/samples/samples.h"

#include <algorithm>

namespace quarlo::nui::samples {
namespace {

/// Described by where its list begins and where that stands.
struct Held {
    // Flow and alignment are independent: Down with Top grows away from the edge it stands at,
    // while Down with Bottom begins at the far end.
    Flow flow;
    Align align;
};

PanelDescription group(const char* id, Flow flow, Direction direction, Extent view,
                       const std::vector<Held>& lists) {
    PanelDescription group{.id = id, .type = List::Settings{.flow = flow, .gap = 5}};
    for (const Held& held : lists) {
        group.children.push_back(
            {.type = Scroll::Settings{.direction = direction},
             .size = view,
             .clipping = true,
             .debug = true,
             .children = {{.type = List::Settings{.flow = held.flow, .gap = 5}, .align = held.align}}});
    }
    return group;
}

void eachList(Panel& sample, const std::function<void(Panel& list)>& visit) {
    for (const char* id : {"ui_1", "ui_2"}) {
        // group() gives every scroll exactly one child, its list, so there is a front even when
        // that list has no items. A visit changes the children of the list, not those that are
        // walked through here.
        for (const auto& scroll : sample.find(id)->getChildren()) visit(*scroll->getChildren().front());
    }
}

/// The first one is black, each further one a tenth lighter.
void addLighter(Panel& list) {
    // Counted before the new item is added: with 3 items in the list the next gets 0.3. From 10 on
    // it stays at 1, so the eleventh and all later ones are white.
    const float light = 0.1f * static_cast<float>(std::min<std::size_t>(list.getChildren().size(), 10));
    addItem(list, pelk::Color{light, light, light, 0.5f});
}

}  // namespace

std::shared_ptr<Panel> scrollerdynamic() {
    const auto sample =
        create(withButtons({"add item", "remove item"},
                           {.type = List::Settings{.gap = 5},
                            .children = {group("ui_1", Flow::Right, Direction::Vertical, {100, 800},
                                               {{Flow::Down, Align::Top},
                                                {Flow::Up, Align::Bottom},
                                                {Flow::Down, Align::Bottom},
                                                {Flow::Up, Align::Top}}),
                                         group("ui_2", Flow::Down, Direction::Horizontal, {600, 100},
                                               {{Flow::Right, Align::Left},
                                                {Flow::Left, Align::Right},
                                                {Flow::Right, Align::Right},
                                                {Flow::Left, Align::Left}})}}));
    onTap(*sample, "add item", [](Panel& all) { eachList(all, addLighter); });
    onTap(*sample, "remove item", [](Panel& all) { eachList(all, removeItem); });
    return sample;
}

}  // namespace quarlo::nui::samples
