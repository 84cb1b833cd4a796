#include "vandrel/ui/notifications/FloatUnlockNotification.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/localized.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/ui/base/IconLoader.h"

namespace vandrel {
namespace {

quarlo::LocalizedString nameOf(const std::string& floatId) {
    const FloatRecord* record = tables().floats.find(floatId);
    return record ? localized(record->name) : quarlo::LocalizedString();
}

std::shared_ptr<quarlo::SlotGuest> iconOf(const std::string& floatId) {
    return quarlo::UIFactory().createUI(IconLoader::getFlotillaIcon(floatId, {.scale = 0.5}));
}

}  // namespace

FloatUnlockNotification::FloatUnlockNotification(const std::string& floatId, NotificationController* handler)
    : BannerNotification({.file = "ui/popups/popup_float_unlocked_banner.json",
                          .name = nameOf(floatId),
                          .news = quarlo::tr("FLOAT_NOTIFICATION_UNLOCKED", "Float Unlocked!"),
                          .icon = iconOf(floatId)},
                         handler) {}

}  // namespace vandrel
