#pragma once

#include "pelk/scene/Layer.h"
#include "quarlo/events/Events.h"
#include "quarlo/touches/Touch.h"
#include "quarlo/ui/elements/Rig.h"
#include "vandrel/game/base/Updated.h"
#include "vandrel/ui/hud/HudNeighbours.h"

#include <memory>
#include <optional>
#include <string>

namespace vandrel {

/// What the player owns: coins, gems, builders and stamina; in a friend's city coins and whose city it is.
class ResourcesController : public quarlo::EventHandler, public Updated {
public:
    ResourcesController(const std::shared_ptr<pelk::Layer>& layer, const HudNeighbours& neighbours);

    void show();
    /// Hides all but the friend's name, which stays above a parade in their city.
    void hide();
    bool handleTouch(const std::shared_ptr<quarlo::Touch>& touch);

    /// During a parade the friend's name makes room at the top.
    enum class Edge { top, bottom };
    void anchorFriendVisitingPanel(Edge edge);

    /// Venues earn so many times as much until then, in game time.
    struct Boost {
        double multiplier, endTime;
    };
    /// Without one its display goes.
    void setBoost(std::optional<Boost> boost);

    void update(double seconds) override;
    void handleEvent(const quarlo::Event& event) override;

private:
    void bindButtons();
    void showCity();
    void showStamina();
    void showWallet();
    void showVisitedFriend();

    const HudNeighbours& _neighbours;
    std::shared_ptr<quarlo::UIElement> _ownCity, _friendCity;
    std::shared_ptr<quarlo::Rig> _bar, _boostDisplay, _friendBar, _friendPanel;
    std::string _barAnimation;
};

}  // namespace vandrel
