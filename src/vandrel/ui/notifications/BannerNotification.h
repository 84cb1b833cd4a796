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
    struct Banner {
        std::string file;
        quarlo::LocalizedString name, news;
        quarlo::SlotPicture icon;
    };
    explicit BannerNotification(const Banner& banner, NotificationController* handler = nullptr);

    /// `icon`: the file name of the quest's picture.
    [[nodiscard]] static std::shared_ptr<BannerNotification> questCompleted(
        const quarlo::LocalizedString& title, const std::string& icon,
        NotificationController* handler = nullptr);
    /// For a float that can be built from now on, because all buildings that it needs stand.
    [[nodiscard]] static std::shared_ptr<BannerNotification> floatUnlocked(
        const std::string& floatId, NotificationController* handler = nullptr);
    void show(std::shared_ptr<pelk::Layer> layer) override;
};

}  // namespace vandrel
