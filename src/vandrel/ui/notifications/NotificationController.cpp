#include "vandrel/ui/notifications/NotificationController.h"

#include "quarlo/system/RenderService.h"
#include "vandrel/ui/notifications/Notification.h"

#include <utility>

namespace vandrel {

NotificationController::NotificationController()
    : _layer(quarlo::renderService().createLayer("HUD")),
      _frontLayer(quarlo::renderService().createLayer("DIALOG")) {}

void NotificationController::queue(std::shared_ptr<Notification> notification) {
    _waiting.push_back(std::move(notification));
    showNext();
}

void NotificationController::pop(const Notification& notification) {
    if (_current.get() != &notification) {
        std::erase_if(_waiting, [&](const auto& waiting) { return waiting.get() == &notification; });
        return;
    }
    const auto keptAlive = std::exchange(_current, nullptr);
    showNext();
}

void NotificationController::showNext() {
    if (_current || _waiting.empty()) return;
    _current = std::move(_waiting.front());
    _waiting.pop_front();
    const auto shown = _current;
    shown->show(shown->isInFront() ? _frontLayer : _layer);
}

bool NotificationController::handleTouch(const std::shared_ptr<quarlo::Touch>&) const {
    return _current && _current->isBlockingTouches();
}

}  // namespace vandrel
