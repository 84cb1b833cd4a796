#pragma once

#include "vandrel/game/map/Touchable.h"
#include "vandrel/game/map/bubbles/BubbleBase.h"

namespace vandrel {

/// The building is full of fun and can grow. A screen offers the upgrades when it is tapped. Pale while
/// the player's level is too low for all of them.
class UpgradeBubble : public BubbleBase, public Touchable {
public:
    static constexpr const char* ID = "upgrade_bubble";

    /// `levelNeeded` by the first of its upgrades.
    UpgradeBubble(std::shared_ptr<pelk::Layer> layer, const std::shared_ptr<quarlo::GameObject>& building,
                  int levelNeeded = 0);

    void onTouch() override;
    [[nodiscard]] bool isTouchable() const override { return canBeSeen(); }
    void update(double seconds) override;

private:
    int _levelNeeded;
};

}  // namespace vandrel
