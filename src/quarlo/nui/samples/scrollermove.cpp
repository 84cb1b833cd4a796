/*
 * Moves eight numbered scrolls together to the start, the middle or the end of their contents.
 * Every scroll is made by numberedScroll() under an id that idOf() derives from its number, and
 * moveAll() later finds it by the same id. The contents differ in flow and alignment, and the
 * fourth scrolls both ways.
 */
#include "quarlo/nui/samples/parts.h"
#include "quarlo/nui/samples/samples.h"

namespace quarlo::nui::samples {
namespace {

// Has to match the numbers given out in scrollermove(), which run from 1 to 8 without a hole,
// since moveAll() expects to find each of them.
constexpr int count = 8;
std::string idOf(int number) { return "scroll_" + std::to_string(number); }

PanelDescription numberedScroll(int number, Direction direction, Extent view, Flow flow, Align align,
                                std::vector<PanelDescription> items) {
    return {.id = idOf(number),
            .type = Scroll::Settings{.direction = direction},
            .size = view,
            .clipping = true,
            .children = {{.id = "content",
                          .type = List::Settings{.flow = flow, .gap = 5},
                          .align = align,
                          .children = std::move(items)}}};
}

/// Brings the point that lies this part of the way through each content to the middle of its view.
void moveAll(Panel& sample, double part) {
    for (int number = 1; number <= count; ++number) {
        const auto moved = sample.find<Scroll>(idOf(number));
        // Searched for from the scroll, not from the sample, because all eight contents have the
        // same id.
        const pelk::Size size = moved->find("content")->getSize();
        // Twenty cells of 100 with nineteen gaps of 5 are 2095 long, so for a row of them half the
        // way is the point {1047.5, 50}. A part of 0 gives {0, 0}, and 1 the full size.
        moved->scrollTo({size.width * part, size.height * part}, 1);
    }
}

}  // namespace

std::shared_ptr<Panel> scrollermove() {
    const std::vector<PanelDescription> items = cells(20, 100);
    // The fourth scroll takes {15, column}, which means fifteen copies of this. They are 1570 wide
    // and 1045 high, so they exceed its view of 800 by 520 on both axes.
    const PanelDescription column{.type = List::Settings{.flow = Flow::Down, .gap = 5},
                                  .children = cells(10, 100)};
    const auto lying = [&](int number, Flow flow, Align align) {
        return numberedScroll(number, Direction::Horizontal, {800, 100}, flow, align, items);
    };
    // 835 is the height of the column beside these: three scrolls of 100, one of 520 and three
    // gaps of 5.
    const auto upright = [&](int number, Flow flow, Align align) {
        return numberedScroll(number, Direction::Vertical, {100, 835}, flow, align, items);
    };
    const auto sample = create(withButtons(
        {"move start", "move mid", "move end"},
        {.type = List::Settings{.gap = 5},
         .children = {{.type = List::Settings{.flow = Flow::Down, .gap = 5},
                       .children = {lying(1, Flow::Right, Align::Left), lying(2, Flow::Left, Align::Right),
                                    lying(3, Flow::Right, Align::Center),
                                    numberedScroll(4, Direction::Both, {800, 520}, Flow::Right, Align::Center,
                                                   {15, column})}},
                      upright(5, Flow::Down, Align::Top),
                      upright(6, Flow::Up, Align::Bottom),
                      upright(7, Flow::Down, Align::Center),
                      upright(8, Flow::Up, Align::Top)}}));
    onTap(*sample, "move start", [](Panel& all) { moveAll(all, 0); });
    onTap(*sample, "move mid", [](Panel& all) { moveAll(all, 0.5); });
    onTap(*sample, "move end", [](Panel& all) { moveAll(all, 1); });
    return sample;
}

}  // namespace quarlo::nui::samples
