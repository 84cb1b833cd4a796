#include "vandrel/ui/samples.h"

#include "quarlo/achievements/AchievementService.h"
#include "quarlo/events/Events.h"
#include "quarlo/nui/NUI.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/login/CityChoice.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/map/street/Roadworks.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/game/map/structures/StructureFactory.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/ui/avatar/MoodPopup.h"
#include "vandrel/ui/hud/HudController.h"
#include "vandrel/ui/hud/book/BookScreen.h"
#include "vandrel/ui/hud/buildings/CustomizeSelectionPopup.h"
#include "vandrel/ui/hud/buildings/MayorHousePopup.h"
#include "vandrel/ui/hud/buildings/RoadworksPopup.h"
#include "vandrel/ui/hud/buildings/UpgradePopup.h"
#include "vandrel/ui/hud/buildings/UpgradeSelectionPopup.h"
#include "vandrel/ui/hud/clubs/ClubBillboardPopup.h"
#include "vandrel/ui/hud/clubs/ClubFriendsPopup.h"
#include "vandrel/ui/hud/clubs/ClubInfoPopup.h"
#include "vandrel/ui/hud/clubs/ClubManagementPopup.h"
#include "vandrel/ui/hud/clubs/ClubNameDescriptionPopup.h"
#include "vandrel/ui/hud/floats/RequiredBuildingPopup.h"
#include "vandrel/ui/hud/friends/FriendsController.h"
#include "vandrel/ui/hud/parade/AchievementRewardPopup.h"
#include "vandrel/ui/hud/parade/ParadeFinishedPopup.h"
#include "vandrel/ui/hud/parade/RoadDesigner.h"
#include "vandrel/ui/hud/pause/PauseController.h"
#include "vandrel/ui/hud/pause/RedeemController.h"
#include "vandrel/ui/hud/quests/QuestController.h"
#include "vandrel/ui/hud/residents/QuizPopup.h"
#include "vandrel/ui/hud/residents/ResidentReceiverPopup.h"
#include "vandrel/ui/hud/residents/ResidentSelectionFriendPopup.h"
#include "vandrel/ui/hud/residents/ResidentSelectionPopup.h"
#include "vandrel/ui/notifications/AchievementNotification.h"
#include "vandrel/ui/notifications/FloatUnlockNotification.h"
#include "vandrel/ui/notifications/SpinnerNotification.h"
#include "vandrel/ui/popups/AskToConnectToSocialPopup.h"
#include "vandrel/ui/popups/DailyRewardPopup.h"
#include "vandrel/ui/popups/LevelupPopup.h"
#include "vandrel/ui/popups/NameGenderPopup.h"
#include "vandrel/ui/popups/NotEnoughBuildersPopup.h"
#include "vandrel/ui/popups/NotEnoughCoinsPopup.h"
#include "vandrel/ui/popups/NotEnoughPremiumPopup.h"
#include "vandrel/ui/popups/Popup.h"
#include "vandrel/ui/popups/PurchaseNoticePopup.h"
#include "vandrel/ui/popups/UpgradeBuildersCapPopup.h"

#include <algorithm>
#include <functional>
#include <optional>
#include <utility>

namespace vandrel {
namespace {

void openMessage() {
    Popup::open({.title = "Sell?",
                 .text = "The house will be gone for good.",
                 .buttons = {{.title = "No", .skin = Popup::Style::red}, {.title = "Yes"}}});
}

void openRoadworks() {
    const auto roadworks = std::make_shared<Roadworks>(getMapController().getMap().getObjectLayer());
    roadworks->setAppearTime(gameClock().getTime());
    roadworks->setRemovalTime(gameClock().getTime() + 24 * 60 * 60);
    const auto popup = Screen::open<RoadworksPopup>(roadworks);
    // The offer lasts as long as the roadworks do.
    popup->onCancel = [roadworks, open = std::weak_ptr(popup)] {
        if (const auto shown = open.lock()) shown->hide();
    };
}

void openQuestBanner() {
    const auto& quests = quarlo::achievementService().getQuests();
    if (quests.empty()) return;
    std::make_shared<AchievementNotification>(quests.begin()->second->getLevel())->queue();
}

void openFloatBanner() { std::make_shared<FloatUnlockNotification>("disco_2")->queue(); }

void openMissionCard(MissionCard::TextType about) {
    Screen::open<AchievementRewardPopup>(MissionCard{.coins = 2500, .gems = 1, .about = about});
}

/// With the mayor's picture, which is drawn long before a player comes here.
void withMayor(std::function<void()> open) {
    if (!getHudController().neighbours.getAvatarPicture().empty()) return open();
    quarlo::events().listen({HudNeighbours::avatarPrerendered}, [open = std::move(open)](const auto&) {
        open();
        return quarlo::Events::Then::stop;
    });
}

/// Also where nobody could log in, and would therefore not be asked.
void openConnect() { std::make_shared<AskToConnectToSocialPopup>()->Screen::show(); }

void openLevelUp() {
    Screen::open<LevelupPopup>(LevelUp{.level = 5}, [] {});
}

/// Of a parade that ran out of time.
void openParadeResult(std::optional<ParadeResult::Mission> mission) {
    const auto run = std::make_shared<Flotilla>(getMapController().getMap(), parade());
    run->sectionSpreadFun(1234567);
    run->end(Flotilla::DEATH_CAUSES::TIME);
    Screen::open<ParadeFinishedPopup>(ParadeResult{.flotilla = run, .mission = std::move(mission)}, [] {});
}

void openLostStory() {
    using Missing = BookMissionController::Missing;
    openParadeResult(
        ParadeResult::Mission{.chapter = 5, .missing = Missing{.what = Missing::What::stars, .count = 12}});
}

/// One of the largest, which needn't stand in the town.
std::shared_ptr<Building> largeBuilding(const std::string& id = "restaurant_3_1") {
    const auto building = StructureFactory(getMapController().getMap()).create(id);
    return std::dynamic_pointer_cast<Building>(building);
}

void openCityChoice() {
    const double now = gameClock().getTime();
    const CityChoice choice{
        .local = {now - 200000, 7}, .stateSignature = {now - 300, 12}, .useServer = [] {}};
    screens().chooseCity(choice, [] {});
}

constexpr const char* longestName = "Mabel Featherstonehaugh-Smythe";

FriendRecord somebody() {
    return {.level = 14,
            .mood = "mood_3",
            .status = "Will swap two tubas and a retired pigeon for a cake",
            .socialInfo = {{"fb", {.uname = longestName, .image = "ui/friends/neighbours/mabel.png"}}}};
}

void meetFriends() {
    pelk::Json friends;
    for (const char* name : {"flora", "juniper", "kofi", "mabel", "otto", "nobody"}) {
        friends[name] = {{"name", name}};
        if (name != std::string_view("nobody"))
            friends[name]["socialInfo"]["fb"] = {
                {"uname", name == std::string_view("mabel") ? longestName : name},
                {"image", "ui/friends/neighbours/" + std::string(name) + ".png"}};
    }
    const pelk::Json record = {{"friends", friends}};
    friendManager().deserialize(quarlo::SavedRecord(record));
    quarlo::events().fire(FriendManager::FRIENDS_REFRESH);
}

void openFriendPicker() {
    meetFriends();
    std::vector<std::string> userIds;
    for (const auto& [userId, record] : friendManager().getFriends()) userIds.push_back(userId);
    Screen::open<ResidentSelectionFriendPopup>(userIds);
}

void openFriends() {
    meetFriends();
    friendsController().openFriendsList();
}

void openRoadDesigner() {
    const auto leave = [] { getHudController().popBottomHud(); };
    const auto designer = std::make_shared<RoadDesigner>();
    designer->setOnDoneCallback(leave);
    designer->setOnCancelCallback(leave);
    getHudController().pushBottomHud(designer, {.canSelect = false});
    designer->start();
}

/// With texts as long as the game lets anybody write them.
Club longestClub() {
    return {.name = "Grandmothers With Wild Motorbikes",
            .description =
                "We meet whenever the moon is round enough to be mistaken for a cheese, wherever a "
                "street is wide enough for forty-two tubas, a trampoline and somebody's aunt. Bring a "
                "hat, a second hat for the first hat, something that rattles, and your own pudding spoon. "
                "Mind the geese!",
            .members = 12345,
            .billboard = BillboardStyle{.text = "Vroom!", .fontIndex = 2, .styleIndex = 3}};
}

template <class Popup>
void openClubPopup(const Club& club) {
    openFriends();
    Screen::open<Popup>(club);
}

void openSpinner() {
    const auto spinner = std::make_shared<SpinnerNotification>(60);
    spinner->enableTint(true);
    spinner->queue();
}

/// What the layout toolkit can do, one screen after the other.
void openToolkit() { quarlo::nui::test(); }

}  // namespace

std::span<const Sample> samples() {
    // clang-format off
    static const Sample all[] = {
        {"book", [] { bookScreen().open(BookScreen::Cover::none); }},
        {"building", [] { Screen::open<UpgradePopup>(largeBuilding()); }},
        {"building-upgrades", [] { Screen::open<UpgradeSelectionPopup>(largeBuilding()); }},
        {"character", MoodPopup::showCharacterDesigner},
        {"city-choice", openCityChoice},
        {"club-billboard", [] { Screen::open<ClubBillboardPopup>(ClubStep::Of::newClub); }},
        {"club-friends", [] { Screen::open<ClubFriendsPopup>(); meetFriends(); }},
        {"club-info", [] { openClubPopup<ClubInfoPopup>(longestClub()); }},
        {"club-info-short", [] { openClubPopup<ClubInfoPopup>({.name = "Club"}); }},
        {"club-management", [] { openClubPopup<ClubManagementPopup>(longestClub()); }},
        {"club-management-short", [] { openClubPopup<ClubManagementPopup>({.name = "Club"}); }},
        {"club-name", [] { Screen::open<ClubNameDescriptionPopup>(ClubStep::Of::newClub); }},
        {"connect", openConnect},
        {"customize", [] { Screen::open<CustomizeSelectionPopup>(largeBuilding("big_living_house_a_3")); }},
        {"daily-reward", [] { Screen::open<DailyRewardPopup>(6, [] {}); }},
        {"float-banner", openFloatBanner},
        {"friend-chat", [] { meetFriends(); friendsController().showFriendChat("mabel"); }},
        {"friends", openFriends},
        {"hire-builder", [] { Screen::open<UpgradeBuildersCapPopup>(); }},
        {"level-up", [] { withMayor(openLevelUp); }},
        {"mayors-house", [] { Screen::open<MayorHousePopup>(); }},
        {"message", openMessage},
        {"mission-description", [] { openMissionCard(MissionCard::TextType::description); }},
        {"mission-reward", [] { openMissionCard(MissionCard::TextType::reward); }},
        {"mood", [] { Screen::open<MoodPopup>(); }},
        {"name", [] { Screen::open<NameGenderPopup>(); }},
        {"no-builders", [] { Screen::open<NotEnoughBuildersPopup>(quarlo::Cell{}, [] {}); }},
        {"no-coins", [] { Screen::open<NotEnoughCoinsPopup>(wallet().getCoins() + 1200, [] {}); }},
        {"no-gems", [] { Screen::open<NotEnoughPremiumPopup>(); }},
        {"parade-finished", [] { withMayor([] { openParadeResult({}); }); }},
        {"purchase-notice", [] { Screen::open<PurchaseNoticePopup>(); }},
        {"quest-banner", openQuestBanner},
        {"quests", [] { Screen::open<QuestController>(); }},
        {"quiz", [] { Screen::open<ResidentSelectionQuizPopup>(profileOf(somebody())); }},
        {"quiz-invited", [] { Screen::open<ResidentReceiverQuizPopup>("leasure", profileOf(somebody())); }},
        {"quiz-match", [] { Screen::open<ResidentReceiverPopup>(QuizAnswer{"leasure", 1}, true, somebody()); }},
        {"redeem-code", [] { Screen::open<RedeemController>(); }},
        {"required-building", [] { Screen::open<RequiredBuildingPopup>("museum_of_modern_art_3"); }},
        {"residents-friends", openFriendPicker},
        {"residents-strangers", [] { Screen::open<ResidentSelectionPopup>(); }},
        {"road-designer", openRoadDesigner},
        {"roadworks", openRoadworks},
        {"samples", openToolkit},
        {"settings", [] { Screen::open<PauseController>(); }},
        {"spinner", openSpinner},
        {"story-lost", [] { withMayor(openLostStory); }},
    };
    // clang-format on
    return all;
}

const Sample* findSample(std::string_view name) {
    const auto found = std::ranges::find(samples(), name, &Sample::name);
    return found == samples().end() ? nullptr : &*found;
}

}  // namespace vandrel
