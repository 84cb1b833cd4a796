#include "vandrel/game/player/SectionInventory.h"

#include "pelk/base/contains.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/SectionItem.h"
#include "vandrel/game/player/currentPlayer.h"

#include <algorithm>
#include <cmath>

namespace vandrel {
namespace {

/// Lists of the tables begin with level 1; nothing beyond their end.
int entryFor(const std::vector<double>& byLevel, int level) {
    const auto index = static_cast<std::size_t>(level - 1);
    return level >= 1 && index < byLevel.size() ? static_cast<int>(byLevel[index]) : 0;
}

int levelCount() { return static_cast<int>(tables().player.extraFloatsByLevel.size()); }

int slotsAt(int level) { return entryFor(tables().player.extraFloatsByLevel, std::min(level, levelCount())); }

}  // namespace

SectionInventory::Item SectionInventory::addItem(const std::string& floatId, Origin origin) {
    auto item = std::make_shared<SectionItem>();
    item->loadConfig(floatId);
    _items.push_back(item);
    if (origin == Origin::gift) item->setUsages(1);

    const FloatRecord* record = tables().floats.find(floatId);
    const bool takesItsTime = hasTrigger(PermanentTriggers::FULL_FLOTILLA_CONSTRUCTION_TIME);
    item->startConstructionTimer(!takesItsTime ? tables().parade.ftueConstructionTime
                                 : record      ? record->buildTime
                                               : 0);
    return item;
}

void SectionInventory::update(double seconds) {
    // Who hears that a float is ready may change the list.
    for (std::size_t place = 0; place < _items.size(); ++place) {
        const Item item = _items[place];
        item->update(seconds);
    }
}

int SectionInventory::getFloatsUnderConstructionCount() const {
    return static_cast<int>(std::ranges::count_if(_items, &SectionItem::isConstructing));
}

bool SectionInventory::use(const Item& item) {
    if (!item->use()) return false;
    if (!item->hasUsages()) {
        // The caller may hand over our own list's element.
        const Item spent = item;
        std::erase(_items, spent);
        std::erase(_flotillaOrder, spent);  // a gap would end the saved line-up
    }
    return true;
}

void SectionInventory::replaceItem(const Item& item, const Item& newItem) {
    const auto found = std::ranges::find(_items, item);
    if (found != _items.end()) *found = newItem;
}

void SectionInventory::updateFlotillaOrder() {
    for (Item& item : _flotillaOrder) {
        if (!pelk::contains(_items, item)) item.reset();
    }
}

int SectionInventory::getUnlockedFloatCount() const {
    int slots = slotsAt(playerLevel());
    const int most = slotsAt(levelCount());
    for (int slot = slots + 1; slot <= most; ++slot) {
        if (_unlockedFloatSlots.contains(std::to_string(slot))) ++slots;
    }
    return std::min(slots, most);
}

SectionInventory::NextSlot SectionInventory::hasMoreUnlocks() const {
    const int slots = getUnlockedFloatCount();
    for (int level = playerLevel() + 1; level <= levelCount(); ++level) {
        if (slotsAt(level) > slots) {
            return {level < playerLevel() + tables().misc.extraFloatUnlockLevelGap, level};
        }
    }
    return {};
}

int SectionInventory::getPriceForNextFloatUnlock() const {
    const NextSlot next = hasMoreUnlocks();
    if (!next.available) return 0;
    const MiscSettings& misc = tables().misc;
    return static_cast<int>(std::ceil(std::pow(next.level - playerLevel(), misc.extraFloatUnlockPriceExp) *
                                      misc.extraFloatUnlockPriceMul));
}

void SectionInventory::unlockFloat() {
    const NextSlot next = hasMoreUnlocks();
    if (next.available) _unlockedFloatSlots[std::to_string(slotsAt(next.level))] = true;
}

pelk::Json SectionInventory::serialize() const {
    // Places in the list of items, from 1; a slot without one ends the line-up.
    pelk::Json order = pelk::Json::array();
    for (const Item& item : _flotillaOrder) {
        const auto found = std::ranges::find(_items, item);
        if (found == _items.end()) break;
        order.push_back(found - _items.begin() + 1);
    }
    return {{"items", quarlo::saved(_items)},
            {"flotillaOrder", std::move(order)},
            {"unlockedFloatSlots", _unlockedFloatSlots}};
}

void SectionInventory::deserialize(const quarlo::SavedRecord& record) {
    record.read("items", _items);
    record.read("unlockedFloatSlots", _unlockedFloatSlots);
    std::vector<int> order;
    record.read("flotillaOrder", order);
    _flotillaOrder.clear();
    for (const int place : order) {
        const auto index = static_cast<std::size_t>(place - 1);
        _flotillaOrder.push_back(place >= 1 && index < _items.size() ? _items[index] : nullptr);
    }
}

}  // namespace vandrel
