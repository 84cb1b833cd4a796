#pragma once

#include "vandrel/game/map/Touchable.h"
#include "vandrel/game/map/bubbles/BubbleBase.h"

#include <functional>
#include <memory>
#include <utility>

namespace vandrel {

/// An upgrade is finished and waits to be opened: a tap does it.
class BuildingCompleteBubble : public BubbleBase, public Touchable {
public:
    static constexpr const char* ID = "building_complete_bubble";

    BuildingCompleteBubble(std::shared_ptr<pelk::Layer> layer,
                           const std::shared_ptr<quarlo::GameObject>& building, std::function<void()> onTap);

    void onTouch() override { _onTap(); }
    [[nodiscard]] bool isTouchable() const override { return canBeSeen(); }

private:
    std::function<void()> _onTap;
};

}  // namespace vandrel
