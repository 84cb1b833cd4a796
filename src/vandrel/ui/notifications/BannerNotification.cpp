#include "vandrel/ui/notifications/BannerNotification.h"

#include <utility>

namespace vandrel {

using namespace quarlo;
using enum Anchor;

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
