#pragma once

#include "vandrel/game/map/Touchable.h"
#include "vandrel/game/map/bubbles/BubbleBase.h"

namespace vandrel {

class Building;

/// An upgrade is finished and waits to be opened: a tap does it.
class BuildingCompleteBubble : public BubbleBase, public Touchable {
public:
    static constexpr const char* ID = "building_complete_bubble";

    BuildingCompleteBubble(std::shared_ptr<pelk::Layer> layer, const std::shared_ptr<Building>& building);

    void onTouch() override;
    [[nodiscard]] bool isTouchable() const override { return canBeSeen(); }
};

}  // namespace vandrel
