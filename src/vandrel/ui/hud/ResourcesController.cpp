#include "vandrel/ui/hud/ResourcesController.h"

#include "quarlo/audio/AudioService.h"
#include "quarlo/device/Host.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/localization/amounts.h"
#include "quarlo/localization/durations.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/game/player/people/Profile.h"
#include "vandrel/game/player/people/maskedPicture.h"
#include "vandrel/ui/base/pressable.h"
#include "vandrel/ui/hud/cheatPanel.h"

#include <algorithm>
#include <cmath>
#include <string_view>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

const char* const barFile = "ui/main_screen/resources.json";
/// Seconds of animation in which one point of stamina fills.
constexpr double fillingTime = 2.0333;

/// A button of which only its plus grows.
RigHighlight growing(const std::string& slot, const std::string& plus) {
    return {.tappable = {slot}, .zoom = {plus}};
}

UIDescription coinIcon() {
    return {
        .id = "coinicon",
        .position = {left, top},
        .depth = 100,
        .method = "ui_width",
        .rig = rig({.file = "ui/main_screen/resources_coin_icon.json", .animations = {{"idle", "idle"}}})};
}

UIDescription ownResources() {
    return {
        .position = {left, top},
        .children = {
            {.id = "buttons",
             .globalId = "resources_controller",
             .position = {left, top},
             .depth = 45,
             .method = "ui_width",
             .rig = rig(
                 {.file = barFile,
                  .animations = {{"idle", "gems_and_workers_hidden"}},
                  .strings = {{"RESOURCE_COINS", ""},
                              {"RESOURCE_ENERGY_TIMER", ""},
                              {"RESOURCE_PREMIUM_CURRENCY", ""},
                              {"RESOURCE_BUILDERS_CURRENT_NUMBER", ""},
                              {"RESOURCE_BUILDERS_TOP_NUMBER", ""}},
                  .attachmentOverride = {{"energy_mask", ""}, {"energy blue bar", MaskedBy{"energy_mask"}}},
                  .highlighting = {pressable("pause", {"pause_icon"}), growing("coins_bg", "coins_plus"),
                                   growing("energy_plus", "energy_plus_additive"),
                                   growing("builders_plus", "builders_plus_additive")}})},
            {.id = "boost_display",
             .position = {left, top},
             .depth = 50,
             .method = "ui_width",
             .rig = rig({.file = "ui/main_screen/resources_coin_booster.json",
                         .animations = {{"idle", "idle"}},
                         .strings = {{"COUNTDOWN_TIMER", ""}, {"REVENUE_X2", ""}}})},
            coinIcon(),
        }};
}

UIDescription friendResources() {
    const LocalizedString visiting = tr("FRIEND_VISIT_VISITING", "Visiting:");
    return {
        .size = renderService().getWindowSize(),
        .children = {
            {.id = "buttons",
             .position = {left, top},
             .method = "ui_width",
             .rig = rig(
                 {.file = barFile,
                  .animations = {{"idle", "gems_and_workers_hidden"}},
                  .strings = {{"RESOURCE_COINS", ""}},
                  .highlighting = {pressable("pause", {"pause_icon"}),
                                   {.tappable = {"coins_bg"}, .zoom = {"coins_plus"}, .sound = {"click"}}}})},
            {.id = "visiting_friend",
             .position = {center, top},
             .method = "ui_width",
             .rig = rig({.file = "ui/main_screen/visiting_friend.json",
                         .animations = {{"idle", "up_idle"}},
                         .strings = {{"FRIENDS_NAME", ""}, {"VISITING", visiting}}})},
            coinIcon(),
        }};
}

LocalizedString coinsText() { return roundToMillion(wallet().getCoins(), {.thousands = 100}); }

bool canBuy() { return hasTrigger(PermanentTriggers::SHOW_PREMIUM_AND_WORKERS); }

/// Longer numbers take smaller digits.
double gemsTextSize(double gems) { return gems > 999 ? 50 : gems > 99 ? 55 : 60; }

}  // namespace

ResourcesController::ResourcesController(const std::shared_ptr<pelk::Layer>& layer,
                                         const HudNeighbours& neighbours)
    : _neighbours(neighbours),
      _ownCity(UIFactory(layer).createUI(ownResources())),
      _friendCity(UIFactory(layer).createUI(friendResources())),
      _bar(_ownCity->getElementById<Rig>("buttons")),
      _boostDisplay(_ownCity->getElementById<Rig>("boost_display")),
      _friendBar(_friendCity->getElementById<Rig>("buttons")),
      _friendPanel(_friendCity->getElementById<Rig>("visiting_friend")) {
    bindButtons();
    events().addEventHandler(*this, {FriendManager::FRIENDS_REFRESH, UpdatedPermanentTrigger::name,
                                     GameEvents::DESERIALIZATION_FINISHED});
}

void ResourcesController::bindButtons() {
    for (const char* slot : {"coins_bg", "energy_plus", "premium_currency_plus"}) {
        _bar->onTap(slot, [this, slot] {
            if (!canBuy()) return;
            audioService().playSound("click");
            if (host().cheatPanel && slot == std::string_view("coins_bg")) {
                return screens().showMessage(cheatPanel());
            }
            _neighbours.openTreasure();
        });
    }
    _bar->onTap("builders_plus", [this] {
        if (!canBuy()) return;
        audioService().playSound("click");
        _neighbours.hireBuilder();
    });
    for (const auto& bar : {_bar, _friendBar}) bar->onTap("pause", [this] { _neighbours.openSettings(); });
}

void ResourcesController::show() {
    showCity();
    update(0);
    gameLoops().addUIObject(*this);
}

void ResourcesController::hide() {
    _ownCity->hide();
    _friendBar->hide();
    _friendCity->getElementById("coinicon")->hide();
    gameLoops().removeUIObject(*this);
}

bool ResourcesController::handleTouch(const std::shared_ptr<Touch>& touch) {
    return _ownCity->handleTouch(touch) || _friendCity->handleTouch(touch);
}

void ResourcesController::anchorFriendVisitingPanel(Edge edge) {
    const bool isUp = edge == Edge::top;
    _friendPanel->setPosition({center, isUp ? top : bottom});
    if (!_friendPanel->isShowing()) return;
    _friendPanel->switchAnimation(isUp ? "up_idle" : "down_idle", Playing::inLoop);
}

void ResourcesController::showCity() {
    const bool isGuest = getPlayer().isGuesting();
    const auto& [shown, hidden] = isGuest ? std::tie(_friendCity, _ownCity) : std::tie(_ownCity, _friendCity);
    hidden->hide();
    shown->show();
    if (!isGuest) return;
    // During a parade the friend's name stays alone.
    _friendBar->show();
    _friendCity->getElementById("coinicon")->show();
}

void ResourcesController::update(double) {
    if ((getPlayer().isGuesting() ? _friendCity : _ownCity)->isShowing() == false) showCity();
    showWallet();
    if (getPlayer().isGuesting()) return;
    showStamina();
    const Player::VenueBoost boost = getPlayer().getIAPVenueBoost();
    setBoost(boost.multiplier > 1 ? std::optional(Boost{boost.multiplier, boost.endTime}) : std::nullopt);
}

void ResourcesController::showWallet() {
    if (getPlayer().isGuesting()) return _friendBar->setString("RESOURCE_COINS", coinsText());
    _bar->setString("RESOURCE_COINS", coinsText());
    const double gems = wallet().getPremium();
    _bar->setString("RESOURCE_PREMIUM_CURRENCY", roundToMillion(gems));
    _bar->setStringSize("RESOURCE_PREMIUM_CURRENCY", gemsTextSize(gems));
    const Crew::Builders builders = crew().getBuilders();
    _bar->setString("RESOURCE_BUILDERS_CURRENT_NUMBER", builders.free);
    _bar->setString("RESOURCE_BUILDERS_TOP_NUMBER", builders.total);
}

void ResourcesController::showStamina() {
    const double remaining = getPlayer().timeTillStaminaRefill();
    _bar->setString("RESOURCE_ENERGY_TIMER", remaining > 0 ? shortTime(std::floor(remaining)) : "");

    std::string animation = "gems_and_workers_hidden";
    std::optional<double> filled;
    if (canBuy() && !hasTrigger(PermanentTriggers::SHOW_ENERGY)) {
        animation = "energy_hidden";
    } else if (canBuy()) {
        animation =
            "energy_" + std::to_string(getPlayer().getStamina()) + (remaining > 0 ? "_progress" : "_idle");
        if (remaining > 0) {
            filled = fillingTime * (1 - std::min(remaining / getPlayer().getStaminaRefillTime(), 1.0));
        }
    }
    if (animation != _barAnimation)
        _bar->switchAnimation(animation, filled ? Playing::once : Playing::inLoop);
    if (filled) _bar->setForceTime(filled);
    _barAnimation = animation;
}

void ResourcesController::setBoost(std::optional<Boost> boost) {
    _boostDisplay->setVisible(boost.has_value());
    if (!boost) return _boostDisplay->hide();
    _boostDisplay->show();
    _boostDisplay->setString("COUNTDOWN_TIMER",
                             simpleTime(boost->endTime - gameClock().getTime(), LargestUnit::hours));
    _boostDisplay->setString("REVENUE_X2",
                             format(tr("REVENUE_X2", "Revenue X${amount}"), {{"amount", boost->multiplier}}));
}

void ResourcesController::showVisitedFriend() {
    const FriendRecord* record =
        getPlayer().getFriendManager().getFriend(getPlayer().getGuestId().value_or(""));
    if (!record) return;
    const Profile profile = profileOf(*record);
    _friendPanel->setString("FRIENDS_NAME", profile.name);
    _friendPanel->setAttachment("avatar_icon", "ui/icons/moods/mood_default",
                                maskedFace(portraitOf(profile)));
    _friendPanel->setAttachment("mood_icon", "ui/icons/moods/mood_default",
                                maskedPicture(moodPicture(profile.mood, "mood_1")));
}

void ResourcesController::handleEvent(const Event&) {
    if (getPlayer().isGuesting()) {
        showVisitedFriend();
    } else if (_ownCity->isShowing()) {
        update(0);
    }
}

}  // namespace vandrel
