#include "vandrel/ui/hud/market/MarketController.h"

#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/inThisCity.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/manipulators/StructureSelector.h"
#include "vandrel/game/map/manipulators/purchases.h"
#include "vandrel/game/player/ActionState.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/ui/hud/HudController.h"

namespace vandrel {

using Tab = ShopController::Tab;

MarketController::MarketController(const std::shared_ptr<pelk::Layer>& hudLayer)
    : _shop(std::make_shared<ShopController>(
          hudLayer, ShopController::Callbacks{
                        .onBuy = [this](const std::string& id,
                                        const auto& finger) { startBuying(id, {.finger = finger}); },
                        .onCancel = [this] { hide(); }})),
      _build(std::make_shared<BuildController>(hudLayer)) {
    HudNeighbours& neighbours = hudController().neighbours;
    neighbours.openMarket = [this] { show(); };
    neighbours.openTreasure = [this] { show(Tab::coins); };
    quarlo::events().addEventHandler(*this, {GameEvents::STARTUP, GameEvents::LEAVING_CITY});
}

void MarketController::show() {
    if (_isOpen) return;
    _isOpen = true;
    structureSelector().deselect();
    hudController().pushBottomHud(_shop, {.canSelect = false, .canTouchPanels = false});
}

void MarketController::show(Tab tab) {
    _shop->setTab(tab);
    show();
}

void MarketController::hide() {
    _isOpen = false;
    hudController().removeBottomHud(*_shop);
}

void MarketController::startBuying(const std::string& id, const PlacementStart& where) {
    quarlo::events().fire(StartBuilding{id});
    hide();
    (void)_build->startBuying(id, where, {.onCancel = [this] { show(); }});
}

void MarketController::handleEvent(const quarlo::Event& event) {
    if (event == GameEvents::LEAVING_CITY) {
        _isOpen = false;
        return;
    }
    const ActionState& state = actionState();
    if (isGuesting() || !state.state) return;
    if (*state.state == ActionStates::ShopController) {
        const int tab = pelk::asInt(state.info).value_or(0);
        if (tab >= static_cast<int>(Tab::stands) && tab <= static_cast<int>(Tab::coins))
            show(static_cast<Tab>(tab));
    } else if (*state.state == ActionStates::StructureBuyer) {
        const std::string id = pelk::readText(state.info, "structureId").value_or("");
        const pelk::Json* place = pelk::findMember(state.info, "pos");
        const auto x = place ? pelk::readNumber(*place, "x") : std::nullopt;
        const auto y = place ? pelk::readNumber(*place, "y") : std::nullopt;
        const StructureRecord* record = tables().structures.find(id);
        // The map is ready a frame later.
        if (!record || whyNotBuy(*record) || !x || !y) return setActionState();
        pelk::after(
            0, inThisCity([this, id, where = pelk::Vec2{*x, *y}] { startBuying(id, {.place = where}); }));
    }
}

}  // namespace vandrel
