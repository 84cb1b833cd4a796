#pragma once

#include "vandrel/game/map/Touchable.h"
#include "vandrel/game/map/bubbles/BubbleBase.h"

namespace vandrel {

/// Nobody has had fun here for days.
class DecayBubble : public BubbleBase, public Touchable {
public:
    static constexpr const char* ID = "decay_bubble";

    DecayBubble(std::shared_ptr<pelk::Layer> layer, const std::shared_ptr<quarlo::GameObject>& building);

    /// Tells what the building needs. Whoever refuses to change a sad building says it, too.
    static void showPopup();

    void onTouch() override { showPopup(); }
    [[nodiscard]] bool isTouchable() const override { return canBeSeen(); }
};

}  // namespace vandrel
