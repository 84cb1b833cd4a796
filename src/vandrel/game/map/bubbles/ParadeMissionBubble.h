#pragma once

#include "vandrel/game/map/FunCircle.h"
#include "vandrel/game/map/Touchable.h"
#include "vandrel/game/map/bubbles/BubbleBase.h"

#include <functional>
#include <memory>

namespace vandrel {

class ParadeMission;

/// The parade has to come by here. A screen tells more of the mission when it is tapped.
class ParadeMissionBubble : public BubbleBase, public Touchable {
public:
    static constexpr const char* ID = "parade_mission_bubble";

    /// `hasOthers`: whether other bubbles stand over the same roof now.
    ParadeMissionBubble(std::shared_ptr<pelk::Layer> layer,
                        const std::shared_ptr<quarlo::GameObject>& structure,
                        std::shared_ptr<ParadeMission> mission, std::function<bool()> hasOthers);

    /// nullptr when the structure was marked for none in particular.
    [[nodiscard]] const std::shared_ptr<ParadeMission>& getMission() const { return _mission; }

    void hide() override { destroy(); }
    void destroy() override;
    void update(double seconds) override;
    void onTouch() override;
    [[nodiscard]] bool isTouchable() const override { return canBeSeen(); }

private:
    std::shared_ptr<ParadeMission> _mission;
    std::function<bool()> _hasOthers;
    FunCircle _glow;  ///< most missions lead to where there is no fun yet, and all is grey
};

}  // namespace vandrel
