#include "vandrel/ui/answerGame.h"

#include "quarlo/achievements/AchievementService.h"
#include "quarlo/system/RenderService.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/ui/hud/HudController.h"
#include "vandrel/ui/hud/book/BookScreen.h"
#include "vandrel/ui/hud/parade/ParadeFinishedPopup.h"
#include "vandrel/ui/hud/residents/ResidentSelector.h"
#include "vandrel/ui/notifications/SpinnerNotification.h"
#include "vandrel/ui/popups/AskToConnectToSocialPopup.h"
#include "vandrel/ui/popups/DailyRewardPopup.h"
#include "vandrel/ui/popups/LevelupPopup.h"
#include "vandrel/ui/popups/NameGenderPopup.h"
#include "vandrel/ui/popups/NotEnoughBuildersPopup.h"
#include "vandrel/ui/popups/NotEnoughCoinsPopup.h"
#include "vandrel/ui/popups/Popup.h"
#include "vandrel/ui/popups/UserDataConflictPopup.h"

#include <memory>
#include <utility>

namespace vandrel {

void answerGame(Screens& screens) {
    screens.offerCoins = [](double price, Then then, Then onEnterShop) {
        Screen::open<NotEnoughCoinsPopup>(price, std::move(then), std::move(onEnterShop));
    };
    screens.offerBuilder = [](quarlo::Cell construction, Then then) {
        Screen::open<NotEnoughBuildersPopup>(construction, std::move(then));
    };
    screens.showLevelUp = [](const LevelUp& levelUp, Then then) {
        Screen::open<LevelupPopup>(levelUp, std::move(then));
    };
    screens.showMissionWonAgain = [](const MissionWonAgain& won, Then then) {
        Screen::open<LevelupPopup>(won, std::move(then));
    };
    screens.showParadeResult = [](const ParadeResult& result, Then then) {
        Screen::open<ParadeFinishedPopup>(result, std::move(then));
    };
    screens.showDailyReward = [](int today, Then then) {
        Screen::open<DailyRewardPopup>(today, std::move(then));
    };
    screens.chooseCity = [open = std::weak_ptr<Screen>()](const CityChoice& choice, Then useLocal) mutable {
        // Another device may have logged in before the player answered; then the cities are other ones.
        if (const auto outdated = open.lock()) outdated->hide();
        const auto popup = std::make_shared<UserDataConflictPopup>(choice, std::move(useLocal));
        popup->show(quarlo::renderService().getSystemLayer());
        open = popup;
    };
    screens.askToConnectSocial = [] { Screen::open<AskToConnectToSocialPopup>(); };
    screens.gatherInterests = [] { Screen::open<NameGenderPopup>(); };
    screens.selectResident = [](const std::shared_ptr<Structure>& home) {
        ResidentSelector::selectResident(home);
    };
    screens.showMessage = [](const Message& message) {
        Popup::open(message, message.aboveAll ? quarlo::renderService().getSystemLayer() : nullptr);
    };
    const auto spinner = std::make_shared<SpinnerNotification>();
    screens.spinner = {.show =
                           [spinner] {
                               spinner->hide();  // it may turn, or wait for its turn
                               spinner->queue();
                           },
                       .hide = [spinner] { spinner->hide(); }};
    screens.hideBook = [] { bookScreen().close(); };
    screens.offerChatSquareReward = [] {
        const auto quest = quarlo::achievementService().getQuest(tables().quests.chatOpenedFtueId);
        const bool isClaimable = quest && quest->isClaimable();
        if (isClaimable) getHudController().neighbours.openQuests();
        return isClaimable;
    };
}

}  // namespace vandrel
