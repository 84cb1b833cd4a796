#pragma once

#include "vandrel/config/floats.h"
#include "vandrel/game/player/SectionInventory.h"

#include <optional>
#include <string>

namespace vandrel {

// How floats come to the player, and from there into the line-up of the next parade.

/// The player got a float as a present; it is in the line-up. "buy_flotilla" was fired before.
struct GiftedFloat {
    static constexpr const char* name = "gifted_float";
    SectionInventory::Item item;
};
/// The player has put a float that waited into the line-up.
struct AddedToFlotilla {
    static constexpr const char* name = "addedToFlotilla";
    SectionInventory::Item item;
};

/// Why the store doesn't sell a float, whatever the player could pay.
enum class FloatRefusal { level, building, keys };
[[nodiscard]] std::optional<FloatRefusal> whyNotBuyFloat(const std::string& id);
/// Why a float can't step up to this one. That takes no keys.
[[nodiscard]] std::optional<FloatRefusal> whyNotUpgradeTo(const FloatRecord& step);

/// Takes keys and coins, which must be there. It rides along at once when it is ready and a slot is free.
SectionInventory::Item buyFloat(const std::string& id);
/// Free of charge, for one parade, and always in the line-up.
SectionInventory::Item giftFlotilla(const std::string& id);
/// A step further in its family, in the place of the old one. Takes the coins of that step alone.
void upgradeFloat(const SectionInventory::Item& item);
/// The float that this one can step up to; nullptr when there is none.
[[nodiscard]] const FloatRecord* nextStepOf(const std::string& id);

/// What it costs in gems to finish a float at once.
[[nodiscard]] int rushPrice(const SectionItem& item);

[[nodiscard]] bool hasFreeSlot();
[[nodiscard]] bool isInLineUp(const SectionInventory::Item& item);
/// false when it isn't ready or no slot is free.
bool addItemToFlotilla(const SectionInventory::Item& item);
void leaveLineUp(const SectionInventory::Item& item);
/// Drops floats that are used up. Without the mayor's there is no parade: it comes by itself.
void tidyLineUp();
/// As a parade begins the mayor's float goes to the front, wherever it stood.
void letMayorLead();

}  // namespace vandrel
