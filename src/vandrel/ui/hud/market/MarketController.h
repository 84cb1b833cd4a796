#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/game/player/ActionState.h"
#include "vandrel/ui/hud/buildings/BuildController.h"
#include "vandrel/ui/hud/market/ShopController.h"

#include <memory>
#include <string>

namespace vandrel {

/// The player has chosen a structure in the shop and is about to look for its place.
struct StartBuilding {
    static constexpr const char* name = "StartBuilding";
    std::string structure;  ///< its id
    [[nodiscard]] quarlo::EventArgument argument() const { return structure; }
};

/// The way into building: the shop, then the tools for placing what was chosen there. Giving a placement up
/// leads back to the shop.
class MarketController : public quarlo::EventHandler {
public:
    explicit MarketController(const std::shared_ptr<pelk::Layer>& hudLayer);

    void show();
    void hide();
    /// Whether the player is shopping: in the shop, or placing what was chosen there.
    [[nodiscard]] bool isActive() const { return _isActive; }

    /// The shop as it was left when the game ended; without a state at its first shelf.
    void openShopController(const ActionState& state = {});
    /// A placement that was under way when the game ended.
    void openStructureBuyer(const ActionState& state);

    [[nodiscard]] ShopController& getShopController() { return *_shop; }
    /// Clubs place their billboards with it, too.
    [[nodiscard]] BuildController& getBuildController() { return *_build; }

    /// After a start the player finds the shop or the placement again that was open.
    void handleEvent(const quarlo::Event& event) override;

private:
    [[nodiscard]] bool isShopOpen() const;
    void startBuying(const std::string& id, const PlacementStart& where);

    std::shared_ptr<ShopController> _shop;
    std::shared_ptr<BuildController> _build;
    bool _isActive = false;
};

}  // namespace vandrel
