#include "vandrel/ui/WindowController.h"

#include "pelk/Platform.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/ui/UIFactory.h"

#include <algorithm>
#include <utility>

namespace vandrel {

using quarlo::Window;
using enum quarlo::Anchor;

quarlo::UIDescription screenTint() {
    return {.position = {center, center},
            .size = quarlo::renderService().getWindowSize(),
            .depth = -1000000,
            .color = pelk::Color{0.4f, 0.4f, 0.4f, 0.4f},
            .image = quarlo::ImageSettings{.texture = "mask.png"}};
}

WindowController::WindowController(const std::shared_ptr<pelk::BlurLayer>& blur, const Options& options,
                                   std::function<void()> onChange)
    : _layer(quarlo::renderService().createLayer(options.layerName)),
      _passTouches(options.passTouches),
      _onChange(std::move(onChange)) {
    _layer->blur = blur;
    if (options.tint) _tint = quarlo::UIFactory(_layer).createUI(screenTint());
}

WindowController::~WindowController() { _hiding.stop(); }

void WindowController::push(std::shared_ptr<Window> window, std::shared_ptr<pelk::Layer> layer) {
    if (!_windows.empty()) hide(_windows.back());
    _windows.push_back({std::move(window)});
    update(std::move(layer));
}

std::shared_ptr<Window> WindowController::pop() {
    if (_windows.empty()) return nullptr;
    const auto window = _windows.back().window;
    remove(*window);
    return window;
}

void WindowController::remove(const Window& window) {
    const auto found = std::find_if(_windows.begin(), _windows.end(),
                                    [&](const Entry& entry) { return entry.window.get() == &window; });
    if (found == _windows.end()) return;
    // Off the stack before it is hidden: a window may ask to be removed once more as it closes.
    Entry removed = std::move(*found);
    _windows.erase(found);
    hide(removed);
    update();
}

void WindowController::hide(Entry& entry) {
    if (!std::exchange(entry.isShown, false)) return;
    const auto window = entry.window;
    window->hide();
}

/// Shows what is on top now.
void WindowController::update(std::shared_ptr<pelk::Layer> layer) {
    if (_tint && isShowing()) _tint->show();
    if (_tint && !isShowing()) _tint->hide();
    if (isShowing() && !std::exchange(_windows.back().isShown, true)) {
        const auto window = _windows.back().window;
        window->show(layer ? std::move(layer) : _layer);
    }
    if (_onChange) _onChange();
}

void WindowController::setQueueing(bool queueing) {
    if (std::exchange(_queueing, queueing) == queueing) return;
    _hiding.stop();
    // One frame later: the window itself may be asking, from one of its buttons.
    if (_queueing) {
        _hiding = pelk::after(0, [this] {
            if (!_windows.empty()) hide(_windows.back());
        });
    }
    update();
}

Window* WindowController::getShown() const {
    return _queueing || _windows.empty() ? nullptr : _windows.back().window.get();
}

bool WindowController::handleTouch(const std::shared_ptr<quarlo::Touch>& touch) {
    if (!isShowing()) return false;
    const auto window = _windows.back().window;
    const bool isTaken = window->handleTouch(touch);
    return isTaken || !_passTouches;
}

}  // namespace vandrel
