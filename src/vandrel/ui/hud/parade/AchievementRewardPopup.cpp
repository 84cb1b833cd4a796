#include "vandrel/ui/hud/parade/AchievementRewardPopup.h"

#include "quarlo/events/Events.h"
#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/EventOf.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/ui/base/pressable.h"

namespace vandrel {
namespace {

using namespace quarlo;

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

Texts textsOf(const MissionCard& card) {
    Texts texts = card.about == MissionCard::TextType::reward ? rewardTexts() : descriptionTexts();
    texts["COIN_REWARD_AMOUNT"] = card.coins;
    texts["GEMS_REWARD_AMOUNT"] = card.gems;
    return texts;
}

UIDescription RIG_LAYOUT(const MissionCard& card) {
    return popupPanel({.file = "ui/popups/popup_quest_completed.json",
                       .skin = "default",
                       .strings = textsOf(card),
                       .highlighting = {closeButton(), pressable("claim")}},
                      "reward_popup");
}

}  // namespace

AchievementRewardPopup::AchievementRewardPopup(const MissionCard& card)
    : Screen(
          {.name = "Achievement Reward Popup", .backdrop = Backdrop::small, .children = {RIG_LAYOUT(card)}}) {
    onTap("claim", [this] { hide(); });
    const auto icon = tables().paradeMissionIcons.find(card.mission);
    if (icon != tables().paradeMissionIcons.end()) {
        panel().setAttachment("mood_icon", "ui/main_screen/user/mood_image_temp_rounded", icon->second);
    }
}

void AchievementRewardPopup::hide() {
    const auto keptAlive = shared_from_this();
    Screen::hide();
    events().fire(EventOf<AchievementRewardPopup, EVENTS::ClosedAchievementRewardPopup>{*this});
}

}  // namespace vandrel
