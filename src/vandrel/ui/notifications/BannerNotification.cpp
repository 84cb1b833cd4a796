#include "vandrel/ui/notifications/BannerNotification.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/localized.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/ui/base/IconLoader.h"
#include "vandrel/ui/base/WindowController.h"

#include <utility>

namespace vandrel {

using namespace quarlo;
using enum Anchor;

LocalizedString BannerNotification::questNews() {
    return tr("QUEST_NOTIFICATION_COMPLETED", "quest completed!");
}

std::shared_ptr<BannerNotification> BannerNotification::questCompleted(const LocalizedString& title,
                                                                       const std::string& icon) {
    return std::make_shared<BannerNotification>(Banner{.file = "ui/popups/popup_quest_completed_banner.json",
                                                       .name = title,
                                                       .news = questNews(),
                                                       .icon = icon});
}

static std::shared_ptr<BannerNotification> newsOfFloat(const std::string& floatId,
                                                       const LocalizedString& news) {
    const FloatRecord* record = tables().floats.find(floatId);
    const auto icon = UIFactory().createUI(IconLoader::getFlotillaIcon(floatId, {.scale = 0.45}));
    return std::make_shared<BannerNotification>(
        BannerNotification::Banner{.file = "ui/popups/popup_float_unlocked_banner.json",
                                   .name = record ? localized(record->name) : LocalizedString(),
                                   .news = news,
                                   .icon = std::shared_ptr<SlotGuest>(icon)});
}

std::shared_ptr<BannerNotification> BannerNotification::floatUnlocked(const std::string& floatId) {
    return newsOfFloat(floatId, tr("FLOAT_NOTIFICATION_UNLOCKED", "Float Unlocked!"));
}

std::shared_ptr<BannerNotification> BannerNotification::floatsWornOut(
    const std::vector<std::string>& floatIds) {
    const auto others = static_cast<double>(floatIds.size() - 1);
    const LocalizedString news =
        others > 0 ? tr("FLOAT_NOTIFICATION_WORN_OUT_MANY", "and ${count} more: last parade done!")
                   : tr("FLOAT_NOTIFICATION_WORN_OUT", "Last parade done!");
    return newsOfFloat(floatIds.front(), format(news, {{"count", others}}));
}

std::shared_ptr<BannerNotification> BannerNotification::newsOf(const LocalizedString& who,
                                                               const LocalizedString& news,
                                                               const SlotPicture& picture) {
    return std::make_shared<BannerNotification>(Banner{
        .file = "ui/popups/popup_quest_completed_banner.json", .name = who, .news = news, .icon = picture});
}

BannerNotification::BannerNotification(const Banner& banner)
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
                                                 {"QUEST_BANNER_COMPLETED", banner.news}}})}}}) {
    panel().setAttachment("mood_icon", "ui/main_screen/user/mood_image_temp_rounded", banner.icon);
}

bool BannerNotification::canBeSeen() const {
    return !popupStack().isShowing() && !windowStack().isShowing() && !tutorialStack().isShowing() &&
           !mapController().showsParade();
}

void BannerNotification::show(std::shared_ptr<pelk::Layer> layer) {
    Notification::show(std::move(layer));
    panel().switchAnimation("show", Playing::once,
                            [this] { panel().switchAnimation("hide", Playing::once, [this] { hide(); }); });
}

}  // namespace vandrel
