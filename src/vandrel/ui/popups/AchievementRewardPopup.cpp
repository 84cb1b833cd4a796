#include "vandrel/ui/popups/AchievementRewardPopup.h"

#include "quarlo/audio/AudioService.h"
#include "quarlo/events/Events.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/localization/amounts.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/ui/UIFactory.h"
#include "quarlo/ui/elements/Rig.h"
#include "vandrel/game/Game.h"
#include "vandrel/ui/UIController.h"
#include "vandrel/ui/pressable.h"

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

const char* const kMethod = "popups";
using Texts = std::map<std::string, LocalizedString>;

Texts rewardTexts() {
    return {
        {"POPUP_QUEST_COMPLETED_TITLE",
         tr("YOUVE_COMPLETED_A_PARADE_MISSION", "You've completed a parade mission!")},
        {"POPUP_TXT", tr("PARADE_MISSION_DESC",
                         "There are many more parade missions to complete, so keep an eye out for them!")},
        {"BTN_CLAIM", tr("AWESOME", "Awesome!")},
        {"YOUR_REWARD", tr("YOUR_REWARD", "Your reward")}};
}

Texts descriptionTexts() {
    return {
        {"POPUP_QUEST_COMPLETED_TITLE", tr("CURRENT_PARADE_MISSION", "Current parade mission")},
        {"POPUP_TXT", tr("COMPLETE_TO_GET_REWARD",
                         "Complete this parade mission by spreading fun to all marked buildings. You will "
                         "get a reward once you're done with it!")},
        {"BTN_CLAIM", tr("GOT_IT", "Got it")},
        {"YOUR_REWARD", tr("REWARD_FOR_MISSION", "Mission reward")}};
}

UIDescription layoutOf(const AchievementRewardPopup::Card& card) {
    Texts texts = card.about == AchievementRewardPopup::About::reward ? rewardTexts() : descriptionTexts();
    texts["COIN_REWARD_AMOUNT"] = commaValue(card.coins);
    texts["GEMS_REWARD_AMOUNT"] = commaValue(card.gems);
    return {.size = renderService().getWindowSize(),
            .children = {
                {.id = "bg_popup",
                 .position = {center, center},
                 .depth = 200,
                 .blur = true,
                 .method = kMethod,
                 .rig = rig({.file = "ui/popups/popup_background_mask.json",
                             .skin = "small",
                             .animations = {{"idle", "animation"}}})},
                {.id = "reward_popup",
                 .position = {center, center},
                 .depth = 200,
                 .method = kMethod,
                 .rig = rig({.file = "ui/popups/popup_quest_completed.json",
                             .animations = {{"show", "appear"}, {"idle", "animation"}, {"hide", "hide"}},
                             .strings = std::move(texts),
                             // Its ribbon holds one line.
                             .textSize = {{"POPUP_QUEST_COMPLETED_TITLE", 46}},
                             .highlighting = {pressable("cancel", {"cancel_icon"}), pressable("claim")}})},
            }};
}

}  // namespace

void AchievementRewardPopup::open(const Card& card) {
    const auto view = UIFactory().createUI(layoutOf(card));
    view->analyticsScreen = "Achievement Reward Popup";
    const auto panel = view->getElementById<Rig>("reward_popup");
    panel->initDefaultShow();
    panel->initDefaultHide();
    for (const char* button : {"cancel", "claim"}) {
        panel->onTap(button, [open = std::weak_ptr(view)] {
            const auto view = open.lock();
            if (!view) return;
            audioService().playSound("popup_close");
            uiController().getPopupController().remove(*view);
            events().fire(EVENTS::ClosedAchievementRewardPopup);
        });
    }
    const auto icon = tables().paradeMissionIcons.find(card.mission);
    if (icon != tables().paradeMissionIcons.end()) {
        panel->setAttachment("mood_icon", "ui/main_screen/user/mood_image_temp_rounded", icon->second);
    }
    audioService().playSound("popup_open");
    uiController().getPopupController().push(view);
}

}  // namespace vandrel
