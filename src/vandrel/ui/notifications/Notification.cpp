#include "vandrel/ui/notifications/Notification.h"

#include "vandrel/ui/UIController.h"

namespace vandrel {

void Notification::queue() { uiController().getNotificationController().queue(shared_from_this()); }

void Notification::hide() { uiController().getNotificationController().pop(*this); }

}  // namespace vandrel
