#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/ui/hud/BuildController.h"
#include "vandrel/ui/hud/market/ShopController.h"

#include <memory>

namespace vandrel {

/// The way into building: the shop, then the tools for placing what was chosen there. Giving a placement up
/// leads back to the shop.
class MarketController : public quarlo::EventHandler {
public:
    struct EVENTS {
        /// The structure's id, right before it is placed.
        static constexpr const char* StartBuilding = "StartBuilding";
    };

    explicit MarketController(const std::shared_ptr<pelk::Layer>& hudLayer);

    void show();
    void show(ShopController::Tab tab);
    void hide();
    [[nodiscard]] ShopController& getShopController() { return *_shop; }
    /// Also for clubs, who place billboards.
    [[nodiscard]] BuildController& getBuildController() { return *_build; }

    /// After a start the player finds the shop or the placement again that was open.
    void handleEvent(const std::string& event, const quarlo::EventValues& values) override;

private:
    void startBuying(const std::string& id, const PlacementStart& where = {});

    std::shared_ptr<ShopController> _shop;
    std::shared_ptr<BuildController> _build;
    bool _isOpen = false;
};

}  // namespace vandrel
