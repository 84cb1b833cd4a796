#include "vandrel/game/player/floatTrade.h"

#include "pelk/base/contains.h"
#include "pelk/base/findValue.h"
#include "quarlo/events/Events.h"
#include "vandrel/config/floats.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/SectionInventory.h"
#include "vandrel/game/player/SectionItem.h"
#include "vandrel/game/player/TechTree.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/prices.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace vandrel {
namespace {

bool hasKeysFor(const FloatRecord& record) {
    std::map<std::string, int> needed;
    for (const std::string& kind : record.keys) ++needed[kind];
    const auto& keys = wallet().getKeys();
    return std::ranges::all_of(needed, [&](const auto& need) {
        return pelk::findValue(keys, need.first).value_or(0) >= need.second;
    });
}

}  // namespace

std::optional<FloatRefusal> whyNotBuyFloat(const std::string& id) {
    const FloatRecord* record = tables().floats.find(id);
    if (!record) return FloatRefusal::level;
    if (const auto refusal = whyNotUpgradeTo(*record)) return refusal;
    return hasKeysFor(*record) ? std::nullopt : std::optional(FloatRefusal::keys);
}

std::optional<FloatRefusal> whyNotUpgradeTo(const FloatRecord& step) {
    if (playerLevel() < step.minLevel) return FloatRefusal::level;
    if (!techTree().haveTechForFloat(step.id)) return FloatRefusal::building;
    return std::nullopt;
}

SectionInventory::Item buyFloat(const std::string& id) {
    if (const FloatRecord* record = tables().floats.find(id)) {
        for (const std::string& kind : record->keys) --wallet().getKeys()[kind];
    }
    if (const int price = getFullPrice(tables().floats, id)) wallet().payCoins(price);
    const auto item = sectionInventory().addItem(id);
    addItemToFlotilla(item);
    quarlo::events().fire(GameEvents::BUY_FLOTILLA_EVENT);
    return item;
}

SectionInventory::Item giftFlotilla(const std::string& id) {
    const auto item = sectionInventory().addItem(id, SectionInventory::Origin::gift);
    sectionInventory().getFlotillaOrder().push_back(item);
    quarlo::events().fire(GameEvents::BUY_FLOTILLA_EVENT);
    quarlo::events().fire(GiftedFloat{item});
    return item;
}

const FloatRecord* nextStepOf(const std::string& id) {
    const FloatRecord* record = tables().floats.find(id);
    return record && !record->upgrades.empty() ? tables().floats.find(record->upgrades.front()) : nullptr;
}

void upgradeFloat(const SectionInventory::Item& item) {
    const FloatRecord* next = nextStepOf(item->getId());
    if (!next) return;
    wallet().payCoins(next->price);
    const auto upgraded = std::make_shared<SectionItem>();
    upgraded->loadConfig(next->id);
    sectionInventory().replaceItem(item, upgraded);
    std::ranges::replace(sectionInventory().getFlotillaOrder(), item, upgraded);
}

int rushPrice(const SectionItem& item) {
    if (!item.isConstructing()) return 0;
    return static_cast<int>(std::ceil(convertTimeToPremium(item.getConstructionTimer(), tables().misc)));
}

bool hasFreeSlot() {
    return static_cast<int>(sectionInventory().getFlotillaOrder().size()) <
           sectionInventory().getUnlockedFloatCount();
}

bool addItemToFlotilla(const SectionInventory::Item& item) {
    if (item->isConstructing() || !hasFreeSlot()) return false;
    sectionInventory().getFlotillaOrder().push_back(item);
    return true;
}

bool isInLineUp(const SectionInventory::Item& item) {
    return pelk::contains(sectionInventory().getFlotillaOrder(), item);
}

void leaveLineUp(const SectionInventory::Item& item) {
    std::erase(sectionInventory().getFlotillaOrder(), item);
}

void tidyLineUp() {
    auto& lineUp = sectionInventory().getFlotillaOrder();
    sectionInventory().updateFlotillaOrder();
    std::erase_if(lineUp, [](const auto& item) { return !item || !item->hasUsages(); });

    const auto isMayors = [](const auto& item) { return item->getId() == SectionItem::mayor; };
    if (std::ranges::none_of(lineUp, isMayors)) {
        const auto& owned = sectionInventory().getItems();
        const auto found = std::ranges::find_if(owned, isMayors);
        const bool isNew = found == owned.end();
        lineUp.push_back(isNew ? sectionInventory().addItem(SectionItem::mayor) : *found);
        if (isNew) quarlo::events().fire(GameEvents::BUY_FLOTILLA_EVENT);
    }
}

void letMayorLead() {
    auto& lineUp = sectionInventory().getFlotillaOrder();
    std::stable_partition(lineUp.begin(), lineUp.end(),
                          [](const auto& item) { return item && item->getId() == SectionItem::mayor; });
}

}  // namespace vandrel
