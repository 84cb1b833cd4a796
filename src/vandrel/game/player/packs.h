#pragma once

#include "quarlo/localization/LocalizedString.h"
#include "vandrel/config/shop.h"

#include <optional>

namespace vandrel {

// What the market sells for gems: coins, stamina, and for a while more coins from every venue.

/// Coins grow with the player's level, always by whole hundreds. For others the amount of the tables.
[[nodiscard]] double getPackAmount(const ShopPack& pack);

/// Why nobody gets more of it now, neither for gems nor for a code.
[[nodiscard]] quarlo::LocalizedString describeFullStamina();

enum class PackRefusal { fullStamina, activeBoost, gems };
[[nodiscard]] std::optional<PackRefusal> whyNotBuyPack(const ShopPack& pack);
/// Pays, hands over and saves; nothing while something stands against it.
void buyPack(const ShopPack& pack);

}  // namespace vandrel
