#pragma once

#include "vandrel/ui/notifications/BannerNotification.h"

#include <string>

namespace vandrel {

/// For a float that can be built from now on, because all buildings that it needs stand.
class FloatUnlockNotification : public BannerNotification {
public:
    explicit FloatUnlockNotification(const std::string& floatId, NotificationController* handler = nullptr);
};

}  // namespace vandrel
