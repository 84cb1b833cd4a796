#include "vandrel/game/map/structures/Foundation.h"

#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/game/map/structures/StructureServices.h"
#include "vandrel/game/player/currentPlayer.h"

namespace vandrel {

using quarlo::tr;

void Foundation::loadConfig(const StructureRecord& record, int variation, int rotation) {
    constexpr double mostFun = 1000;  // however far it is from the middle of the town
    Building::loadConfig(record, variation, rotation);
    setFun({0, mostFun});
}

void Foundation::addFun(double amount, const std::shared_ptr<quarlo::Object>& source) {
    Building::addFun(amount, source);
    updateFoundationVisual();
}

void Foundation::showGround(const Structure& plot, bool isGrass) {
    for (quarlo::SkeletonObject* skeleton : plot.getRigSkeletons())
        skeleton->switchAnimation(isGrass ? "empty" : "idle", pelk::Playing::inLoop);
}

void Foundation::updateFoundationVisual(Dust dust) {
    const bool grows = getFun().current <= 0;
    if (grows == _isGrass) return;
    _isGrass = grows;
    showGround(*this, grows);
    const StructureServices& services = structureServices();
    if (dust == Dust::yes) services.spawnPlacementParticles(shared_from_this());
    if (grows) services.deselectIfSelected(shared_from_this());
}

void Foundation::onSelected(Quiet quiet) {
    if (!_isGrass) return Building::onSelected(quiet);
    if (hasTrigger(PermanentTriggers::CHAT_SQUARE_OPENED)) {
        screens().showMessage({.title = tr("POPUP_GRASS_SELECTED_TITLE", "Grass Plot"),
                               .text = tr("POPUP_GRASS_SELECTED_DESC",
                                          "Spread fun to this piece of land to construct a building here."),
                               .buttons = {{.title = tr("POPUP_GRASS_SELECTED_BUTTON_OKAY", "Okay")}},
                               .closeButton = false});
    }
    structureServices().deselectIfSelected(shared_from_this());
}

void Foundation::deserialize(const quarlo::SavedRecord& record) {
    Building::deserialize(record);
    updateFoundationVisual(Dust::no);
}

}  // namespace vandrel
