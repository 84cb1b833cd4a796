#include "vandrel/ui/notifications/BannerNotification.h"

#include "quarlo/audio/AudioService.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/ui/UIFactory.h"
#include "quarlo/ui/elements/Rig.h"

namespace vandrel {

using namespace quarlo;
using enum Anchor;

std::shared_ptr<BannerNotification> BannerNotification::questCompleted(const LocalizedString& title,
                                                                       const std::string& icon) {
    return std::make_shared<BannerNotification>(
        Banner{.file = "ui/popups/popup_quest_completed_banner.json",
               .name = title,
               .news = tr("QUEST_NOTIFICATION_COMPLETED", "quest completed!"),
               .icon = icon});
}

std::shared_ptr<BannerNotification> BannerNotification::floatUnlocked(const LocalizedString& name,
                                                                      const UIDescription& icon) {
    // Slots have their y downwards, so what stands in them has to stand on its head.
    icon.rig->flip = {.x = false, .y = true};
    return std::make_shared<BannerNotification>(
        Banner{.file = "ui/popups/popup_float_unlocked_banner.json",
               .name = name,
               .news = tr("FLOAT_NOTIFICATION_UNLOCKED", "Float Unlocked!"),
               .icon = std::shared_ptr<SlotGuest>(UIFactory().createUI(icon))});
}

void BannerNotification::show(const std::shared_ptr<pelk::Layer>& layer) {
    _view = UIFactory().createUI(
        {.position = {center, center},
         .size = renderService().getWindowSize(),
         .children = {{.id = "popup",
                       .position = {center, top},
                       .method = "ui",
                       .rig = rig({.file = _banner.file,
                                   .animations = {{"show", "appear"}, {"idle", "appear"}, {"hide", "hide"}},
                                   .strings = {{"QUEST_BANNER_NAME", _banner.name},
                                               {"QUEST_BANNER_COMPLETED", _banner.news}}})}}});
    const auto banner = _view->getElementById<Rig>("popup");
    banner->setAttachment("mood_icon", "ui/main_screen/user/mood_image_temp_rounded", _banner.icon);
    banner->addStateCallback(Rig::State::show, [this](SkeletonObject& skeleton) {
        skeleton.switchAnimation("show", Playing::once, [this, &skeleton] {
            skeleton.switchAnimation("hide", Playing::once, [this] { hide(); });
        });
    });
    audioService().playSound("completed_quest");
    _view->show(layer);
}

void BannerNotification::hide() {
    const auto keptAlive = shared_from_this();
    if (_view) _view->hide();
    Notification::hide();
}

}  // namespace vandrel
