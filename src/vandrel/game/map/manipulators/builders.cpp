#include "vandrel/game/map/manipulators/builders.h"

#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/inThisCity.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/manipulators/StructureSelector.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/Structure.h"
#include "vandrel/game/player/Crew.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/prices.h"

#include <cmath>

namespace vandrel {

void withBuilder(Then then) {
    // Out of view a construction may have ended long ago.
    if (!crew().canUseBuilders()) city().updateAllMapObjects(0);
    if (crew().canUseBuilders()) {
        then();
        return;
    }
    std::shared_ptr<Structure> soonest;
    for (const auto& structure : city().getMapObjects()) {
        if (!structure->isConstructing()) continue;
        if (!soonest || structure->getConstructionTimer() < soonest->getConstructionTimer()) {
            soonest = structure;
        }
    }
    if (soonest) screens().offerBuilder(soonest->getCellPos(), inThisCity(std::move(then)));
}

int getCompletionPremiumPrice(const Structure& structure) {
    const bool isFree = city().getUpgradedBuildingCount() < tables().misc.freeRushBuildings;
    if (!structure.isConstructing() || isFree) return 0;
    return static_cast<int>(std::ceil(convertTimeToPremium(structure.getConstructionTimer(), tables().misc)));
}

Gems finishForGems(quarlo::Cell cell) {
    const std::shared_ptr<Structure> structure = city().structureAt(cell);
    if (structure) city().catchUp(*structure);
    if (!structure || !structure->isConstructing()) return Gems::enough;
    const int price = getCompletionPremiumPrice(*structure);
    if (!wallet().hasPremium(price)) return Gems::tooFew;
    wallet().payPremium(price);
    getStructureSelector().deselectIfSelected(*structure);
    structure->completeBuilding();
    return Gems::enough;
}

}  // namespace vandrel
