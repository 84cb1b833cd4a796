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
    /// Boosts are grey while one is at work.
    void refresh();

private:
    [[nodiscard]] Card makeCard(const StoreProduct& product, const StoreOffer& offer) const;
    [[nodiscard]] Card makeCard(const ShopPack& pack);

    struct Boost {
        ShopPack pack;
        Card card;
        bool isGrey = false;
    };
    std::vector<Boost> _boosts;
};

}  // namespace vandrel
