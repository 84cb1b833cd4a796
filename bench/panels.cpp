#include "game.h"

#include "pelk/scene/Painter.h"
#include "pelk/window/Window.h"
#include "quarlo/nui/NUI.h"
#include "quarlo/startup/Framework.h"

#include <cstdio>
#include <memory>
#include <string>

namespace {

using namespace quarlo::nui;
using quarlo::Touch;

/// Rows of a table that show their numbers.
class Numbers : public ListView::Adapter {
public:
    explicit Numbers(std::size_t count) : _count(count) {}

    [[nodiscard]] std::size_t getCount() const override { return _count; }
    [[nodiscard]] pelk::Size getSize(int) const override { return {600, 40}; }
    std::shared_ptr<Panel> getPanel(std::size_t index, const std::shared_ptr<Panel>& used) override {
        const auto panel = used ? used : create({.size = {600, 40}, .debug = true});
        panel->getDebug()->setText(std::to_string(index));
        return panel;
    }

private:
    std::size_t _count;
};

/// Frames of a list that is thrown over and over; the rasteriser's work is left out.
void measure(std::size_t rows) {
    const auto layer = quarlo::renderService().createLayer("WINDOW");
    const auto adapter = std::make_shared<Numbers>(rows);
    const auto root =
        create({.type = Scroll::Settings{.direction = Direction::Vertical},
                .size = {600, 600},
                .clipping = true,
                .children = {{.type = ListView::Settings{.flow = Flow::Down, .adapter = adapter},
                              .align = Align::Top}}},
               layer);

    pelk::Painter painter;
    const auto frame = [&] {
        pelk::platform().step(1.0 / 60);
        root->update(1.0 / 60);
        painter.begin(screen);
        painter.drawLayer(*layer);
    };
    std::vector<double> times;
    for (int flick = 0; flick < 30; ++flick) {
        const auto touch = std::make_shared<Touch>(0, pelk::Vec2{568, 600});
        root->handleTouch(touch);
        for (const Touch::Type phase :
             {Touch::Type::move, Touch::Type::move, Touch::Type::move, Touch::Type::up}) {
            touch->update(
                {.phase = phase, .finger = 0, .position = touch->getScreenPosition() - pelk::Vec2{0, 60}});
            root->handleTouch(touch);
            times.push_back(workMilliseconds(frame));
        }
        for (int i = 0; i < 20; ++i) times.push_back(workMilliseconds(frame));
    }
    std::printf("panels_%zu_rows_frame_ms %.3f ms\n", rows, medianOf(times));
}

}  // namespace

int main() {
    pelk::Platform platform;
    const pelk::Window window({.size = screen});
    quarlo::Framework framework;
    prepare();
    measure(1000);
    measure(100000);
}
