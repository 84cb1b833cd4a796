#include "vandrel/game/player/paying.h"

#include "vandrel/game/Game.h"
#include "vandrel/game/inThisCity.h"
#include "vandrel/game/map/structures/Structure.h"

#include <cmath>

namespace vandrel {

void withCoins(double price, Then then) {
    if (player().hasCoins(price)) {
        then();
    } else {
        screens().offerCoins(price, inThisCity(std::move(then)));
    }
}

void withBuilder(Then then) {
    if (player().canUseBuilders()) {
        then();
        return;
    }
    std::shared_ptr<Structure> soonest;
    for (const auto& structure : gameController().getMapObjects()) {
        if (!structure->isConstructing()) continue;
        if (!soonest || structure->getConstructionTimer() < soonest->getConstructionTimer()) {
            soonest = structure;
        }
    }
    if (soonest) screens().offerBuilder(soonest->getCellPos(), inThisCity(std::move(then)));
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

Gems finishForGems(quarlo::Cell cell) {
    const std::shared_ptr<Structure> structure = game().city->structureAt(cell);
    if (!structure || !structure->isConstructing()) return Gems::enough;
    const int price = structure->getCompletionPremiumPrice();
    if (!player().hasPremium(price)) return Gems::tooFew;
    player().payPremium(price);
    structureSelector().deselectIfSelected(*structure);
    structure->completeBuilding();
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
