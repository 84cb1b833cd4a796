#include "vandrel/ui/hud/buildings/UpgradePopup.h"

#include "pelk/Platform.h"
#include "quarlo/base/Random.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/localization/amounts.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/Message.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/localized.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/manipulators/StructureUpgrader.h"
#include "vandrel/game/map/structures/Venue.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/game/player/people/Profile.h"
#include "vandrel/game/player/people/maskedPicture.h"
#include "vandrel/ui/base/IconLoader.h"
#include "vandrel/ui/base/SoundInView.h"
#include "vandrel/ui/base/popupPlace.h"
#include "vandrel/ui/base/pressable.h"
#include "vandrel/ui/hud/buildings/ProgressBar.h"
#include "vandrel/ui/hud/buildings/buildingDialogs.h"
#include "vandrel/ui/hud/residents/ResidentSelector.h"

#include <cmath>
#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

bool isVenue(const Building& building) { return dynamic_cast<const Venue*>(&building) != nullptr; }

const StructureRecord* nextLevel(const StructureRecord& record) {
    return record.upgrades.empty() ? nullptr : tables().structures.find(record.upgrades.front());
}

std::string skinOf(const Building& building) {
    if (building.getResident().getFriend()) return "has_resident";
    if (!isVenue(building)) return "no_resident";
    return building.hasUpgrades() ? "venue" : "venue_max";
}

LocalizedString actionOf(const Building& building) {
    const bool upgrades = !building.getResident().getFriend() &&
                          (isVenue(building) || (building.isGrayBuilding() && !building.isFunFull()));
    return upgrades ? tr("BUTTON_UPGRADE", "Upgrade") : tr("BUTTON_INVITE", "Invite");
}

/// What the neighbours make of each other: occupied residences raise what venues earn.
std::map<std::string, LocalizedString> influenceOf(const Building& building) {
    const StructureRecord& record = building.getRecord();
    const auto percent = [](double power) { return (power - 1) * 100; };
    if (const auto* venue = dynamic_cast<const Venue*>(&building)) {
        if (record.coinsPerMinute <= 0) return {};
        const double more = venue->getCoinsPerMinute() * (venue->getYieldMultiplier() - 1) *
                            getPlayer().getIAPVenueBoost().multiplier;
        return {{"PLUS_X_MIN_FROM_OCCUPIED_RESIDENCES_NEARBY",
                 format(tr("BUILDING_UPGRADE_BOOST_FROM_RESIDENCES",
                           "+${value}/min from nearby occupied residences"),
                        {{"value", rounded(more)}})}};
    }
    // A shell has no influence of its own yet.
    if (building.getInfluencePower() <= 0) return {};
    std::map<std::string, LocalizedString> texts{
        {"BOOSTS_VENUES_NEARBY_BY_X_PERCENT",
         format(tr("BUILDING_UPGRADE_INFLUENCE_BOOST_PERCENT", "Boosts nearby venues by ${value}%"),
                {{"value", rounded(percent(building.getInfluencePower()))}})}};
    const StructureRecord* next = nextLevel(record);
    if (next && next->influencePower > 0) {
        texts["X_PERCENT_AFTER_UPGRADE"] =
            format(tr("BUILDING_UPGRADE_INFLUENCE_BOOST_AFTER_UPGRADE_PERCENT", "(${value}% after upgrade)"),
                   {{"value", percent(next->influencePower)}});
    }
    return texts;
}

UIDescription layout(const Building& building) {
    const StructureRecord& record = building.getRecord();
    RigSettings look{
        .file = "ui/popups/popup_building.json",
        .skin = skinOf(building),
        .strings = influenceOf(building),
        .highlighting = {closeButton(), pressableArea("upgrade2", {"upgrade2", "upgrade_additive"}),
                         pressable("upgrade"), pressableArea("cancel2", {"cancel2", "cancel_additive2"}),
                         pressable("information", {"information_icon"})}};
    look.strings.insert(
        {{"POPUP_TITLE", localized(record.name)},
         {"BUILDING_DESCRIPION", localized(record.description)},
         {"BTN_INVITE", actionOf(building)},
         {"INVITE_RESIDENTSN", "Invite residents to your new residence to boost revenue of nearby venues."}});
    for (const char* empty : {"RESIDENCE_DESCRIPTION", "BUILDING_FACT", "USERNAME", "USER_LVL", "USER_STATUS",
                              "BOOSTS_VENUES_NEARBY_BY_X_PERCENT", "X_PERCENT_AFTER_UPGRADE",
                              "PLUS_X_MIN_FROM_OCCUPIED_RESIDENCES_NEARBY"})
        look.strings.insert({empty, ""});

    return popupPanel(std::move(look));
}

}  // namespace

UpgradePopup::UpgradePopup(const std::shared_ptr<Building>& building)
    : Screen({.name = "Info Popup",
              .stack = Stack::windows,
              .backdrop = Backdrop::small,
              .openSound = "",
              .closeSound = "",
              .children = {layout(*building)}}),
      _building(building) {
    const auto watch = std::make_shared<SoundInView>();
    // Not when the popup closes: the city may take it away, or another screen cover it.
    watch->onLeave = [this] {
        if (std::exchange(_showsPage, false)) pelk::platform().outside.browser->hide();
    };
    view().addElement(watch);
    onTap("upgrade2", [this] { act(); });
    onTap("upgrade", [this] {
        if (const auto onUpgrade = _onUpgrade) onUpgrade();
    });
    onTap("cancel2", [this] { askToEvict(); });
    panel().setAttachment("house icon", "house icon", "");
    addPicture(*building);
    showFact(building->getRecord());
    addFunMeter(*building);
    const auto venue = std::dynamic_pointer_cast<Venue>(building);
    if (venue && venue->getRecord().coinsPerMinute > 0) {
        addYield(*venue);
    } else {
        panel().setAttachment("icon_coin_small", "icon_coin_small", "");
    }
    showResident(*building);
    const std::optional<std::string>& resident = building->getResident().getFriend();
    if (!resident && !isVenue(*building)) events().fire(ResidentSelector::EVENTS::FriendInviteSelection);
    events().addEventHandler(*this, {StartUpgrade::name, FriendManager::FRIENDS_REFRESH});
    FriendManager& friends = getPlayer().getFriendManager();
    if (resident && !friends.getFriend(*resident)) friends.refreshFriends();
}

void UpgradePopup::addPicture(const Building& building) {
    const auto picture = UIFactory().createUI(
        IconLoader::getStructureIcon(building.getId(), {.method = popupMethod, .scale = 0.5, .depth = 500}));
    picture->setPosition(popupPlace(-457, -42));
    view().addElement(picture);
}

void UpgradePopup::showFact(const StructureRecord& record) {
    if (record.infotext && !record.infotext->texts.empty()) {
        panel().setString("BUILDING_FACT", localized(randomSource().pickRandom(record.infotext->texts)));
        onTap("information", [this, link = record.infotext->link] {
            if (link.empty() || _showsPage) return;
            const pelk::Size window = renderService().getWindowSize();
            const pelk::Size page = unpacker().unpack(popupMethod, pelk::Size{920, 580});
            const double left = (window.width - page.width) / 2;
            const double top = (window.height - page.height) / 2 + unpacker().unpack(popupMethod, 60.0);
            _showsPage = pelk::platform().outside.browser->show(
                {left, top, left + page.width, top + page.height}, link);
        });
        return;
    }
    for (const char* slot :
         {"building_info_funfact_bg", "information", "information_additive", "information_icon"})
        panel().setAttachment(slot, slot, "");
}

void UpgradePopup::addFunMeter(const Building& building) {
    const Fun& fun = building.getFun();
    const auto meter = UIFactory().createUI<Rig>(
        {.id = "fun_meter",
         .position = {center, center},
         .depth = 600,
         .offset = {230, 70},
         .method = popupMethod,
         .rig = rig({.file = "ui/popups/fun_meter.json",
                     .animations = {{"idle", "fill"}},
                     .strings = {{"FUN_METER_FUN", tr("FUN_METER_FUN_LABEL", "Fun:")},
                                 {"FUN_METER_LEVEL", format(tr("BUILDING_LEVEL", "Level ${level}"),
                                                            {{"level", building.getLevel()}})},
                                 {"FUN_METER_FUN_AMOUNT",
                                  format(tr("FUN_METER_FUN_AMOUNT", "${currentFun}/${maxFun}"),
                                         {{"currentFun", std::floor(fun.current)},
                                          {"maxFun", std::floor(fun.maximum)}})}},
                     .attachmentOverride = {{"fun_meter_full", MaskedBy{"fun_meter_mask"}}}})});
    fillWhenShown(*meter, building.getFunPercentage(), 1, pelk::ease::bounceOut);
    view().addElement(meter);
}

void UpgradePopup::addYield(const Venue& venue) {
    const StructureRecord& record = venue.getRecord();
    const StructureRecord* next = nextLevel(record);
    const double factor = venue.getYieldMultiplier() * getPlayer().getIAPVenueBoost().multiplier;
    const double now = rounded(record.coinsPerMinute * factor);
    const double change = next ? next->coinsPerMinute - record.coinsPerMinute : 0;
    const LocalizedString text =
        change == 0 ? format(tr("BUILDING_UPGRADE_YIELD", "Yield: ${yield}/min"), {{"yield", now}})
                    : format(tr("BUILDING_UPGRADE_YIELD_CHANGE", "Yield: ${oldYield}+${yieldChange}/min"),
                             {{"oldYield", now}, {"yieldChange", rounded(change * factor)}});
    ProgressBar bar(text, {.depth = 500, .offset = {230, -24}, .method = popupMethod});
    const double best = std::max(venue.getFinalUpgradeYield(), record.coinsPerMinute);
    bar.setProgress(ProgressBar::Colors::YELLOW, next ? next->coinsPerMinute / best : 0);
    bar.setProgress(ProgressBar::Colors::GREEN, record.coinsPerMinute / best);
    view().addElement(bar.view());
}

/// Stays without a name for as long as nobody knows who it is.
void UpgradePopup::showResident(const Building& building) {
    const std::optional<std::string>& resident = building.getResident().getFriend();
    if (!resident) return;
    const FriendRecord* record = getPlayer().getFriendManager().getFriend(*resident);
    const Profile profile = record && !record->socialInfo.empty() ? profileOf(*record) : Profile{};
    panel().setString("USERNAME", profile.name);
    panel().setString("USER_STATUS", profile.status);
    panel().setString("USER_LVL", profile.level > 0 ? LocalizedString(profile.level) : LocalizedString());
    constexpr const char* attachment = "ui/main_screen/user/user_mood_mask";
    panel().setAttachment("user_avatar", attachment, maskedFace(portraitOf(profile)));
    panel().setAttachment("user_mood", attachment, maskedPicture(moodPicture(profile.mood)));
}

void UpgradePopup::handleEvent(const Event& event) {
    const auto building = _building.lock();
    if (event == FriendManager::FRIENDS_REFRESH) {
        if (building) showResident(*building);
    } else if (const auto* upgrade = event.as<StartUpgrade>();
               upgrade && isShowing() && upgrade->structure == building) {
        hide();
    }
}

void UpgradePopup::act() {
    const auto keptAlive = shared_from_this();
    const auto building = _building.lock();
    if (!building) return hide();
    if (building->isGrayBuilding() && !building->isFunFull()) {
        screens().showMessage(
            {.title = tr("POPUP_UPGRADE_NOT_ENOUGH_FUN_1", "Not enough fun!"),
             .text = tr("POPUP_UPGRADE_NOT_ENOUGH_FUN_2",
                        "To upgrade this residence and invite a friend, please get enough fun first!"),
             .buttons = {{.title = tr("POPUP_UPGRADE_FIRST_OK", "Got it"), .skin = Message::Style::red}}});
    } else if (building->isGrayBuilding()) {
        showUpgradeSelection(building);
    } else if (building->getResident().getFriend()) {
        return;
    } else if (isVenue(*building)) {
        if (building->hasUpgrades()) showUpgradeSelection(building);
    } else {
        hide();
        StructureUpgrader::selectResident(building);
    }
}

void UpgradePopup::askToEvict() {
    screens().showMessage(
        {.title = tr("REMOVE_RESIDENT_POPUP_TITLE", "Remove resident"),
         .text = tr("REMOVE_RESIDENT_POPUP_DESC", "Do you want to remove this resident from your residence?"),
         .buttons = {{.title = tr("POPUP_RESIDENT_POPUP_KEEP", "Keep")},
                     {.title = tr("POPUP_RESIDENT_POPUP_KICK", "Kick out"),
                      .skin = Message::Style::red,
                      .onPress = [this, popup = weak_from_this()] {
                          const auto keptAlive = popup.lock();
                          if (!keptAlive) return;
                          if (const auto building = _building.lock()) building->getResident().setFriend({});
                          hide();
                      }}}});
}

}  // namespace vandrel
