#pragma once

#include "vandrel/game/map/Touchable.h"
#include "vandrel/game/map/bubbles/BubbleBase.h"

namespace vandrel {

class Venue;

/// Coins wait in a venue: a tap collects them.
class CoinBubble : public BubbleBase, public Touchable {
public:
    static constexpr const char* ID = "coin_bubble";

    CoinBubble(std::shared_ptr<pelk::Layer> layer, const std::shared_ptr<Venue>& venue);

    void onTouch() override;
};

}  // namespace vandrel
