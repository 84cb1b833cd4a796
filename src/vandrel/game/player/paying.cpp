#include "vandrel/game/player/paying.h"

#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/inThisCity.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/Crew.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/prices.h"

#include <cmath>

namespace vandrel {

void withCoins(double price, Then then, Then onEnterShop) {
    if (wallet().hasCoins(price)) {
        then();
    } else {
        screens().offerCoins(price, inThisCity(std::move(then)), std::move(onEnterShop));
    }
}

Gems buyMissingCoins(double price) {
    double missing = price - wallet().getCoins();
    if (missing <= 0) return Gems::enough;
    const double gems = convertCoinsToPremium(missing, playerLevel(), tables().misc);
    if (!wallet().hasPremium(gems)) return Gems::tooFew;
    // A sum of fractions may end a hair below the price, which would then be refused.
    while (wallet().getCoins() + missing < price) missing = std::nextafter(missing, price);
    wallet().payPremium(gems);
    wallet().addCoins(missing);
    return Gems::enough;
}

std::optional<double> getBuilderPrice() {
    const std::vector<double>& prices = tables().player.buildersPrice;
    const auto hired = static_cast<std::size_t>(crew().getBuilders().total);
    return hired < prices.size() ? std::optional(prices[hired]) : std::nullopt;
}

Gems hireBuilder() {
    const std::optional<double> price = getBuilderPrice();
    if (!price || !wallet().hasPremium(*price)) return Gems::tooFew;
    wallet().payPremium(*price);
    crew().increaseBuilderCap();
    return Gems::enough;
}

}  // namespace vandrel
