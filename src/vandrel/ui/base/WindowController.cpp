#include "vandrel/ui/base/WindowController.h"

#include "pelk/Platform.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/touches/TouchInputService.h"
#include "quarlo/ui/UIFactory.h"

#include <algorithm>
#include <utility>

namespace vandrel {

using quarlo::Window;
using enum quarlo::Anchor;

namespace {

constexpr float TINT_ALPHA = 0.4f;

}  // namespace

quarlo::UIDescription screenTint() {
    return {.id = "tint",
            .position = {center, center},
            .size = quarlo::renderService().getWindowSize(),
            .depth = -1000000,
            .color = pelk::Color{TINT_ALPHA, TINT_ALPHA, TINT_ALPHA, TINT_ALPHA},
            .image = quarlo::ImageSettings{.texture = "mask.png"}};
}

quarlo::UIDescription blurredArea(quarlo::UIPosition position, pelk::Size size) {
    return {.position = position,
            .size = size,
            .blur = true,
            .image = quarlo::ImageSettings{.texture = "mask.png"}};
}

WindowController::WindowController(const std::shared_ptr<pelk::BlurLayer>& blur, const Options& options,
                                   Listener onScreen)
    : _layer(quarlo::renderService().createLayer(options.layerName)),
      _passTouches(options.passTouches),
      _answersDuringLoading(options.answersDuringLoading),
      _onScreen(std::move(onScreen)) {
    _layer->blur = blur;
    if (options.tint) _tint = quarlo::UIFactory(_layer).createUI(screenTint());
}

void WindowController::push(std::shared_ptr<Window> window, std::shared_ptr<pelk::Layer> layer) {
    const Window* pushed = window.get();
    _windows.push_back({std::move(window), std::move(layer)});
    update();
    if (getShown() == pushed) notifyAnalytics();
}

std::shared_ptr<Window> WindowController::pop() {
    if (_windows.empty()) return nullptr;
    const auto window = _windows.back().window;
    remove(*window);
    if (getShown()) notifyAnalytics();
    return window;
}

std::vector<std::shared_ptr<Window>> WindowController::clear() {
    std::vector<std::shared_ptr<Window>> cleared;
    while (true) {
        // As one closes, others may open or go.
        const auto top =
            std::find_if(_windows.rbegin(), _windows.rend(), [](const Entry& entry) { return !entry.layer; });
        if (top == _windows.rend()) return cleared;
        cleared.push_back(top->window);
        remove(*cleared.back());
    }
}

void WindowController::remove(const Window& window) {
    std::vector<Entry> removed;
    std::erase_if(_windows, [&](const Entry& entry) {
        if (entry.window.get() != &window) return false;
        removed.push_back(entry);
        return true;
    });
    if (removed.empty()) return;
    // Off the stack before it is hidden: a window may ask to be removed once more as it closes.
    for (Entry& entry : removed) hide(entry);
    update();
    if (_windows.empty()) notifyAnalytics();
}

void WindowController::hide(Entry& entry) {
    if (!std::exchange(entry.wasShown, false)) return;
    const auto window = entry.window;
    window->hide();
}

bool WindowController::isHeldBack() const {
    return _queueing || (_answersDuringLoading && quarlo::touchInputService().isDisabledForLoading());
}

/// What the player should see. A window with a layer of its own is never held back.
WindowController::Entry* WindowController::findTop() {
    const auto top =
        std::find_if(_windows.rbegin(), _windows.rend(),
                     [isHeldBack = isHeldBack()](const Entry& entry) { return !isHeldBack || entry.layer; });
    return top == _windows.rend() ? nullptr : &*top;
}

/// Hides what is covered or held back, and shows what is on top now.
void WindowController::update() {
    const auto covered = std::find_if(_windows.begin(), _windows.end(), [this](const Entry& entry) {
        return entry.wasShown && &entry != findTop();
    });
    if (covered != _windows.end()) {
        hide(*covered);
        return update();  // as it closes, a window may open others
    }
    showTint();
    Entry* top = findTop();
    if (top && !std::exchange(top->wasShown, true)) {
        const auto window = top->window;
        // Letters would go on into a field that it covers.
        if (!_passTouches) pelk::platform().keyboard.stop();
        window->show(top->layer ? top->layer : _layer);
    }
}

void WindowController::showTint() {
    if (!_tint) return;
    if (getShown()) {
        _tint->show();
    } else {
        _tint->hide();
    }
}

void WindowController::notifyAnalytics() {
    if (!isShowing()) {
        if (_child) _child->notifyAnalytics();
    } else if (const std::string& screen = getShown()->analyticsScreen; _onScreen && !screen.empty()) {
        _onScreen(screen);
    }
}

void WindowController::setQueueing(bool queueing) {
    if (std::exchange(_queueing, queueing) == queueing) return;
    _hiding.stop();
    if (!_queueing) {
        update();
        return notifyAnalytics();
    }
    // One frame later: the window itself may be asking, from one of its buttons.
    _hiding = pelk::performAfterDelay(0, [this] { update(); });
    showTint();
    if (!getShown()) notifyAnalytics();
}

void WindowController::finishLoading() {
    const Entry* top = findTop();
    const bool isNew = top && !top->wasShown;
    update();
    if (isNew) notifyAnalytics();
}

Window* WindowController::getShown() {
    const Entry* top = findTop();
    return top ? top->window.get() : nullptr;
}

bool WindowController::handleTouch(const std::shared_ptr<quarlo::Touch>& touch) {
    const Entry* top = findTop();
    const auto window = top ? top->window : nullptr;
    if (touch->getType() == quarlo::Touch::Type::down) _touched[touch->getId()] = window;
    if (!window) return false;
    // A finger that was down before the window came is busy with what lies behind.
    const bool isMeant = !_passTouches || _touched[touch->getId()].lock() == window;
    const bool isTaken = isMeant && window->handleTouch(touch);
    return isTaken || !_passTouches;
}

}  // namespace vandrel
