#include "vandrel/ui/hud/market/MarketController.h"

#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/inThisCity.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/manipulators/StructureSelector.h"
#include "vandrel/game/map/manipulators/purchases.h"
#include "vandrel/game/player/ActionState.h"
#include "vandrel/game/save/CityLoader.h"
#include "vandrel/ui/base/WindowController.h"
#include "vandrel/ui/hud/HudController.h"

#include <optional>

namespace vandrel {

using Tab = ShopController::Tab;

/// Where a placement was when the game ended. No finger could take a structure back from beyond the map.
static std::optional<pelk::Vec2> readPlace(const pelk::Json& info) {
    const pelk::Json* place = pelk::findMember(info, "pos");
    const auto x = place ? pelk::readNumber(*place, "x") : std::nullopt;
    const auto y = place ? pelk::readNumber(*place, "y") : std::nullopt;
    const quarlo::MapGeometry& map = getMapController().getMap().getGeometry();
    const auto [width, height] = map.getCellSize();
    const bool isOnMap =
        x && y && *x >= 0 && *x <= map.columns() * width && *y >= 0 && *y <= map.rows() * height / 2;
    return isOnMap ? std::optional(pelk::Vec2{*x, *y}) : std::nullopt;
}

MarketController::MarketController(const std::shared_ptr<pelk::Layer>& hudLayer)
    : _shop(std::make_shared<ShopController>(hudLayer)), _build(std::make_shared<BuildController>(hudLayer)) {
    _shop->setOnBuyCallback([this](const std::string& id, const ShopController::Finger& finger) {
        quarlo::events().fire(StartBuilding{id});
        getHudController().removeBottomHud(*_shop);
        startBuying(id, {.finger = finger});
    });
    _shop->setOnCancelCallback([this] { hide(); });
    HudNeighbours& neighbours = getHudController().neighbours;
    neighbours.market = this;
    neighbours.openMarket = [this] { show(); };
    neighbours.openTreasure = [this] {
        // Whoever lacked gems may have asked for something from a window, which would cover the shop.
        while (getWindowController().getShown()) (void)getWindowController().pop();
        if (!isShopOpen()) openShopController();
        _shop->showGems();
    };
    neighbours.isShopping = [this] { return isActive(); };
    quarlo::events().addEventHandler(*this, {SavedScreen::name, LeavingCity::name});
}

bool MarketController::isShopOpen() const { return &getHudController().getTopBottomHud() == _shop.get(); }

void MarketController::show() {
    if (isShopOpen()) return;
    _isActive = true;
    getStructureSelector().deselect();
    getHudController().pushBottomHud(_shop, {.canSelect = false});
}

void MarketController::hide() {
    _isActive = false;
    getHudController().removeBottomHud(*_shop);
}

void MarketController::startBuying(const std::string& id, const PlacementStart& where) {
    if (!_build->startBuying(id, where)) {
        // Whoever went shopping in the middle of a placement goes on with that one. It may be a club's, which
        // doesn't tell the market when it ends.
        _isActive = false;
        return;
    }
    _build->setOnBuyCallback([this](const auto&) { _isActive = false; });
    _build->setOnCancelCallback([this] { getHudController().pushBottomHud(_shop, {.canSelect = false}); });
}

void MarketController::openShopController(const ActionState& state) {
    const int tab = pelk::asInt(state.info).value_or(static_cast<int>(Tab::stands));
    if (tab >= static_cast<int>(Tab::stands) && tab <= static_cast<int>(Tab::coins))
        _shop->setTab(static_cast<Tab>(tab));
    show();
}

void MarketController::openStructureBuyer(const ActionState& state) {
    const StructureRecord* record =
        tables().structures.find(pelk::readText(state.info, "structureId").value_or(""));
    const std::optional<pelk::Vec2> place = readPlace(state.info);
    if (!record || whyNotBuy(*record) || !place) return setActionState();
    startBuying(record->id, {.place = place});
}

void MarketController::handleEvent(const quarlo::Event& event) {
    if (event == LeavingCity::name) {
        _isActive = false;
        return _shop->renewCards();
    }
    const ActionState& state = actionState();
    if (!state.state) return;
    if (*state.state == ActionStates::ShopController) {
        openShopController(state);
    } else if (*state.state == ActionStates::StructureBuyer) {
        // The map is ready a frame later.
        pelk::performAfterDelay(0, inThisCity([this, saved = state] { openStructureBuyer(saved); }));
    }
}

}  // namespace vandrel
