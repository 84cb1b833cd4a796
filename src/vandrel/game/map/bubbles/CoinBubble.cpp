#include "vandrel/game/map/bubbles/CoinBubble.h"

#include "vandrel/game/Game.h"
#include "vandrel/game/map/structures/Venue.h"

namespace vandrel {

CoinBubble::CoinBubble(std::shared_ptr<pelk::Layer> layer, const std::shared_ptr<Venue>& venue)
    : BubbleBase(std::move(layer), venue, ID, tables().overlays.coinBubble, {.fades = false}) {}

void CoinBubble::onTouch() {
    if (const auto venue = getOwner<Venue>()) venue->harvestCoins();
}

}  // namespace vandrel
