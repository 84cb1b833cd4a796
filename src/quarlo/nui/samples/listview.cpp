/*
 * Shows twelve scrolls, each around a list view that takes a hundred squares from an adapter. Six
 * scroll vertically and six horizontally; each six pair two flows with both ends and then try gaps
 * of 10 and -10. The adapter gives the count, the size and the panels, and fills a used panel
 * again when it is handed one.
 */
#include "quarlo/nui/samples/parts.h"
#include "quarlo/nui/samples/samples.h"

namespace quarlo::nui::samples {
namespace {

/// A hundred squares, each a little redder than the one before.
class Adapter : public ListView::Adapter {
public:
    static constexpr int count = 100;

    [[nodiscard]] std::size_t getCount() const override { return count; }
    [[nodiscard]] pelk::Size getSize(int /*type*/) const override {
        // Must agree with the panels made in `getPanel`: those are 100 by 100 before scaling, so
        // the factor is applied by hand here.
        const double side = 100 * factorOf(Scaler::UI);
        return {side, side};
    }
    std::shared_ptr<Panel> getPanel(std::size_t index, const std::shared_ptr<Panel>& used) override {
        // A used panel may still carry another index's look, so colour and text are set below for
        // both cases. `debug` must be on, since both go through `getDebug`.
        const auto panel = used ? used : create({.scaler = Scaler::UI, .size = {100, 100}, .debug = true});
        const std::size_t number = index + 1;
        pelk::Color color = panel->getDebug()->getColor();
        // The cast makes this a float division: 0.01 for the first square, 1 for the hundredth.
        color.r = static_cast<float>(number) / count;
        panel->getDebug()->setColor(color);
        panel->getDebug()->setText(std::to_string(number));
        return panel;
    }
};

struct View {
    Flow flow;
    Align align;
    double gap;
};

std::vector<PanelDescription> scrolls(Direction direction, Extent size, const std::vector<View>& views) {
    std::vector<PanelDescription> scrolls;
    for (const View& view : views) {
        // Made anew for each view, so that no two list views share an adapter.
        const ListView::Settings items{
            .flow = view.flow, .gap = view.gap, .adapter = std::make_shared<Adapter>()};
        // Clipping matters here, because a hundred squares reach far beyond the view.
        scrolls.push_back({.type = Scroll::Settings{.direction = direction},
                           .size = size,
                           .clipping = true,
                           .children = {{.type = items, .align = view.align, .debug = true}}});
    }
    return scrolls;
}

}  // namespace

std::shared_ptr<Panel> listview() {
    return create({.type = List::Settings{},
                   .scaler = Scaler::UI,
                   .children = {{.type = List::Settings{},
                                 .children = scrolls(Direction::Vertical, {100, 800},
                                                     {{Flow::Down, Align::Top, 0},
                                                      {Flow::Up, Align::Bottom, 0},
                                                      {Flow::Down, Align::Bottom, 0},
                                                      {Flow::Up, Align::Top, 0},
                                                      {Flow::Down, Align::Top, 10},
                                                      {Flow::Up, Align::Bottom, -10}})},
                                {.type = List::Settings{.flow = Flow::Down},
                                 .align = Align::Top,
                                 .children = scrolls(Direction::Horizontal, {400, 100},
                                                     {{Flow::Right, Align::Left, 0},
                                                      {Flow::Left, Align::Right, 0},
                                                      {Flow::Right, Align::Right, 0},
                                                      {Flow::Left, Align::Left, 0},
                                                      {Flow::Right, Align::Left, -10},
                                                      {Flow::Left, Align::Right, 10}})}}});
}

}  // namespace quarlo::nui::samples
