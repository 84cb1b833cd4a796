#include "vandrel/ui/notifications/NotificationController.h"

#include "quarlo/system/RenderService.h"
#include "vandrel/ui/notifications/Notification.h"

#include <algorithm>
#include <utility>

namespace vandrel {

NotificationController::NotificationController() : _layer(quarlo::renderService().createLayer("HUD")) {}

void NotificationController::queue(std::shared_ptr<Notification> notification) {
    const auto place = notification->isUrgent() ? std::ranges::find_if_not(_waiting, &Notification::isUrgent)
                                                : _waiting.end();
    _waiting.insert(place, std::move(notification));
    showNext();
}

bool NotificationController::isAwaited() const {
    return std::ranges::any_of(_waiting, [](const auto& waiting) { return waiting->canBeSeen(); });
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
    if (_current) return;
    const auto next =
        std::ranges::find_if(_waiting, [](const auto& waiting) { return waiting->canBeSeen(); });
    if (next == _waiting.end()) {
        if (_waiting.empty()) return _looking.stop();
        if (!_looking.isBusy()) _looking = quarlo::GameLoop([this](double) { showNext(); });
        return;
    }
    _looking.stop();
    _current = std::move(*next);
    _waiting.erase(next);
    const auto shown = _current;
    shown->show(_layer);
}

bool NotificationController::handleTouch(const std::shared_ptr<quarlo::Touch>&) const {
    return _current && _current->isBlockingTouches();
}

}  // namespace vandrel
