/*
 * Sets fourteen scrolls side by side: six upright, six lying and two that move both ways. In each
 * group some contents are smaller than the view and some larger, and the colours tell size and
 * alignment apart.
 */
#include "quarlo/nui/samples/parts.h"
#include "quarlo/nui/samples/samples.h"

namespace quarlo::nui::samples {
namespace {

constexpr pelk::Color white{1, 1, 1, 0.5f}, red{1, 0, 0, 0.5f}, green{0, 1, 0, 0.5f}, blue{0, 0, 1, 0.5f};

PanelDescription scroll(Direction direction, pelk::Size view, pelk::Size content, Align align,
                        pelk::Color color) {
    // The size of 0 is only a start, as square() knows equal sides alone; the next line sets the
    // real one.
    PanelDescription cell = square("1", 0, align);
    cell.size = {content.width, content.height};
    cell.color = color;
    return {.type = Scroll::Settings{.direction = direction},
            .size = {view.width, view.height},
            .clipping = true,
            .debug = true,
            .children = {cell}};
}

}  // namespace

std::shared_ptr<Panel> scroller() {
    PanelDescription upright{.type = List::Settings{.gap = 5}};
    // In a view of 800, a content of 100 fits and one of 1000 does not. The centred one is
    // therefore white at 100 and red at 1000.
    for (const double height : {100, 1000}) {
        const pelk::Color centered = height > 800 ? red : white;
        for (const auto& [align, color] :
             {std::pair(Align::Center, centered), {Align::Top, green}, {Align::Bottom, blue}}) {
            upright.children.push_back(scroll(Direction::Vertical, {100, 800}, {100, height}, align, color));
        }
    }
    PanelDescription lying{.type = List::Settings{.flow = Flow::Down, .gap = 5}, .align = Align::Top};
    // The same across: 100 fits into the view of 400, and 600 is 200 too wide.
    for (const double width : {100, 600}) {
        const pelk::Color centered = width > 400 ? red : white;
        for (const auto& [align, color] :
             {std::pair(Align::Center, centered), {Align::Left, green}, {Align::Right, blue}}) {
            lying.children.push_back(scroll(Direction::Horizontal, {400, 100}, {width, 100}, align, color));
        }
    }
    // In views of 200 by 200, the first content leaves room on both axes and the second exceeds
    // both by 100.
    const PanelDescription both{
        .type = List::Settings{.flow = Flow::Down},
        .align = Align::Top,
        .children = {scroll(Direction::Both, {200, 200}, {100, 100}, Align::Left, white),
                     scroll(Direction::Both, {200, 200}, {300, 300}, Align::Left, red)}};
    return create(
        {.type = List::Settings{.gap = 5}, .scaler = Scaler::UI, .children = {upright, lying, both}});
}

}  // namespace quarlo::nui::samples
