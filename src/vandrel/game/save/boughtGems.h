#pragma once

#include "pelk/base/Json.h"

#include <map>
#include <string>

namespace vandrel {

/// Gems that were bought for money, by the store's transactions.
using BoughtGems = std::map<std::string, double>;

/// Of two saves the player gives up one: the gems that were bought in it and never reached the other.
[[nodiscard]] BoughtGems gemsOnlyIn(const pelk::Json& givenUp, const pelk::Json& kept);
/// Pays them into a save.
void payInto(pelk::Json& state, const BoughtGems& gems);

}  // namespace vandrel
