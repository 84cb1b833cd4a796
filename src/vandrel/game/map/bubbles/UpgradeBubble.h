#pragma once

#include "vandrel/game/map/Touchable.h"
#include "vandrel/game/map/bubbles/BubbleBase.h"

namespace vandrel {

/// The building is full of fun and can grow. A screen offers the upgrades when it is tapped.
class UpgradeBubble : public BubbleBase, public Touchable {
public:
    static constexpr const char* ID = "upgrade_bubble";

    UpgradeBubble(std::shared_ptr<pelk::Layer> layer, const std::shared_ptr<quarlo::GameObject>& building);

    void onTouch() override;
    [[nodiscard]] bool isTouchable() const override { return canBeSeen(); }
};

}  // namespace vandrel
