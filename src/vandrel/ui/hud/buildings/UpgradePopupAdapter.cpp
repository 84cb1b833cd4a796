#include "vandrel/ui/hud/buildings/UpgradePopupAdapter.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/localization/amounts.h"
#include "quarlo/shaders/UIGrayscaleShader.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/localized.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/manipulators/purchases.h"
#include "vandrel/game/player/TechTree.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/ui/base/IconLoader.h"
#include "vandrel/ui/base/onDeliberateTap.h"

#include <algorithm>

namespace vandrel {
namespace {

using namespace quarlo;

constexpr const char* cardMethod = "ui_width";
constexpr pelk::Size upgradeCardSize{510, 450};
constexpr double cardStep = 540;

/// The float that the building helps to unlock; nullptr when there is none, or when the building stood
/// before.
const FloatRecord* findUnlock(const std::string& id) {
    const TechTree& tech = techTree();
    const std::vector<std::string>& floats = tech.getBuildingUnlocks(id);
    return floats.empty() || tech.isUnlocked(id) ? nullptr : tables().floats.find(floats.back());
}

LocalizedString earnings(const StructureRecord& record) {
    const double hours = rounded(record.maxCoins / record.coinsPerMinute / 60, 1);
    return format(tr("TIME_TO_FILL", "${amount} in ${time}h"),
                  {{"amount", record.maxCoins}, {"time", hours}});
}

/// A list keeps a gap behind each card, which belongs to both its sides.
pelk::Vec2 middleOfCard(bool isListed) {
    return {(isListed ? cardStep : upgradeCardSize.width) / 2, upgradeCardSize.height / 2};
}

UIDescription lockOver(int level, pelk::Vec2 middle) {
    return {.size = unpacker().unpack(cardMethod, upgradeCardSize),
            .depth = 1000,
            .offset = middle,
            .method = cardMethod,
            .rig = rig({.file = "ui/popups/popup_upgrade_item_locked.json",
                        .scale = 1.675,
                        .animations = {{"idle", "animation"}, {"show", "appear"}},
                        .strings = {{"MARKET_ITEM_LOCKED",
                                     format(tr("FLOTILLA_ITEM_LOCKED", "Unlocked at level ${level}"),
                                            {{"level", level}})}}})};
}

UIDescription describeCard(const StructureRecord& record, const UpgradeData& upgrade,
                           const FloatRecord* unlock, bool tellsEarnings) {
    const bool isAlone = !unlock && !tellsEarnings;
    return {
        .size = unpacker().unpack(cardMethod, upgradeCardSize),
        .method = cardMethod,
        .rig = rig({.file = "ui/popups/building_upgrade_item.json",
                    .skin = tellsEarnings ? "revenue_coin" : "normal_item",
                    .animations = {{"show", isAlone ? "show_alone" : "show"},
                                   {"idle", isAlone ? "idle_alone" : "idle"}},
                    .strings = {{"POPUP_ITEM_NAME", localized(record.name)},
                                {"POPUP_ITEM_DESCRIPTION", localized(record.description)},
                                {"POPUP_ITEM_PRICE", getUpgradePrice(upgrade)},
                                {"POPUP_UNLOCKS", unlock ? format(tr("POPUP_UPGRADE_UNLOCKS_FLOAT",
                                                                     "Build to unlock\n${FLOAT_NAME}"),
                                                                  {{"FLOAT_NAME", localized(unlock->name)}})
                                                         : LocalizedString()},
                                {"YIELD", tellsEarnings ? tr("YIELD", "Yield:") : LocalizedString()},
                                {"MAX_REVENUE", tellsEarnings ? earnings(record) : LocalizedString()}},
                    .highlighting = {{.tappable = {"market_shop_item"}, .sound = {"click"}}}})};
}

/// The larger its ground, the smaller the picture.
std::shared_ptr<UIElement> makePicture(const StructureRecord& record, const UpgradeData& upgrade) {
    const double width = record.variations.front().front().size.width;
    const auto picture = UIFactory().createUI(
        IconLoader::getStructureIcon(record.id, {.method = cardMethod, .scale = 1 - width / 8}));
    if (upgrade.colorType) paint(*picture, {*upgrade.colorType, upgrade.index.value_or(1)});
    return picture;
}

}  // namespace

void UpgradePopupAdapter::setElements(std::vector<UpgradeData> choices) {
    _choices = std::move(choices);
    reportChange();
}

void UpgradePopupAdapter::setColors(const std::vector<Look>& looks) {
    for (std::size_t i = 0; i < std::min(looks.size(), _choices.size()); ++i) {
        _choices[i].colorType = looks[i].family;
        _choices[i].index = looks[i].palette;
    }
}

double UpgradePopupAdapter::getElementLength(std::size_t /*index*/) const {
    return unpacker().unpack(cardMethod, cardStep);
}

std::shared_ptr<UIElement> UpgradePopupAdapter::createElement(const std::string& index) {
    return makeCard(std::stoul(index));
}

std::shared_ptr<Rig> UpgradePopupAdapter::makeCard(std::size_t place) const {
    const UpgradeData& upgrade = _choices[place];
    const StructureRecord& record = *tables().structures.find(upgrade.upgrade);
    const FloatRecord* unlock = findUnlock(record.id);
    const bool isLocked = playerLevel() < record.minLevel;
    const bool tellsEarnings =
        _isShell && !isLocked && !unlock && record.maxCoins > 0 && record.coinsPerMinute > 0;
    UIDescription description = describeCard(record, upgrade, unlock, tellsEarnings);
    description.offset = middleOfCard(_isShell);
    description.id = "upgrade_element_" + std::to_string(place + 1);
    if (_isShell) description.globalId = description.id;  // the tutorial points at them
    const auto card = UIFactory(getLayer()).createUI<Rig>(description);
    card->initDefaultShow();
    const auto picture = makePicture(record, upgrade);
    card->setAttachment("market_icon_preview", "market_icon_preview", std::shared_ptr<SlotGuest>(picture));
    if (unlock) {
        const auto prize = UIFactory().createUI(
            IconLoader::getFlotillaIcon(unlock->id, {.method = cardMethod, .scale = 0.3}));
        card->setAttachment("market_icon_preview2", "market_icon_preview2",
                            std::shared_ptr<SlotGuest>(prize));
    }
    if (!isLocked) {
        onDeliberateTap(*card, "market_shop_item", [this, upgrade] { _onChoose(upgrade); });
        return card;
    }
    const auto lock = UIFactory().createUI<Rig>(lockOver(record.minLevel, description.offset));
    lock->initDefaultShow();
    card->addElement(lock);
    card->setShader(uiGrayscaleShader().getShader());
    picture->setShader(uiGrayscaleShader().getShader());
    return card;
}

}  // namespace vandrel
