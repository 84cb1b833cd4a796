#include "game.h"

#include "pelk/Platform.h"
#include "pelk/scene/Painter.h"
#include "pelk/window/Window.h"
#include "quarlo/rig/RigSettings.h"
#include "quarlo/startup/Framework.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "quarlo/ui/elements/ListDataAdapter.h"
#include "quarlo/ui/elements/Rig.h"
#include "quarlo/ui/elements/Scroll.h"

#include <cstdio>
#include <memory>
#include <string>

namespace {

using namespace quarlo;

/// Cards of the shop.
class Cards : public ListDataAdapter {
public:
    explicit Cards(std::size_t count) : _count(count) {}

    [[nodiscard]] std::size_t getElementCount() const override { return _count; }
    [[nodiscard]] double getElementLength(std::size_t) const override { return size().width; }
    std::shared_ptr<UIElement> createElement(const std::string&) override {
        using enum Anchor;
        return UIFactory().createUI({.size = size(),
                                     .children = {{.id = "card",
                                                   .position = {center, center},
                                                   .method = "ui",
                                                   .rig = rig({.file = "ui/market/market_item.json",
                                                               .skin = "normal_item",
                                                               .animations = {{"idle", "animation"}}})}}});
    }
    void fillElement(UIElement& row, std::size_t index) override {
        row.getElementById<Rig>("card")->setString("MARKET_ITEM_NAME",
                                                   "Balloon Stand " + std::to_string(index));
    }

private:
    static pelk::Size size() { return unpacker().unpack("ui", pelk::Size{520, 610}); }
    std::size_t _count;
};

/// Frames of a scroll that is thrown over and over; the rasteriser's work is left out.
void measure(std::size_t rows) {
    const auto layer = renderService().createLayer("WINDOW");
    const auto view =
        UIFactory(layer).createUI({.position = {60, 300},
                                   .size = {1000, 300},
                                   .scroll = ScrollSettings{.adapter = std::make_shared<Cards>(rows)}});
    view->show();

    pelk::Painter painter;
    const auto frame = [&] {
        pelk::platform().step(1.0 / 60);
        painter.begin(screen);
        painter.drawLayer(*layer);
    };
    std::vector<double> times;
    for (int flick = 0; flick < 20; ++flick) {
        const auto touch = std::make_shared<Touch>(0, pelk::Vec2{700, 500});
        view->handleTouch(touch);
        for (int i = 1; i <= 8; ++i) {
            touch->update({.phase = Touch::Type::move, .finger = 0, .position = {700.0 - 60 * i, 500}});
            view->handleTouch(touch);
            times.push_back(milliseconds(frame));
        }
        touch->setDismissed(true);
        for (int i = 0; i < 30; ++i) times.push_back(milliseconds(frame));
    }
    view->hide();
    std::printf("scroll_%zu_rows_frame_ms %.3f ms\n", rows, medianOf(times));
    std::printf("scroll_%zu_rows_slowest_frame_ms %.3f ms\n", rows,
                *std::max_element(times.begin(), times.end()));
}

}  // namespace

int main() {
    pelk::Platform platform;
    const pelk::Window window({.size = screen});
    Framework framework;
    prepare();
    measure(10);
    measure(1000);
}
