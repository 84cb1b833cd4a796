#pragma once

#include "vandrel/game/map/Touchable.h"
#include "vandrel/game/map/bubbles/BubbleBase.h"

#include <memory>

namespace vandrel {

/// The building is full of fun and can grow. A screen offers the upgrades when it is tapped. Pale while
/// the player's level is too low for all of them.
class UpgradeBubble : public BubbleBase, public Touchable {
public:
    static constexpr const char* ID = "upgrade_bubble";
    /// Where more of them are in view, they come without a pop, and nothing sparkles.
    static constexpr int LIVELY_COUNT = 8;

    /// `levelNeeded` by the first of its upgrades.
    UpgradeBubble(std::shared_ptr<pelk::Layer> layer, const std::shared_ptr<quarlo::GameObject>& building,
                  int levelNeeded = 0);
    ~UpgradeBubble() override;

    void onTouch() override;
    [[nodiscard]] bool isTouchable() const override { return canBeSeen(); }
    void show() override;
    void hide() override;
    void update(double seconds) override;
    void destroy() override;
    [[nodiscard]] bool isSparkling() const { return _sparkles != nullptr; }

private:
    void countAsInView(bool inView);
    void sparkle();

    int _levelNeeded;
    bool _isCounted = false;
    std::unique_ptr<quarlo::GameObject> _sparkles;
};

}  // namespace vandrel
