#include "vandrel/ui/hud/buildings/UpgradePopupAdapter.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/localization/amounts.h"
#include "quarlo/localization/durations.h"
#include "quarlo/shaders/UIGrayscaleShader.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/localized.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/manipulators/purchases.h"
#include "vandrel/game/player/SectionInventory.h"
#include "vandrel/game/player/SectionItem.h"
#include "vandrel/game/player/TechTree.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/ui/base/IconLoader.h"
#include "vandrel/ui/base/Screen.h"
#include "vandrel/ui/base/framedPicture.h"
#include "vandrel/ui/base/refuseTap.h"
#include "vandrel/ui/hud/buildings/looks.h"

#include <algorithm>

namespace vandrel {
namespace {

using namespace quarlo;

constexpr pelk::Size cardSize{510, 470};
constexpr double cardStep = 540;

/// The float that the building helps to unlock; nullptr when there is none, when the building stood before,
/// or when the player has that float anyway.
const FloatRecord* findUnlock(const std::string& id) {
    const TechTree& tech = techTree();
    const std::vector<std::string>& floats = tech.getBuildingUnlocks(id);
    const auto isOwned = [&](const std::string& floatId) {
        return std::ranges::any_of(sectionInventory().getItems(),
                                   [&](const auto& item) { return item->getId() == floatId; });
    };
    const bool isNews = !floats.empty() && !tech.isUnlocked(id) && !isOwned(floats.back());
    return isNews ? tables().floats.find(floats.back()) : nullptr;
}

LocalizedString earnings(const StructureRecord& record) {
    const double hours = rounded(record.maxCoins / record.coinsPerMinute / 60, 1);
    return format(tr("TIME_TO_FILL", "${amount} in ${time}h"),
                  {{"amount", commaValue(record.maxCoins)}, {"time", hours}});
}

/// What the player gets for the price.
struct Gain {
    LocalizedString name, amount;
};

/// A card has one place for either: the float that the building unlocks, or what it holds.
std::optional<Gain> findGain(const UpgradePopupAdapter::Offer& offer, const FloatRecord* unlock) {
    const StructureRecord& record = *tables().structures.find(offer.upgrade.upgrade);
    if (unlock) return std::nullopt;
    if (record.maxCoins > 0 && record.coinsPerMinute > 0)
        return Gain{tr("YIELD", "Yield:"), earnings(record)};
    if (offer.funCapacity <= 0) return std::nullopt;
    return Gain{tr("UPGRADE_HOLDS", "Holds:"),
                format(tr("UPGRADE_FUN", "${fun} fun"), {{"fun", commaValue(offer.funCapacity)}})};
}

/// A cheaper house that reads the same: nullptr when there is none.
const UpgradePopupAdapter::Offer* findTwin(const std::vector<UpgradePopupAdapter::Offer>& offers,
                                           const UpgradePopupAdapter::Offer& offer) {
    const auto nameOf = [](const UpgradePopupAdapter::Offer& other) {
        return localized(tables().structures.find(other.upgrade.upgrade)->name).get();
    };
    const auto twin = std::ranges::find_if(offers, [&](const UpgradePopupAdapter::Offer& other) {
        return getUpgradePrice(other.upgrade) < getUpgradePrice(offer.upgrade) &&
               other.funCapacity == offer.funCapacity && nameOf(other) == nameOf(offer);
    });
    return twin == offers.end() ? nullptr : &*twin;
}

/// Of two houses that hold the same, the dearer one says what else it does better, or that it only looks
/// different.
std::optional<Gain> findGainOverTwin(const std::vector<UpgradePopupAdapter::Offer>& offers,
                                     const UpgradePopupAdapter::Offer& offer) {
    const UpgradePopupAdapter::Offer* twin = findTwin(offers, offer);
    if (!twin) return std::nullopt;
    if (twin->buildTime > offer.buildTime) {
        return Gain{tr("UPGRADE_SOONER", "Ready sooner:"),
                    format(tr("UPGRADE_SOONER_BY", "by ${time}"),
                           {{"time", shortTime(twin->buildTime - offer.buildTime)}})};
    }
    if (tables().structures.find(offer.upgrade.upgrade)->maxCoins > 0) return std::nullopt;
    return Gain{tr("UPGRADE_OTHER_LOOKS", "Other looks,"), tr("UPGRADE_SAME_FUN", "the same fun")};
}

/// With its level, since the player may have the float in a lower one.
LocalizedString nameOf(const FloatRecord& unlock) {
    if (unlock.level <= 1) return localized(unlock.name);
    return format("${name}, ${level}",
                  {{"name", localized(unlock.name)},
                   {"level", format(tr("FLOAT_LEVEL", "Level ${level}"), {{"level", unlock.level}})}});
}

UIDescription lockOver(int level) {
    return {.size = unpacker().unpack(popupMethod, cardSize),
            .depth = 1000,
            .offset = {cardSize.width / 2, cardSize.height / 2},
            .method = popupMethod,
            .rig = rig({.file = "ui/popups/popup_upgrade_item_locked.json",
                        .scale = 1.675,
                        .animations = {{"idle", "animation"}, {"show", "appear"}},
                        .strings = {{"MARKET_ITEM_LOCKED",
                                     format(tr("FLOTILLA_ITEM_LOCKED", "Unlocked at level ${level}"),
                                            {{"level", level}})}}})};
}

UIDescription describeCard(const std::string& name, const StructureRecord& record,
                           const UpgradePopupAdapter::Offer& offer, const FloatRecord* unlock,
                           const std::optional<Gain>& gain) {
    return {.id = name,
            .globalId = name,
            .size = unpacker().unpack(popupMethod, cardSize),
            .offset = {cardSize.width / 2, cardSize.height / 2},
            .method = popupMethod,
            .rig = rig({.file = "ui/popups/building_upgrade_item.json",
                        .skin = gain ? "revenue_coin" : "normal_item",
                        .animations = {{"show", "show"}, {"idle", "idle"}},
                        .strings = {{"POPUP_ITEM_NAME", localized(record.name)},
                                    {"POPUP_ITEM_DESCRIPTION", localized(record.description)},
                                    {"POPUP_ITEM_PRICE", commaValue(getUpgradePrice(offer.upgrade))},
                                    {"BUILD_TIME",
                                     LocalizedString(offer.buildTime >= 1 ? shortTime(offer.buildTime) : "")},
                                    {"POPUP_UNLOCKS", unlock ? format(tr("POPUP_UPGRADE_UNLOCKS_FLOAT",
                                                                         "Build to unlock\n${FLOAT_NAME}"),
                                                                      {{"FLOAT_NAME", nameOf(*unlock)}})
                                                             : LocalizedString()},
                                    {"YIELD", gain ? gain->name : LocalizedString()},
                                    {"MAX_REVENUE", gain ? gain->amount : LocalizedString()}},
                        .highlighting = {{.tappable = {"market_shop_item"}, .sound = {"click"}}}})};
}

}  // namespace

double UpgradePopupAdapter::getElementLength(std::size_t /*index*/) const {
    return unpacker().unpack(popupMethod, cardStep);
}

std::shared_ptr<UIElement> UpgradePopupAdapter::createElement(const std::string& index) {
    const std::size_t place = std::stoul(index);
    const Offer& offer = _offers[place];
    const UpgradeData& upgrade = offer.upgrade;
    const StructureRecord& record = *tables().structures.find(upgrade.upgrade);
    const FloatRecord* unlock = findUnlock(upgrade.upgrade);
    std::optional<Gain> gain = findGain(offer, unlock);
    if (const auto better = unlock ? std::nullopt : findGainOverTwin(_offers, offer)) gain = better;
    const auto card = UIFactory().createUI<Rig>(
        describeCard("upgrade_element_" + std::to_string(place + 1), record, offer, unlock, gain));
    card->initDefaultShow();
    if (offer.buildTime < 1) card->setAttachment("helmet", "helmet", "");
    const bool isAlone = !unlock && !gain;
    const pelk::Rect stage{-128, -28, isAlone ? 320.0 : 128.0, 154};
    const auto icon = framedPicture(IconLoader::getStructureIcon(upgrade.upgrade, {.method = popupMethod}),
                                    popupMethod, stage);
    if (upgrade.colorType) paint(*icon, {*upgrade.colorType, upgrade.index.value_or(1)});
    card->setAttachment("market_icon_preview", "market_icon_preview", std::shared_ptr<SlotGuest>(icon));
    if (unlock) {
        const auto prize = UIFactory().createUI(
            IconLoader::getFlotillaIcon(unlock->id, {.method = popupMethod, .scale = 0.3}));
        card->setAttachment("market_icon_preview2", "market_icon_preview2",
                            std::shared_ptr<SlotGuest>(prize));
    }

    if (playerLevel() < record.minLevel) {
        card->setShader(UIGrayscaleShader().getShader());
        icon->setShader(UIGrayscaleShader().getShader());
        const auto lock = UIFactory().createUI<Rig>(lockOver(record.minLevel));
        lock->initDefaultShow();
        card->addElement(lock);
        card->onTap("market_shop_item", [card = card.get()] { refuseTap(*card); });
    } else {
        card->onTap("market_shop_item", [this, upgrade] { _onChoose(upgrade); });
    }
    return card;
}

}  // namespace vandrel
