#pragma once

#include "quarlo/ui/UIDescription.h"

#include <map>
#include <string>

namespace vandrel {

/// The method in whose units everything of the market is measured.
inline constexpr const char* marketMethod = "market";
/// Size of every card.
inline constexpr pelk::Size marketCardSize{520, 610};

struct MarketCardTexts {
    std::map<std::string, quarlo::LocalizedString> strings;
    double nameOffset = 0;
};
/// A card of the shop, for what is sold for coins, gems or money: `skin` tells which.
[[nodiscard]] quarlo::UIDescription marketCard(const std::string& id, const std::string& skin,
                                               MarketCardTexts texts);

}  // namespace vandrel
