/*
 * Keeps one Touch for each finger that is down and offers its events to the receivers in order
 * until one takes them. A lift or cancel is offered like the rest, then the touch is dropped and
 * the receivers are told to forget it. Mouse input is first made into fingers and then takes the
 * same path through onTouch(). The label lists are separate from this: they only answer
 * canTouchLabel().
 */
#include "quarlo/touches/TouchInputService.h"

#include "pelk/Platform.h"
#include "pelk/base/contains.h"
#include "quarlo/device/System.h"
#include "quarlo/log/Logger.h"

#include <algorithm>

namespace quarlo {
namespace {

constinit const Logger touchInputServiceLog(TouchInputService::kClassName);

bool anyHolds(const std::map<const void*, TouchInputService::Labels>& lists, const std::string& label) {
    // The pointers can be followed unchecked, because set() erases an owner's entry instead of
    // storing nullptr.
    return std::ranges::any_of(lists,
                               [&label](const auto& entry) { return pelk::contains(*entry.second, label); });
}

}  // namespace

TouchInputService::~TouchInputService() {
    // A service that was never started must not clear callbacks that it didn't set.
    if (!_listens) return;
    pelk::Input& input = pelk::platform().input;
    input.onTouch = nullptr;
    input.onFingersLost = nullptr;
    input.onPointerMove = nullptr;
    input.onPointerButton = nullptr;
}

void TouchInputService::start() {
    _listens = true;
    pelk::Input& input = pelk::platform().input;
    const auto intake = [this](const pelk::TouchEvent& event) { onTouch(event); };
    if (input.hasPointer()) {
        const pelk::Size screen = system().getScreenSize();
        _mouse.emplace(intake, pelk::Vec2{screen.width / 2, screen.height / 2});
        input.onPointerMove = [this](pelk::Vec2 position) { _mouse->onMouseMove(position); };
        input.onPointerButton = [this](bool down) {
            _mouse->onMouseLeftClick(down, pelk::platform().input.pointer());
        };
    }
    input.onTouch = intake;
    input.onFingersLost = [this] { cancelTouches(); };
}

void TouchInputService::insertTouchReceiver(TouchReceiver& receiver, std::size_t position) {
    // A position past the end means the end: 9 among three receivers appends.
    const auto offset = static_cast<std::ptrdiff_t>(std::min(position, _receivers.size()));
    _receivers.insert(_receivers.begin() + offset, &receiver);
}

void TouchInputService::clearTouchReceivers() {
    _receivers.clear();
    // Nobody is told to forget these touches. Fingers still down are ignored until they go down
    // again.
    _touches.clear();
}

void TouchInputService::set(LabelLists& lists, const void* owner, Labels labels) {
    if (labels) {
        lists[owner] = std::move(labels);
    } else {
        lists.erase(owner);
    }
}

bool TouchInputService::canTouchLabel(const std::string& label) const {
    // An empty list is a limit too: if it is the only whitelist, no label passes.
    return !anyHolds(_blacklists, label) && (_whitelists.empty() || anyHolds(_whitelists, label));
}

void TouchInputService::onTouch(const pelk::TouchEvent& event) {
    const auto live = _touches.find(event.finger);
    std::shared_ptr<Touch> touch;
    if (live != _touches.end()) {
        touch = live->second;
        touch->update(event);
        if (event.phase == Touch::Type::up || event.phase == Touch::Type::cancel) {
            touch->setDismissed(true);
            touchInputServiceLog.debug("Touch end", event.finger);
        }
    } else {
        // Mouse moves without a pressed button end here, since no touch was begun for them.
        if (event.phase != Touch::Type::down) return;
        touch = std::make_shared<Touch>(event.finger, event.position);
        _touches[event.finger] = touch;
        touchInputServiceLog.debug("Touch start", event.finger);
    }
    touchInputServiceLog.debug("Handling touch", event.finger);
    offer(touch);
    // A receiver may keep the touch alive.
    if (!touch->isDismissed()) return;
    // Erased first, so that receivers already find the finger gone when they are told. The local
    // pointer keeps the touch alive until then.
    _touches.erase(event.finger);
    forget(*touch);
}

void TouchInputService::cancelTouches() {
    // A copy, because onTouch() erases from the map while this loop runs.
    const auto touches = _touches;
    for (const auto& [finger, touch] : touches)
        onTouch({.phase = Touch::Type::cancel, .finger = finger, .position = touch->getScreenPosition()});
}

void TouchInputService::offer(const std::shared_ptr<Touch>& touch) {
    // A receiver may leave, or bring others, while it answers.
    const std::vector<TouchReceiver*> receivers = _receivers;
    for (TouchReceiver* receiver : receivers) {
        // The pointer is only compared here, so a receiver that was removed and destroyed
        // meanwhile is never called. One that was added meanwhile is first asked at the next
        // event.
        if (!pelk::contains(_receivers, receiver)) continue;
        if (_disabledForLoading && !receiver->handleDuringLoading) continue;
        if (receiver->handleTouch(touch)) return;
    }
}

void TouchInputService::forget(const Touch& touch) {
    const std::vector<TouchReceiver*> receivers = _receivers;
    // Unlike offer(), this passes over nobody during loading and doesn't stop at the first
    // receiver.
    for (TouchReceiver* receiver : receivers) {
        if (pelk::contains(_receivers, receiver)) receiver->forgetTouch(touch);
    }
}

}  // namespace quarlo
