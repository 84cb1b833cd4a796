#pragma once

#include "pelk/scene/Layer.h"
#include "quarlo/events/Events.h"
#include "quarlo/touches/Touch.h"
#include "quarlo/ui/elements/Rig.h"
#include "vandrel/game/base/Updated.h"
#include "vandrel/ui/hud/CoinFlights.h"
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
    [[nodiscard]] CoinFlights& getCoinFlights() { return _coinFlights; }

    void update(double seconds) override;
    void handleEvent(const quarlo::Event& event) override;

private:
    void bindButtons();
    void showCity();
    void showStamina();
    void showWallet();
    void showBoost();
    void showVisitedFriend();
    [[nodiscard]] quarlo::LocalizedString getCoins() const;
    /// The middle of the purse's coin, while the player sees it.
    [[nodiscard]] std::optional<pelk::Vec2> findPurse() const;

    const HudNeighbours& _neighbours;
    std::shared_ptr<quarlo::UIElement> _ownCity, _friendCity;
    std::shared_ptr<quarlo::Rig> _bar, _boost, _friendBar, _friendPanel;
    std::string _barAnimation;
    CoinFlights _coinFlights;
};

}  // namespace vandrel
