#pragma once

#include "vandrel/game/map/Touchable.h"
#include "vandrel/game/map/bubbles/BubbleBase.h"

#include <functional>
#include <memory>
#include <utility>

namespace vandrel {

/// Coins wait in a venue: a tap collects them.
class CoinBubble : public BubbleBase, public Touchable {
public:
    static constexpr const char* ID = "coin_bubble";

    CoinBubble(std::shared_ptr<pelk::Layer> layer, const std::shared_ptr<quarlo::GameObject>& venue,
               std::function<void()> onTap);

    void onTouch() override { _onTap(); }
    /// Makes room for another sign over the same roof.
    void stepAside(bool aside);

private:
    std::function<void()> _onTap;
};

}  // namespace vandrel
