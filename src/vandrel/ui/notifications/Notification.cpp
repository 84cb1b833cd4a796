#include "vandrel/ui/notifications/Notification.h"

#include "vandrel/ui/UIController.h"

#include <utility>

namespace vandrel {
namespace {

NotificationController& controller() { return uiController().getNotificationController(); }

}  // namespace

void Notification::queue() { controller().queue(std::static_pointer_cast<Notification>(shared_from_this())); }

void Notification::show(std::shared_ptr<pelk::Layer> layer) {
    enter();
    view().show(std::move(layer));
}

void Notification::hide() {
    const auto keptAlive = shared_from_this();
    leave();
    view().hide();
    controller().pop(*this);
}

}  // namespace vandrel
