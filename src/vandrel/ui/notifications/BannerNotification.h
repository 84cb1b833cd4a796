#pragma once

#include "quarlo/localization/LocalizedString.h"
#include "quarlo/rig/SlotPicture.h"
#include "vandrel/ui/notifications/Notification.h"

#include <memory>
#include <string>

namespace vandrel {

/// Good news that drops in from the top, can be read, and leaves again.
class BannerNotification : public Notification {
public:
    void show(std::shared_ptr<pelk::Layer> layer) override;

protected:
    struct Banner {
        std::string file;
        quarlo::LocalizedString name, news;
        quarlo::SlotPicture icon;
    };
    BannerNotification(const Banner& banner, NotificationController* handler);
};

}  // namespace vandrel
