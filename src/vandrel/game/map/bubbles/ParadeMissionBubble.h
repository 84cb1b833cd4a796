#pragma once

#include "vandrel/game/map/Touchable.h"
#include "vandrel/game/map/bubbles/BubbleBase.h"

#include <memory>

namespace vandrel {

class ParadeMission;

/// The parade has to come by here. A screen tells more of the mission when it is tapped.
class ParadeMissionBubble : public BubbleBase, public Touchable {
public:
    static constexpr const char* ID = "parade_mission_bubble";

    ParadeMissionBubble(std::shared_ptr<pelk::Layer> layer,
                        const std::shared_ptr<quarlo::GameObject>& structure,
                        std::shared_ptr<ParadeMission> mission);

    /// nullptr when the structure was marked for none in particular.
    [[nodiscard]] const std::shared_ptr<ParadeMission>& getMission() const { return _mission; }

    void hide() override { destroy(); }
    void update(double seconds) override;
    void onTouch() override;
    [[nodiscard]] bool isTouchable() const override { return canBeSeen(); }

private:
    std::shared_ptr<ParadeMission> _mission;
};

}  // namespace vandrel
