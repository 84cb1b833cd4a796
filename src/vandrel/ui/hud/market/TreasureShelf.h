#pragma once

#include "quarlo/ui/elements/Rig.h"
#include "vandrel/config/shop.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace vandrel {

/// What the platform's store says of a product.
struct StoreOffer {
    std::string name, price;
    std::string oldPrice;  ///< before it was reduced; else empty
};

/// The market's last shelf: gems for money, and coins, stamina and a boost for gems.
class TreasureShelf {
public:
    /// Nothing for products that aren't sold here and now.
    std::function<std::optional<StoreOffer>(const StoreProduct&)> findOffer = [](const StoreProduct&) {
        return std::nullopt;
    };
    std::function<void(const std::string& productId)> buyProduct = [](const std::string&) {};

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
