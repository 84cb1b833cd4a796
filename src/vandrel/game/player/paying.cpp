#include "vandrel/game/player/paying.h"

#include "vandrel/game/Game.h"
#include "vandrel/game/inThisCity.h"
#include "vandrel/game/map/structures/Structure.h"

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

}  // namespace vandrel
