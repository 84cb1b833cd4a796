#include "vandrel/ui/notifications/BannerNotification.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/localized.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/ui/base/IconLoader.h"

#include <utility>

namespace vandrel {

using namespace quarlo;
using enum Anchor;

std::shared_ptr<BannerNotification> BannerNotification::questCompleted(const LocalizedString& title,
                                                                       const std::string& icon,
                                                                       NotificationController* handler) {
    return std::make_shared<BannerNotification>(
        Banner{.file = "ui/popups/popup_quest_completed_banner.json",
               .name = title,
               .news = tr("QUEST_NOTIFICATION_COMPLETED", "quest completed!"),
               .icon = icon},
        handler);
}

std::shared_ptr<BannerNotification> BannerNotification::floatUnlocked(const std::string& floatId,
                                                                      NotificationController* handler) {
    const FloatRecord* record = tables().floats.find(floatId);
    const auto icon = UIFactory().createUI(IconLoader::getFlotillaIcon(floatId, {.scale = 0.5}));
    return std::make_shared<BannerNotification>(
        Banner{.file = "ui/popups/popup_float_unlocked_banner.json",
               .name = record ? localized(record->name) : LocalizedString(),
               .news = tr("FLOAT_NOTIFICATION_UNLOCKED", "Float Unlocked!"),
               .icon = std::shared_ptr<SlotGuest>(icon)},
        handler);
}

BannerNotification::BannerNotification(const Banner& banner, NotificationController* handler)
    : Notification(
          {.name = "Banner",
           .openSound = "completed_quest",
           .closeSound = "",
           .children = {{.id = "popup",
                         .position = {center, top},
                         .method = "ui",
                         .rig = rig({.file = banner.file,
                                     .animations = {{"show", "appear"}, {"idle", "appear"}, {"hide", "hide"}},
                                     .strings = {{"QUEST_BANNER_NAME", banner.name},
                                                 {"QUEST_BANNER_COMPLETED", banner.news}}})}}},
          handler) {
    panel().setAttachment("mood_icon", "ui/main_screen/user/mood_image_temp_rounded", banner.icon);
}

void BannerNotification::show(std::shared_ptr<pelk::Layer> layer) {
    Notification::show(std::move(layer));
    panel().switchAnimation("show", Playing::once,
                            [this] { panel().switchAnimation("hide", Playing::once, [this] { hide(); }); });
}

}  // namespace vandrel
