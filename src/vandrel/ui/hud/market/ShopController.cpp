#include "vandrel/ui/hud/market/ShopController.h"

#include "pelk/base/findValue.h"
#include "quarlo/audio/AudioService.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/map/camera/CameraController.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/Message.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/reports.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/manipulators/builders.h"
#include "vandrel/game/map/manipulators/purchases.h"
#include "vandrel/game/player/ActionState.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/paying.h"
#include "vandrel/ui/base/notch.h"
#include "vandrel/ui/base/pressable.h"
#include "vandrel/ui/hud/market/marketCard.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

struct TabLook {
    ShopController::Tab tab;
    const char *id, *icon, *titleKey, *title;
};
constexpr std::array<TabLook, 4> TABS_MAP{{
    {ShopController::Tab::stands, "stands", "stands", "SHOP_TAB_STANDS", "Stands"},
    {ShopController::Tab::decorations, "decorations", "decorations", "SHOP_TAB_DECORATIONS", "Decorations"},
    {ShopController::Tab::greenhouse, "greenhouse", "greenhouse", "SHOP_TAB_GREENHOUSE", "Greenhouse"},
    {ShopController::Tab::coins, "coins", "currency", "SHOP_TAB_COINS", "Currency"},
}};

/// As wide as the tab.
const char* const tabIcon = "market_subcategory_icon_temp";

const TabLook& lookOf(ShopController::Tab tab) { return TABS_MAP.at(static_cast<std::size_t>(tab) - 1); }

double scaled(double length) { return unpacker().unpack(marketMethod, length); }

UIDescription describe(const TabLook& tab) {
    const std::string icon = std::string("ui/market/market_subcategory_icon_") + tab.icon + ".png";
    return {
        .id = tab.id,
        .globalId = tab.id,
        .size = unpacker().unpack(marketMethod, pelk::Size{320, 220}),
        .offset = {0, 110},
        .method = marketMethod,
        .rig = rig({.file = "ui/market/market_subcategory_item.json",
                    .animations = {{"idle", "idle_off"},
                                   {"idle_on", "idle_on"},
                                   {"switch_off", "switch_off"},
                                   {"switch_on", "switch_on"}},
                    .strings = {{"MARKET_SUBCATEGORY", tr(tab.titleKey, tab.title)}},
                    .attachmentOverride = {{tabIcon, icon}, {"market_subcategory_icon_temp_additive", icon}},
                    .highlighting = {{.tappable = {tabIcon}, .sound = {"click"}}}})};
}

/// A picture that repeats to the right edge of the screen.
UIDescription strip(const char* texture, double bottomEdge, pelk::Size tile, double depth) {
    const pelk::Size window = renderService().getWindowSize();
    const pelk::Size size{window.width, scaled(tile.height)};
    return {.position = {left, window.height - bottomEdge - size.height},
            .size = size,
            .depth = depth,
            .image = ImageSettings{
                .texture = texture, .uv = {0, 1, window.width / scaled(tile.width), 0}, .wrap = true}};
}

UIDescription layout() {
    constexpr double panel = 650, awning = 256;
    const double width = renderService().getWindowSize().width;
    std::vector<UIDescription> tabViews;
    for (const TabLook& tab : TABS_MAP) tabViews.push_back(describe(tab));

    UIDescription submenu = strip("ui/market/market_submenu_tiled_bg.png", scaled(panel), {128, awning}, 100);
    submenu.id = "bg";
    return {.size = renderService().getWindowSize(),
            .children = {
                std::move(submenu),
                strip("ui/market/market_tiled_bg.png", 0, {64, panel}, 200),
                {.position = {left, bottom},
                 .size = {width, scaled(panel)},
                 .depth = 200,
                 .blur = true,
                 .image = ImageSettings{.texture = "mask.png"}},
                {.id = "tablist",
                 .position = {center, renderService().getWindowSize().height - scaled(panel + 220)},
                 .size = {0, scaled(220)},
                 .depth = 150,
                 .list = ListSettings{.alignment = center},
                 .children = std::move(tabViews)},
                {.id = "shoplist",
                 .position = {left, bottom},
                 .size = {width, scaled(panel)},
                 .depth = 1000,
                 .scroll = ScrollSettings{.clipping = false}},
                {.id = "cancel",
                 // A margin is drawn beside it.
                 .position = {std::max(notchDepth() - scaled(30), 0.0), bottom},
                 .depth = 100000,
                 .method = marketMethod,
                 .rig = rig({.file = "ui/market/market_cancel.json",
                             .highlighting = {pressable("cancel", {"cancel_icon"})}})},
            }};
}

/// Whoever lacks gems for a float comes to the shop in a friend's city, too. That keeps nothing of what its
/// guests build.
void tellToGoHome() {
    screens().showMessage(
        {.title = tr("SHOP_GO_HOME_TITLE", "Not in this city"),
         .text = tr("SHOP_GO_HOME", "What you build belongs in your own city. Go home first."),
         .buttons = {{.title = tr("OK", "OK")}}});
}

}  // namespace

ShopController::ShopController(const std::shared_ptr<pelk::Layer>& hudLayer)
    : _view(UIFactory(hudLayer).createUI(layout())), _cards(_view->getElementById<Scroll>("shoplist")) {
    renewCards();
    analyticsScreen = "Shop Screen";
    for (const TabLook& look : TABS_MAP) {
        _view->getElementById<Rig>(look.id)->onTap(tabIcon, [this, tab = look.tab] { setTab(tab); });
    }
    _cards->onStartDraggingOut = [this](const Finger& finger, const Scroll::Child& card) {
        if (card) buy(card->getId(), finger);
    };
    _view->getElementById<Rig>("cancel")->onTap("cancel", [this] { _onCancel(); });
}

void ShopController::renewCards() {
    _adapter = std::make_shared<ShopScrollAdapter>([this](const std::string& id) { buy(id); });
}

void ShopController::setTab(Tab tab) {
    if (!_view->isShowing()) {
        _nextTab = tab;
    } else if (tab != _tab) {
        fill(tab);
    }
}

void ShopController::showGems() {
    constexpr double seconds = 0.5;
    setTab(Tab::coins);
    _cards->scrollToPosition(0, seconds);
}

void ShopController::show(std::shared_ptr<pelk::Layer> /*layer*/) {
    audioService().playSound("popup_open");
    _cameraHold = cameraController().hold();
    _view->show();
    _cards->setScrollable(hasTrigger(PermanentTriggers::CAN_MOVE_SCROLLER));
    fill(std::exchange(_nextTab, std::nullopt).value_or(Tab::decorations));
}

void ShopController::hide() {
    audioService().playSound("popup_close");
    _cameraHold.reset();
    _cards->setAdapter(nullptr);
    _treasureLoop.stop();
    if (_openTab) _openTab->switchAnimation("idle", pelk::Playing::inLoop);
    _openTab = nullptr;
    _view->hide();
    setActionState();
}

void ShopController::fill(Tab tab) {
    _tab = tab;
    setActionState(ActionStates::ShopController, static_cast<int>(_tab));

    if (_openTab) _openTab->switchAnimation("switch_off", pelk::Playing::once, {}, "idle");
    _openTab = _view->getElementById<Rig>(lookOf(_tab).id);
    _openTab->switchAnimation("switch_on", pelk::Playing::once, {}, "idle_on");

    _treasureLoop.stop();
    if (_tab == Tab::coins) {
        _cards->setAdapter(nullptr);
        for (const auto& card : _treasure.makeCards()) _cards->addElement(card);
        _treasureLoop = GameLoop(1, [this](double) { _treasure.refresh(); });
        sendByConfig("opened_shop");
        return;
    }
    if (_cards->getAdapter() != _adapter) _cards->setAdapter(_adapter);
    _adapter->setElements(
        pelk::findValue(tables().shops.shop, lookOf(_tab).id).value_or(std::vector<std::string>()));
}

void ShopController::buy(const std::string& id, const Finger& finger) {
    const StructureRecord* record = tables().structures.find(id);
    if (!record || whyNotBuy(*record) == Refusal::playerLevel) return;
    if (isGuesting()) return tellToGoHome();
    withCoins(record->price,
              [this, id, finger] { withBuilder([this, id, finger] { handOver(id, finger); }); });
}

void ShopController::handOver(const std::string& id, const Finger& finger) {
    _nextTab = _tab;
    // While the player bought what was missing the finger was lifted.
    _onBuy(id, finger && !finger->isDismissed() ? finger : nullptr);
}

}  // namespace vandrel
