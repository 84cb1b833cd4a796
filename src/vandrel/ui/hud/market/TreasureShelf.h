#pragma once

#include "quarlo/ui/elements/Rig.h"
#include "vandrel/config/shop.h"

#include <memory>
#include <vector>

namespace vandrel {

struct StoreOffer;

/// The market's last shelf: gems for money, and coins, stamina and a boost for gems.
class TreasureShelf {
public:
    using Card = std::shared_ptr<quarlo::Rig>;
    [[nodiscard]] std::vector<Card> makeCards();
    /// Boosts that were made grey, because one is at work, get their colours back after its end.
    void refresh();

private:
    [[nodiscard]] Card makeCard(const StoreProduct& product, const StoreOffer& offer) const;
    [[nodiscard]] Card makeCard(const ShopPack& pack);

    std::vector<Card> _greyBoosts;
};

}  // namespace vandrel
