#include "vandrel/game/map/bubbles/UpgradeBubble.h"

#include "quarlo/events/Events.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/currentPlayer.h"

namespace vandrel {

UpgradeBubble::UpgradeBubble(std::shared_ptr<pelk::Layer> layer,
                             const std::shared_ptr<quarlo::GameObject>& building)
    : BubbleBase(std::move(layer), building, ID, tables().overlays.upgradeBubble) {}

void UpgradeBubble::onTouch() {
    if (isGuesting() || hasTrigger(PermanentTriggers::DISABLE_UPGRADING)) return;
    quarlo::events().fire(TouchedBubble{shared_from_this()});
}

}  // namespace vandrel
