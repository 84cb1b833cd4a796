#include "vandrel/game/map/bubbles/BuildingCompleteBubble.h"

#include "vandrel/game/Game.h"
#include "vandrel/game/map/structures/Building.h"

namespace vandrel {

BuildingCompleteBubble::BuildingCompleteBubble(std::shared_ptr<pelk::Layer> layer,
                                               const std::shared_ptr<Building>& building)
    : BubbleBase(std::move(layer), building, ID, tables().overlays.buildingComplete) {}

void BuildingCompleteBubble::onTouch() {
    const auto building = getOwner<Building>();
    if (building && !player().isGuesting()) building->startWorking();
}

}  // namespace vandrel
