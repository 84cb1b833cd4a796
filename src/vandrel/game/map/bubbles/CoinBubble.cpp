#include "vandrel/game/map/bubbles/CoinBubble.h"

#include "vandrel/game/base/tables.h"

namespace vandrel {

CoinBubble::CoinBubble(std::shared_ptr<pelk::Layer> layer, const std::shared_ptr<quarlo::GameObject>& venue,
                       std::function<void()> onTap)
    : BubbleBase(std::move(layer), venue, ID, tables().overlays.coinBubble, {.fades = false}),
      _onTap(std::move(onTap)) {}

void CoinBubble::stepAside(bool aside) {
    constexpr double width = 60;
    for (quarlo::SkeletonObject* coin : getRigSkeletons()) coin->position({aside ? width : 0, 0});
}

}  // namespace vandrel
