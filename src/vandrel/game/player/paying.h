#pragma once

#include "vandrel/game/base/Screens.h"

#include <optional>

namespace vandrel {

/// Goes on at once, or when the player has bought what is missing; in another city not at all.
/// `onEnterShop` closes the screen that asks, when the player leaves it for the shop.
void withCoins(double price, Then then, Then onEnterShop = {});

// What the offers of `Screens` do when the player accepts them. With too few gems nothing changes.

enum class Gems { enough, tooFew };
/// Buys only the coins that are missing now: some may have come in since the offer was made.
[[nodiscard]] Gems buyMissingCoins(double price);

/// The next builder's price in gems; nothing when nobody else can be hired.
[[nodiscard]] std::optional<double> getBuilderPrice();
[[nodiscard]] Gems hireBuilder();

}  // namespace vandrel
