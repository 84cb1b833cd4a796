/*
 * Runs a menu of samples on a layer. `test` sets up the layer, the touches and a coroutine that
 * updates the root in each frame. The root holds either the scrolled grid of buttons or one sample
 * with the back button, and the tap handlers swap the two.
 */
#include "quarlo/nui/samples/Test.h"

#include "pelk/time/Task.h"
#include "quarlo/base/Steps.h"
#include "quarlo/system/RenderService.h"

namespace quarlo::nui {
namespace {

constexpr pelk::Color green{0, 0.5f, 0, 0.5f};
constexpr double inFront = 999999999;

// The pointer is taken by value, so the coroutine itself keeps the menu alive as long as its
// endless loop runs.
pelk::Task play(std::shared_ptr<Test> menu) {
    while (true) {
        co_await pelk::nextFrame();
        menu->getRoot().update(steps().getDelta());
    }
}

}  // namespace

void test() {
    const auto layer = renderService().createLayer("HUD");
    renderService().addLayers({layer});
    const auto menu = std::make_shared<Test>(layer);
    touchInputService().insertTouchReceiver(menu->getRoot(), 0);
    pelk::start(play(menu));
}

Test::Test(const std::shared_ptr<pelk::Layer>& layer)
    : _root(create({.scaler = Scaler::UI,
                    .size = ScreenSize,
                    .children = {{.id = "scroll",
                                  .type = Scroll::Settings{.direction = Direction::Vertical},
                                  .size = ScreenSize,
                                  .children = {{.id = "list",
                                                .type = Grid::Settings{.columns = 4,
                                                                       .rows = Grid::InfiniteRows,
                                                                       .gaps = {5, 5}}}}}}})),
      _scroll(_root->find("scroll")),
      _back(create({.id = "back",
                    .scaler = Scaler::UI,
                    .align = Align::TopRight,
                    .size = {100, 100},
                    .priority = inFront,
                    .debug = true,
                    .text = "Back",
                    .color = green})) {
    _back->onTap([this] { goBack(); });
    const auto list = _root->find("list");
    for (const samples::Sample& sample : samples::inMenuOrder()) {
        const auto button = create({.scaler = Scaler::UI,
                                    .align = Align::Left,
                                    .pos = {10, 0},
                                    .size = {200, 50},
                                    .debug = true,
                                    .text = sample.name});
        // The handler keeps a reference, so the list from `inMenuOrder` must outlast the buttons.
        button->onTap([this, &sample] { open(sample); });
        list->add(button);
    }
    _root->show(layer);
}

void Test::open(const samples::Sample& sample) {
    // `_scroll` still owns the menu once the root lets it go, so coming back needs no new buttons.
    _root->remove(*_scroll);
    _sample = sample.build();
    _root->add({_sample, _back});
}

void Test::goBack() {
    // Needs an open sample, since both pointers are dereferenced. The list holds copies, which
    // keep the panels alive while they are removed.
    for (const auto& panel : {_sample, _back}) _root->remove(*panel);
    _root->add(_scroll);
    _sample.reset();
}

}  // namespace quarlo::nui
