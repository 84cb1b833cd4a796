#include "vandrel/game/player/paying.h"

#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/inThisCity.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/Player.h"

#include <cmath>

namespace vandrel {

void withCoins(double price, Then then) {
    if (player().hasCoins(price)) {
        then();
    } else {
        screens().offerCoins(price, inThisCity(std::move(then)));
    }
}

Gems buyMissingCoins(double price) {
    double missing = price - player().getCoins();
    if (missing <= 0) return Gems::enough;
    const double gems = player().convertCoinsToPremium(missing);
    if (!player().hasPremium(gems)) return Gems::tooFew;
    // A sum of fractions may end a hair below the price, which would then be refused.
    while (player().getCoins() + missing < price) missing = std::nextafter(missing, price);
    player().payPremium(gems);
    player().addCoins(missing);
    return Gems::enough;
}

std::optional<double> getBuilderPrice() {
    const std::vector<double>& prices = tables().player.buildersPrice;
    const auto hired = static_cast<std::size_t>(player().getBuilders().total);
    return hired < prices.size() ? std::optional(prices[hired]) : std::nullopt;
}

Gems hireBuilder() {
    const std::optional<double> price = getBuilderPrice();
    if (!price || !player().hasPremium(*price)) return Gems::tooFew;
    player().payPremium(*price);
    player().increaseBuilderCap();
    return Gems::enough;
}

}  // namespace vandrel
