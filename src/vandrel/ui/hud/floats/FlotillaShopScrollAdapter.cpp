#include "vandrel/ui/hud/floats/FlotillaShopScrollAdapter.h"

#include "pelk/base/findValue.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/localization/durations.h"
#include "quarlo/shaders/UIGrayscaleShader.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "quarlo/ui/elements/Image.h"
#include "vandrel/config/floats.h"
#include "vandrel/game/base/localized.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/SectionInventory.h"
#include "vandrel/game/player/TechTree.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/floatTrade.h"
#include "vandrel/ui/base/IconLoader.h"
#include "vandrel/ui/base/onDeliberateTap.h"
#include "vandrel/ui/hud/floats/floatCards.h"

#include <algorithm>
#include <functional>

namespace vandrel {
namespace {

using namespace quarlo;

const char* const keysTab = "keys";
const char* const floatKind = "float";
constexpr pelk::Size keySize{120, 105};
/// Middle of the float's picture, from the card's upper left corner.
constexpr pelk::Vec2 pictureMiddle{171, 120};
/// Upper left corner of the bar that shows how far a float is built.
constexpr pelk::Vec2 progressPlace{96, 214};
constexpr pelk::Size progressSize{240, 20};
/// Cards that have just moved don't cost anything.
constexpr double settlingSeconds = 1;

/// What can cover a card. At most one of them shows.
struct Cover {
    static constexpr const char* level = "flotilla_shop_item_locked";
    static constexpr const char* building = "flotilla_shop_item_locked_by_building";
    static constexpr const char* timer = "flotilla_shop_item_building";
};

UIDescription layoutOf(const std::string& kind) {
    RigSettings card{
        .file = floatPictures + std::string("flotilla_shop_item.json"),
        .strings = {{"PRICE", tr("BUY", "Buy")}, {"UNLOCKED_AT_LVL_X", ""}},
        .textboxscale = {{"FLOAT_SHOP_NAME", {0.2, 1.3}},
                         {"FLOAT_SHOP_DESCRIPTION", {0.19, 2.3}},
                         {"FLOAT_STATS", {2, 1}},
                         {"FLOAT_STATS2", {2, 1}}},
        .highlighting = {{.tappable = {"float_item_bg"}, .sound = {"click"}},
                         {.tappable = {"buy_clickable"}, .zoom = {"buy_button"}, .sound = {"click"}}}};
    if (kind == keysTab) {
        card = {.file = floatPictures + std::string("your_keys_item.json"),
                .strings = {{"TITLE_YOUR_KEYS", tr("FLOTILLA_DESIGNER_YOUR_KEYS", "Your Keys")}}};
    }
    return {.size = unpacker().unpack(floatMethod, pelk::Size{storeCardSize.width, storeSkeletonHeight}),
            .offset = {0, storeSkeletonHeight},
            .method = floatMethod,
            .rig = rig(std::move(card))};
}

UIDescription coverOf(const char* name, std::map<std::string, LocalizedString> texts) {
    return {.id = name,
            .size = unpacker().unpack(floatMethod, pelk::Size{storeCardSize.width, storeSkeletonHeight}),
            .depth = 50,
            .offset = {0, storeSkeletonHeight},
            .method = floatMethod,
            .rig = rig({.file = std::string(floatPictures) + name + ".json", .strings = std::move(texts)})};
}

int countKeys(const std::string& kind) { return pelk::findValue(wallet().getKeys(), kind).value_or(0); }

/// Over the float's picture; more than three of them move closer together. Those that the player hasn't found
/// are grey.
void addKeyIcons(Rig& card, const std::vector<std::string>& kinds) {
    const auto count = static_cast<double>(kinds.size());
    double number = 0;
    for (const std::string& kind : kinds) {
        ++number;
        const KeyRecord* key = tables().keys.find(kind);
        if (!key) continue;
        const double aside = ((number - count / 2) * 105 - 52.5) * std::min(3 / count, 1.0);
        const pelk::Vec2 middle = pictureMiddle + pelk::Vec2{75 + aside, 100};
        const auto icon =
            UIFactory().createUI({.position = {unpacker().unpack(floatMethod, middle.x - keySize.width / 2),
                                               unpacker().unpack(floatMethod, middle.y - keySize.height / 2)},
                                  .size = unpacker().unpack(floatMethod, keySize),
                                  .depth = 40,
                                  .image = ImageSettings{.texture = key->texture}});
        icon->setShader(countKeys(kind) > 0 ? nullptr : uiGrayscaleShader().getShader());
        card.addElement(icon);
    }
}

void fillKeys(Rig& card) {
    int number = 0;
    for (const char* kind : {"crown", "tophat", "battery", "fire", "apple"}) {
        card.setString("NUMBER_OF_KEY_" + std::to_string(++number), "x" + std::to_string(countKeys(kind)));
    }
}

}  // namespace

bool FlotillaShopScrollAdapter::Entry::isBuilding() const { return item && item->isConstructing(); }

double FlotillaShopScrollAdapter::getElementLength(std::size_t) const {
    return unpacker().unpack(floatMethod, storeCardSize.width);
}

void FlotillaShopScrollAdapter::setElements(const std::vector<std::string>& floatIds) {
    std::vector<Entry> entries;
    for (const std::string& id : floatIds) {
        const FloatRecord* record = tables().floats.find(id);
        if (!record) continue;
        const auto refusal = whyNotBuyFloat(id);
        if (record->level == 1 || !refusal || refusal == FloatRefusal::keys) entries.push_back({id, nullptr});
    }
    std::ranges::stable_sort(
        entries, {}, [](const Entry& entry) { return tables().floats.find(entry.floatId)->minLevel; });
    show(std::move(entries));
}

void FlotillaShopScrollAdapter::setElements(std::vector<SectionInventory::Item> items) {
    // Whoever has only just opened the tab has seen no card move.
    const bool wasOpen = !_entries.empty() && _entries.back().floatId.empty();
    std::ranges::stable_sort(items, std::ranges::greater(), &SectionItem::getConstructionTimer);
    std::vector<Entry> entries;
    for (auto& item : items) {
        // The save of a newer game may hold floats that this one doesn't know.
        if (tables().floats.find(item->getId())) entries.push_back({item->getId(), item});
    }
    entries.push_back({});
    show(std::move(entries));
    if (wasOpen) _settling = pelk::performAfterDelay(settlingSeconds, [] {});
}

void FlotillaShopScrollAdapter::show(std::vector<Entry> entries) {
    _chosen.clear();
    _entries = std::move(entries);
    reportChange();
}

std::shared_ptr<Rig> FlotillaShopScrollAdapter::findCard(const std::string& floatId) const {
    const auto found = std::ranges::find(_entries, floatId, &Entry::floatId);
    if (floatId.empty() || found == _entries.end()) return nullptr;
    return std::static_pointer_cast<Rig>(findElement(static_cast<std::size_t>(found - _entries.begin())));
}

void FlotillaShopScrollAdapter::choose(const std::string& floatId) {
    if (const auto before = findCard(std::exchange(_chosen, floatId))) {
        before->switchAnimation("shop", Playing::inLoop);
    }
    if (const auto card = findCard(floatId)) {
        card->switchAnimation("buy_appear", Playing::once, {}, "buy_idle");
    }
}

pelk::Vec2 FlotillaShopScrollAdapter::animateItemBuyingAction() {
    const auto card = findCard(std::exchange(_chosen, ""));
    if (!card) return {};
    card->switchAnimation("shop_buy", Playing::once, {}, "shop");
    return card->getWorldPosition();
}

void FlotillaShopScrollAdapter::dragOut(const UIElement& card) {
    for (std::size_t i = 0; i < _entries.size(); ++i) {
        if (findElement(i).get() != &card) continue;
        if (!_entries[i].isBuilding()) buyingCallback(Entry(_entries[i]));
        return;
    }
}

void FlotillaShopScrollAdapter::buyingCallback(const Entry& entry) {
    if (entry.isBuilding()) {
        hurry(entry.item);
    } else if (entry.item) {
        _actions.useOwned(entry.item);
    } else if (!entry.floatId.empty()) {
        _actions.choose(entry.floatId);
    }
}

void FlotillaShopScrollAdapter::hurry(const SectionInventory::Item& item) {
    // A second tap may meet the next card, which has only just moved there.
    if (item->isConstructing() && !_settling.isRunning()) _actions.hurry(item);
}

std::string FlotillaShopScrollAdapter::getElementKind(std::size_t index) const {
    return _entries[index].floatId.empty() ? keysTab : floatKind;
}

std::shared_ptr<UIElement> FlotillaShopScrollAdapter::createElement(const std::string& kind) {
    return UIFactory().createUI(layoutOf(kind));
}

void FlotillaShopScrollAdapter::fillElement(UIElement& element, std::size_t index) {
    auto& card = static_cast<Rig&>(element);
    const Entry& entry = _entries[index];
    if (entry.floatId.empty()) {
        fillKeys(card);
    } else {
        fillCard(card, entry);
    }
}

void FlotillaShopScrollAdapter::fillCard(Rig& card, const Entry& entry) {
    const FloatRecord& record = *tables().floats.find(entry.floatId);
    card.removeAll();
    card.setId(record.id);
    card.setGlobalId(record.id);
    showFloat(card, record, entry.item ? entry.item->getUsages() : record.itemCount,
              {.name = "FLOAT_SHOP_NAME",
               .uses = "FLOAT_USE_TEXT_USES",
               .funFormat = "FLOTILLA_DESIGNER_SHOP_FUN_AMOUNT",
               .reachFormat = "FLOTILLA_DESIGNER_SHOP_FUN_RADIUS",
               .icon = "ui/parade/flotilla_management/your_flotilla/float_item_preview_tmp",
               .scale = 0.45});
    card.setString("FLOAT_SHOP_DESCRIPTION", localized(record.description));
    card.setString("FLOAT_SHOP_PRICE", format(tr("FLOTILLA_DESIGNER_SHOP_PRICE", "${price}"),
                                              {{"price", getFullPrice(tables().floats, record.id)}}));
    card.switchAnimation(entry.item             ? "inventory"
                         : _chosen == record.id ? "buy_idle"
                                                : "shop",
                         Playing::inLoop);
    cover(card, entry);
    if (!entry.item) addKeyIcons(card, record.keys);

    onCardTap(card, "float_item_bg", [this, entry](const Touch& touch) {
        // Ready floats join for nothing, and who is quick fills the line-up tap by tap.
        const bool isReady = entry.item && !entry.isBuilding();
        if (isReady || !touch.repeatsTap) buyingCallback(entry);
    });
    onDeliberateTap(card, "buy_clickable", [this] { _actions.buyLastActiveItem(); });
}

void FlotillaShopScrollAdapter::cover(Rig& card, const Entry& entry) const {
    const auto refusal = entry.item ? std::nullopt : whyNotBuyFloat(entry.floatId);
    const bool isLocked = refusal && refusal != FloatRefusal::keys;
    card.setShader(isLocked || entry.isBuilding() ? uiGrayscaleShader().getShader() : nullptr);
    if (entry.isBuilding()) {
        card.addElement(UIFactory().createUI(
            coverOf(Cover::timer, {{"BUILDING", tr("FLOTILLA_DESIGNER_BUILDING", "Building")}})));
        card.addElement(UIFactory().createUI(
            {.id = "progress",
             .position = {unpacker().unpack(floatMethod, progressPlace.x),
                          unpacker().unpack(floatMethod, progressPlace.y)},
             .size = {0, unpacker().unpack(floatMethod, progressSize.height)},
             .depth = 60,
             .image = ImageSettings{.texture = "ui/general/construction_timer/construction_filler.png"}}));
        constructionUpdated(card, *entry.item);
    } else if (refusal == FloatRefusal::level) {
        const int level = tables().floats.find(entry.floatId)->minLevel;
        card.addElement(UIFactory().createUI(coverOf(
            Cover::level, {{"MARKET_ITEM_LOCKED", format(tr("SHOP_ITEM_LOCKED", "Unlocked at level ${level}"),
                                                         {{"level", level}})}})));
    } else if (refusal == FloatRefusal::building) {
        const std::string tech = techTree().getTechForFloat(entry.floatId).front();
        const StructureRecord* structure = tables().structures.find(tech);
        const LocalizedString name = structure ? localized(structure->name) : LocalizedString(tech);
        const auto lock = UIFactory().createUI<Rig>(coverOf(
            Cover::building, {{"MARKET_ITEM_LOCKED",
                               format(tr("SHOP_ITEM_LOCKED_BY_BUILDING", "Unlocked by building\n${tech}"),
                                      {{"tech", name}})}}));
        lock->setAttachment(
            "building_slot", "general/empty_white",
            UIFactory().createUI(IconLoader::getStructureIcon(tech, {.method = floatMethod, .scale = 0.3})));
        card.addElement(lock);
    }
}

void FlotillaShopScrollAdapter::updateTimers() {
    for (std::size_t i = 0; i < _entries.size(); ++i) {
        if (!_entries[i].isBuilding()) continue;
        if (const auto card = findElement(i))
            constructionUpdated(static_cast<Rig&>(*card), *_entries[i].item);
    }
}

void FlotillaShopScrollAdapter::constructionUpdated(Rig& card, const SectionItem& item) {
    const auto timer = card.getElementById<Rig>(Cover::timer);
    const auto bar = card.getElementById<Image>("progress");
    if (!timer || !bar) return;
    const double progress = item.getConstructionTimerProgress();
    timer->setString("BUILDING_TIME", shortTime(item.getConstructionTimer()));
    timer->setString("PREMIUM_CURRENCY_COST", rushPrice(item));
    bar->setSize(
        unpacker().unpack(floatMethod, pelk::Size{progressSize.width * progress, progressSize.height}));
    bar->setUV({0, 1, static_cast<float>(progress), 0});
}

}  // namespace vandrel
