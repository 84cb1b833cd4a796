#include "vandrel/game/map/manipulators/StructureSeller.h"

#include "quarlo/log/Logger.h"
#include "vandrel/game/map/manipulators/StructureSelector.h"
#include "vandrel/game/map/manipulators/purchases.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/player/Wallet.h"

namespace vandrel {
namespace {

constinit const quarlo::Logger structureSellerLog(StructureSeller::kClassName);

}  // namespace

void StructureSeller::sell(const std::shared_ptr<Structure>& structure) {
    getStructureSelector().deselectIfSelected(*structure);
    // A double tap on "yes" comes here twice: the second time the structure is gone.
    if (!structure->getMap()) return;
    if (whyNotSell(*structure)) {
        structureSellerLog.warn("Trying to sell structure", structure->getId(),
                                "but it is not an improvement");
        return;
    }
    wallet().addCoins(getRefund(*structure));
    city().removeMapObject(structure);
    structure->destroy();
}

}  // namespace vandrel
