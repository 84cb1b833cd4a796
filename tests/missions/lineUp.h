#pragma once

#include "vandrel/config/BookMission.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/SectionInventory.h"
#include "vandrel/game/player/SectionItem.h"
#include "vandrel/game/player/currentPlayer.h"

#include <algorithm>

namespace vandrel {

/// Puts the mayor in front, then what the mission asks for, then the cheapest floats that the level allows,
/// as many as the mission wants.
inline void lineUpFor(const BookMission& mission, int level, int slots) {
    SectionInventory& inventory = sectionInventory();
    auto& order = inventory.getFlotillaOrder();
    order.clear();
    order.push_back(inventory.addItem(SectionItem::mayor));
    for (const auto& [id, count] : mission.requiredSections) {
        for (int i = 0; i < count; ++i) order.push_back(inventory.addItem(id));
    }
    const int most = std::min(slots, mission.numMaxSections);
    for (const FloatRecord& record : tables().floats) {
        if (static_cast<int>(order.size()) >= most) break;
        if (!record.special && record.level == 1 && record.minLevel <= level)
            order.push_back(inventory.addItem(record.id));
    }
}

}  // namespace vandrel
