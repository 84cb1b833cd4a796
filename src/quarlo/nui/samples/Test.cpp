#include "quarlo/nui/samples/Test.h"

#include "pelk/scene/Painter.h"
#include "quarlo/device/System.h"

namespace quarlo::nui {
namespace {

constexpr pelk::Color slate{0.12f, 0.14f, 0.2f, 1}, green{0.1f, 0.45f, 0.15f, 0.9f}, unseen{0, 0, 0, 0};
constexpr double inFront = 999999999;

std::shared_ptr<pelk::Prop> backdrop() {
    const pelk::Rect screen = pelk::Rect::centered(system().getScreenSize());
    return std::make_shared<pelk::Prop>(std::make_shared<pelk::CallbackDeck>(
        screen, [screen](pelk::Painter& painter) { painter.fillRect(screen, slate); }));
}

}  // namespace

Test::Test()
    : _root(create({.scaler = Scaler::UI,
                    .size = ScreenSize,
                    .prop = backdrop(),
                    .children = {{.id = "scroll",
                                  .type = Scroll::Settings{.direction = Direction::Vertical},
                                  .size = ScreenSize,
                                  .children = {{.id = "list",
                                                .type = Grid::Settings{.columns = 4,
                                                                       .rows = Grid::InfiniteRows,
                                                                       .gaps = {20, 20}}}}}}})),
      _scroll(_root->find("scroll")),
      _back(create({.id = "back",
                    .scaler = Scaler::UI,
                    .align = Align::TopRight,
                    .size = {100, 100},
                    .priority = inFront,
                    .debug = true,
                    .text = "Back",
                    .color = green})),
      _caption(create({.scaler = Scaler::UI,
                       .align = Align::TopLeft,
                       .pos = {10, -110},
                       .size = {380, 100},
                       .priority = inFront,
                       .touchable = false,
                       .debug = true,
                       .color = unseen})),
      _loop([this](double seconds) { _root->update(seconds); }) {
    _back->onTap([this] { goBack(); });
    const auto list = _root->find("list");
    for (const samples::Sample& sample : samples::inMenuOrder()) {
        const auto button = create({.scaler = Scaler::UI,
                                    .size = {400, 120},
                                    .debug = true,
                                    .text = sample.name,
                                    .color = sample.color});
        button->onTap([this, &sample] { open(sample); });
        list->add(button);
    }
}

void Test::open(const samples::Sample& sample) {
    _root->remove(*_scroll);
    _sample = sample.build();
    _caption->getDebug()->setText(sample.caption);
    _root->add({_sample, _caption, _back});
}

void Test::goBack() {
    for (const auto& panel : {_sample, _caption, _back}) _root->remove(*panel);
    _sample.reset();
    _root->add(_scroll);
}

}  // namespace quarlo::nui
