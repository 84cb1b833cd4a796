#include "vandrel/ui/notifications/Notification.h"

#include "vandrel/ui/notifications/NotificationController.h"

#include <utility>

namespace vandrel {

NotificationController& Notification::handler() const {
    return _handler ? *_handler : getNotificationController();
}

void Notification::queue() { handler().queue(std::static_pointer_cast<Notification>(shared_from_this())); }

void Notification::show(std::shared_ptr<pelk::Layer> layer) {
    enter();
    view().show(std::move(layer));
}

void Notification::hide() {
    const auto keptAlive = shared_from_this();
    leave();
    view().hide();
    handler().pop(*this);
}

}  // namespace vandrel
