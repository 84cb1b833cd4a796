#include "vandrel/game/map/bubbles/UpgradeBubble.h"

#include "vandrel/game/Game.h"
#include "vandrel/game/GameEvents.h"
#include "vandrel/game/map/structures/Building.h"

namespace vandrel {

UpgradeBubble::UpgradeBubble(std::shared_ptr<pelk::Layer> layer, const std::shared_ptr<Building>& building)
    : BubbleBase(std::move(layer), building, ID, tables().overlays.upgradeBubble) {}

void UpgradeBubble::onTouch() {
    if (player().isGuesting() || player().getPermanentTrigger(PermanentTriggers::DISABLE_UPGRADING)) return;
    quarlo::events().fire(EVENTS::TouchedBubble, shared_from_this());
}

}  // namespace vandrel
