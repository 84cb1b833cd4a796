#pragma once

#include "vandrel/game/map/structures/Structure.h"

#include <optional>
#include <string>
#include <vector>

namespace vandrel {

// What the player may do with structures, and what it costs in coins. Buttons, price tags and the deeds
// themselves ask the same questions, so they never disagree.

/// Reasons to refuse. When several hold, the first of them is told.
enum class Refusal {
    constructing,
    notForSale,
    nothingToBecome,
    sad,  ///< its people want fun first
    playerLevel,
    fun,  ///< its meter is not full
    coins,
    builders,
};
using WhyNot = std::optional<Refusal>;
/// Coins and builders can be bought on the way: `withCoins` and `withBuilder` offer them.
[[nodiscard]] constexpr bool isShortage(Refusal refusal) {
    return refusal == Refusal::coins || refusal == Refusal::builders;
}

/// Asks for a new structure from the shop.
[[nodiscard]] WhyNot whyNotBuy(const StructureRecord& record);

/// What a building can become, the cheapest first. A grey shell becomes any of its upgrades, of which the
/// dearest counts as another kind; others their next level, or another kind of the same size.
struct Successors {
    std::vector<std::string> own;
    std::vector<std::string> different;
};
[[nodiscard]] Successors getSuccessors(const StructureRecord& record);
/// Another kind is dearer than the catalogue says.
[[nodiscard]] double getUpgradePrice(const UpgradeData& upgrade);
/// What an upgrade may do without.
struct UpgradeTerms {
    bool isFree = false;
    bool ignoresFun = false;
};
/// Whether it can be upgraded at all.
[[nodiscard]] WhyNot whyNotUpgrade(const Structure& structure, UpgradeTerms terms = {});
[[nodiscard]] WhyNot whyNotUpgrade(const Structure& structure, const UpgradeData& upgrade,
                                   UpgradeTerms terms = {});
[[nodiscard]] inline bool canUpgrade(const Structure& structure, bool ignoresFun = false) {
    return !whyNotUpgrade(structure, {.ignoresFun = ignoresFun});
}

[[nodiscard]] double getCustomizePrice();
[[nodiscard]] WhyNot whyNotCustomize(const Structure& structure);

/// Half of what was paid.
[[nodiscard]] double getRefund(const Structure& structure);
[[nodiscard]] WhyNot whyNotSell(const Structure& structure);
[[nodiscard]] inline bool canSell(const Structure& structure) { return !whyNotSell(structure); }

[[nodiscard]] WhyNot whyNotDemolish(const Structure& structure);

}  // namespace vandrel
