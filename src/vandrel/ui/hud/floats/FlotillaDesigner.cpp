#include "vandrel/ui/hud/floats/FlotillaDesigner.h"

#include "pelk/Platform.h"
#include "quarlo/audio/AudioService.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/localization/amounts.h"
#include "quarlo/shaders/UIGrayscaleShader.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/config/floats.h"
#include "vandrel/game/GameController.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/base/Message.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/reports.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/manipulators/purchases.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/player/ActionState.h"
#include "vandrel/game/player/SectionInventory.h"
#include "vandrel/game/player/SectionItem.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/floatTrade.h"
#include "vandrel/game/player/paying.h"
#include "vandrel/ui/base/IconLoader.h"
#include "vandrel/ui/base/SoundInView.h"
#include "vandrel/ui/base/WindowController.h"
#include "vandrel/ui/base/notch.h"
#include "vandrel/ui/base/pressable.h"
#include "vandrel/ui/hud/HudController.h"
#include "vandrel/ui/hud/floats/floatCards.h"
#include "vandrel/ui/hud/floats/floatDemands.h"
#include "vandrel/ui/popups/NotEnoughPremiumPopup.h"

#include <algorithm>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

// Heights in units, counted from the screen's upper edge; the whole screen has 1536.
constexpr double storeHeight = 931;
constexpr double shelfTop = 149;
constexpr double lineUpHeight = 413;
/// The store's tabs cover so much of its left side.
constexpr double tabsWidth = 384;
constexpr double tabPitch = 178;
/// The player's keys have the first card among the floats that wait.
constexpr double keysWidth = 630;

constexpr double flight = 0.7;

double scaled(double length) { return unpacker().unpack(floatMethod, length); }

std::string picture(const char* name) { return floatPictures + std::string(name); }

/// Covers a part of the screen from edge to edge. `tile`: the picture's own size.
UIDescription wallpaper(const char* name, double top, double height, pelk::Size tile) {
    const double width = renderService().getWindowSize().width;
    const auto repeat = [](double length, double one) { return static_cast<float>(length / scaled(one)); };
    return {.position = {left, top},
            .size = {width, height},
            .image = ImageSettings{.texture = picture(name),
                                   .uv = {0, repeat(height, tile.height), repeat(width, tile.width), 0},
                                   .wrap = true}};
}

const char* const storeTip = "float_store_text.json";
const char* const emptyShelf = "float_store_empty.json";
const char* const purse = "purse.json";

UIDescription heading(const char* name, UIPosition position, std::map<std::string, LocalizedString> texts) {
    return {.id = name,
            .position = position,
            .depth = 100,
            .method = floatMethod,
            .rig = rig({.file = picture(name), .strings = std::move(texts)})};
}

/// Above the cards, in the room beside the title.
UIDescription storeTipBetween(double from, double to) {
    constexpr double margin = 30, drawnWidth = 1000;
    const double room = to - from - 2 * scaled(margin);
    return {.id = storeTip,
            .position = {(from + to) / 2, scaled(72)},
            .depth = 100,
            .method = floatMethod,
            .rig = rig({.file = picture(storeTip),
                        .strings = {{"TO_BUY", ""}},
                        .textboxscale = {{"TO_BUY", {room / scaled(drawnWidth), 1}}}})};
}

UIDescription emptyShelfSign(double from) {
    constexpr double drawnWidth = 1320;
    const double to = renderService().getWindowSize().width;
    return {
        .id = emptyShelf,
        .position = {(from + to) / 2, scaled(shelfTop + 382)},
        .depth = 100,
        .method = floatMethod,
        .rig = rig({.file = picture(emptyShelf), .scale = std::min((to - from) / scaled(drawnWidth), 1.0)})};
}

UIDescription mainButtons() {
    return {.id = "main_buttons",
            .globalId = "parade_main_buttons",
            .position = {right, bottom},
            .depth = 500,
            .method = floatMethod,
            .rig = rig({.file = picture("flotilla_main_buttons.json"),
                        .strings = {{"BTN_GREEN_550", tr("FLOTILLA_DESIGNER_START", "Start Parade")},
                                    {"BTN_RED_400", tr("FLOTILLA_DESIGNER_CANCEL", "Cancel")}},
                        .highlighting = {pressable("start_parade", {"energy_icon"}), pressable("cancel")}})};
}

std::vector<UIDescription> layout() {
    const pelk::Size window = renderService().getWindowSize();
    const double lower = scaled(storeHeight);
    UIDescription lineUp = FlotillaLineUp::layout();
    const double first = notchDepth();
    lineUp.position = {first, lower};
    lineUp.size = {window.width - first, scaled(lineUpHeight)};
    // Clear of the purse.
    const double titleMiddle = std::min(window.width / 2, window.width - scaled(1180));
    return {
        mainButtons(),
        wallpaper("floats_shop_bg_tiled.png", 0, lower, {256, 256}),
        wallpaper("your_flotilla_bg_tiled.png", lower, window.height - lower, {1024, 605}),
        blurredArea({left, lower}, {window.width, window.height - lower}),
        heading("float_store_title.json", {titleMiddle, scaled(72)},
                {{"FLOATS_STORE", tr("FLOTILLA_DESIGNER_STORE_TITLE", "Floats Store")}}),
        {.id = "float_store_tabs",
         .position = {first + scaled(-48), scaled(shelfTop)},
         .size = {scaled(432), scaled(749)},
         .depth = 50,
         .image = ImageSettings{.texture = picture("floats_shop_tabs_bg.png")},
         .children = {{.id = "float_store_tabs_list",
                       .position = {scaled(5), scaled(18)},
                       .size = {scaled(398), scaled(4 * tabPitch)},
                       .depth = 10,
                       .list = ListSettings{.orientation = Orientation::vertical}}}},
        {.id = "shop_scroll",
         .position = {first + scaled(tabsWidth), scaled(shelfTop)},
         .size = {window.width - first - scaled(tabsWidth), scaled(764)},
         .depth = 20,
         .scroll = ScrollSettings{}},
        storeTipBetween(first, titleMiddle - scaled(350)),
        emptyShelfSign(first + scaled(tabsWidth + keysWidth)),
        {.id = purse,
         .position = {right, top},
         .depth = 100,
         .method = floatMethod,
         .rig = rig({.file = picture(purse), .strings = {{"COINS", ""}, {"GEMS", ""}}})},
        heading("your_flotilla_title.json", {scaled(58), scaled(1440)},
                {{"YOUR_FLOTILLA", tr("FLOTILLA_DESIGNER_YOUR_FLOTILLA", "Your Flotilla")},
                 {"TAP_TO", tr("FLOTILLA_DESIGNER_TAP_TO", "Tap float for more options")}}),
        std::move(lineUp),
    };
}

UIDescription tabLayout(const std::string& id, const LocalizedString& title) {
    return {.id = id,
            .globalId = id,
            .size = {scaled(398), scaled(tabPitch)},
            .offset = {199, tabPitch / 2},
            .method = floatMethod,
            .rig = rig({.file = picture("float_store_tab_active.json"),
                        .skin = id,
                        .animations = {{"idle", "idle_off"}, {"idle_on", "idle_on"}},
                        .strings = {{"SHOP_CATEGORY", title}, {"BOUGHT_PARADES", ""}},
                        .attachmentOverride = {{"bought_parades_new_icon", ""}, {"bought_parades_bg", ""}}})};
}

MainButtonController& cityButtons() { return hudController().getMainBottomHud().getMainButtonController(); }

/// The tutorial explains some refusals the first time that they come. Otherwise the player is told here.
void explainOrTell(const char* explanation, Message message) {
    if (!hasCompletedFTUETask(explanation)) events().fire(explanation);
    pelk::after(0, [message = std::move(message)] {
        if (!tutorialStack().isShowing()) screens().showMessage(message);
    });
}

/// What the inventory's tab offers: the line-up and the mayor's float are not in it.
std::vector<SectionInventory::Item> findFreeFloats() {
    std::vector<SectionInventory::Item> items = sectionInventory().getItems();
    const auto& lineUp = sectionInventory().getFlotillaOrder();
    std::erase_if(items, [&](const auto& item) {
        return item->getId() == SectionItem::mayor || std::ranges::find(lineUp, item) != lineUp.end();
    });
    return items;
}

void tellIfEmpty(Rig& sign, bool isEmpty) {
    for (const char* picture : {"paper", "joke"})
        sign.setAttachment(picture, picture, isEmpty ? std::nullopt : std::optional<SlotPicture>(""));
    sign.setString("WHY", isEmpty ? tr("FLOTILLA_DESIGNER_EMPTY", "Nobody is at home") : "");
    sign.setString("WHAT",
                   isEmpty ? tr("FLOTILLA_DESIGNER_EMPTY_TIP",
                                "The snail has asked everybody twice. The other shelves have more floats!")
                           : "");
}

void tellRunning() {
    screens().showMessage({.title = tr("PARADE_RUNNING_POPUP_TITLE", "Parade is running"),
                           .text = tr("PARADE_RUNNING_POPUP_DEST", "You can only run one parade at a time"),
                           .buttons = {{.title = tr("PARADE_RUNNING_POPUP_OK", "Alright!")}}});
}

void tellNoFloats() {
    screens().showMessage({.title = tr("FLOTILLADESIGNER_NOSTAMINA_NOFLOATS_TITLE", "No floats"),
                           .text = tr("FLOTILLADESIGNER_NOSTAMINA_NOFLOATS_CONTENT",
                                      "Add at least one float to your parade to be able to launch it."),
                           .buttons = {{.title = tr("FLOTILLADESIGNER_NOFLOATS_POPUP_OK", "Alright"),
                                        .skin = Message::Style::red}}});
}

}  // namespace

FlotillaDesigner::FlotillaDesigner(std::optional<BookMission> mission, std::string tab, Leave leave)
    : Screen({.name = "Flotilla Designer",
              .stack = Stack::windows,
              .openSound = "",
              .closeSound = "",
              .children = layout()}),
      _mission(std::move(mission)),
      _tab(std::move(tab)),
      _leave(std::move(leave)),
      _store(std::make_shared<FlotillaShopScrollAdapter>(FlotillaShopScrollAdapter::Actions{
          .choose = [this](const std::string& id) { choose(id); },
          .buyChosen = [this] { buyChosen(); },
          .useOwned = [this](const SectionInventory::Item& item) { useOwned(item); },
          .hurry = [this](const SectionInventory::Item& item) { rush(item); }})),
      _shelf(view().getElementById<Scroll>("shop_scroll")),
      _lineUp(view().getElementById<Scroll>("flotilla_scroll"), [this] { refresh(); }) {
    view().addElement(std::make_shared<SoundInView>());
    addTabs();
    _lineUp.onSentHome = [this] { setTab(TABS::Inventory); };
    onTap("start_parade", [this] { start(); });
    onTap("cancel", [this] { _leave(Exit::cancel); });
    _shelf->onStartDraggingOut = [this](const auto&, const Scroll::Child& card) {
        if (card) _store->act(*card);
    };
}

void FlotillaDesigner::addTabs() {
    const auto list = view().getElementById("float_store_tabs_list");
    const std::pair<const char*, LocalizedString> tabs[] = {
        {TABS::People, tr("FLOTILLA_DESIGNER_TAB_PEOPLE", "People")},
        {TABS::Rides, tr("FLOTILLA_DESIGNER_TAB_RIDES", "Rides")},
        {TABS::Floats, tr("FLOTILLA_DESIGNER_TAB_FLOATS", "Floats")},
        {TABS::Inventory, tr("FLOTILLA_DESIGNER_TAB_INVENTORY", "Inventory")},
    };
    for (const auto& [id, title] : tabs) {
        const auto tab = UIFactory().createUI<Rig>(tabLayout(id, title));
        tab->onTap("touch_area", [this, id = std::string(id)] { setTab(id); });
        list->addElement(tab);
    }
}

void FlotillaDesigner::show(std::shared_ptr<pelk::Layer> layer) {
    gameController().stopRenderingAndObjects();
    Screen::show(std::move(layer));
    tidyLineUp();
    _shelf->setScrollable(hasTrigger(PermanentTriggers::CAN_MOVE_SCROLLER));
    _shelf->setAdapter(_store);
    const std::string firstTab = findFreeFloats().empty() ? TABS::People : TABS::Inventory;
    setTab(!_tab.empty() ? std::exchange(_tab, "") : firstTab);
    _lineUp.refresh();
    refreshStartButton();
    gameLoops().addUIObject(*this);
    events().addEventHandler(*this, {FloatBuilt::name, GameEvents::LEAVING_CITY, GiftedFloat::name});
}

void FlotillaDesigner::hide() {
    events().removeEventHandler(*this);
    gameLoops().removeUIObject(*this);
    setActionState();
    Screen::hide();
    gameController().resumeRenderingAndObjects();
}

void FlotillaDesigner::setTab(const std::string& tab) {
    _store->choose("");
    if (tab == _tab) return;
    if (!_mission) setActionState(ActionStates::FlotillaDesigner, tab);
    if (!_tab.empty()) {
        view().getElementById<Rig>(_tab)->switchAnimation("switch_off", Playing::once, {}, "idle");
    }
    _tab = tab;
    view().getElementById<Rig>(tab)->switchAnimation("switch_on", Playing::once, {}, "idle_on");
    refreshStore();
    audioService().playSound("popup_open");
}

void FlotillaDesigner::refreshStore() {
    const bool isInventory = _tab == TABS::Inventory;
    const std::vector<SectionInventory::Item> waiting =
        isInventory ? findFreeFloats() : std::vector<SectionInventory::Item>();
    refreshTip(!waiting.empty());
    // Before the first parade the helper stands there.
    const bool hasParaded = hasTrigger(PermanentTriggers::CAN_MOVE_FLOTILLAS_TO_INV);
    tellIfEmpty(*view().getElementById<Rig>(emptyShelf), isInventory && waiting.empty() && hasParaded);
    if (isInventory) {
        _store->showInventory(waiting);
    } else {
        const auto shelf = tables().shops.flotillaShop.find(_tab);
        _store->showShelf(shelf == tables().shops.flotillaShop.end() ? std::vector<std::string>()
                                                                     : shelf->second);
    }
    update(0);
}

void FlotillaDesigner::refreshTip(bool isFloatWaiting) {
    const FloatRecord* chosen = tables().floats.find(_store->getChosen());
    LocalizedString tip;
    if (isFloatWaiting) {
        tip = hasFreeSlot() ? tr("FLOTILLA_DESIGNER_STORE_TIP",
                                 "Drag Floats from your inventory to the list below to add them")
                            : tr("FLOTILLA_DESIGNER_FULL_TIP",
                                 "Your flotilla is full. Drag a float up here to make room for another");
    } else if (chosen && !chosen->keys.empty()) {
        tip = tr("FLOTILLA_DESIGNER_KEYS_TIP", "Costs keys, too. Parades find more of them");
    }
    view().getElementById<Rig>(storeTip)->setString("TO_BUY", tip);
}

void FlotillaDesigner::refresh() {
    refreshStore();
    _lineUp.refresh();
    refreshStartButton();
}

void FlotillaDesigner::update(double) {
    const auto spendable = view().getElementById<Rig>(purse);
    spendable->setString("COINS", roundToMillion(wallet().getCoins(), {.thousands = 100}));
    spendable->setString("GEMS", roundToMillion(wallet().getPremium()));
    _store->updateTimers();
    const int building = sectionInventory().getFloatsUnderConstructionCount();
    const auto tab = view().getElementById<Rig>(TABS::Inventory);
    tab->setString("BOUGHT_PARADES", building > 0 ? LocalizedString(building) : "");
    tab->setAttachment("bought_parades_bg", "bought_parades_bg",
                       building > 0 ? picture("inventory_counter.png") : std::string());
    // Who looks at the inventory sees what is new there.
    if (_tab == TABS::Inventory) cityButtons().refreshNewIcon(false);
    tab->setAttachment("bought_parades_new_icon", "bought_parades_new_icon",
                       cityButtons().showsNewIcon() ? picture("inventory_new_badge.png") : std::string());
}

void FlotillaDesigner::handleEvent(const Event& event) {
    if (event == GameEvents::LEAVING_CITY) return hide();
    if (const auto* gift = event.as<GiftedFloat>()) {
        _lineUp.reveal(gift->item);
        return refreshStartButton();
    }
    refreshStore();
}

// The store

void FlotillaDesigner::useOwned(const SectionInventory::Item& item) {
    if (!joinLineUp(item)) return;
    events().fire(AddedToFlotilla{item});
    refresh();
}

void FlotillaDesigner::rush(const SectionInventory::Item& item) {
    const int price = rushPrice(*item);
    if (!wallet().hasPremium(price)) return void(Screen::open<NotEnoughPremiumPopup>());
    wallet().payPremium(price);
    item->completeConstruction();
    events().fire(HurriedFloat{item});
}

void FlotillaDesigner::choose(const std::string& floatId) {
    const auto refusal = whyNotBuyFloat(floatId);
    const bool isLocked = refusal && refusal != FloatRefusal::keys;
    _store->choose(isLocked || floatId == _store->getChosen() ? "" : floatId);
    refreshTip();
}

void FlotillaDesigner::buyChosen() {
    const std::string id = _store->getChosen();
    if (id.empty()) return;
    if (whyNotBuyFloat(id) == FloatRefusal::keys) {
        return explainOrTell(EVENTS::NotEnoughKeys, {.title = tr("NOT_ENOUGH_KEYS", "Not enough keys"),
                                                     .text = tr("KEYS_NEEDED", "You need keys for this item"),
                                                     .buttons = {{.title = tr("OK", "OK")}}});
    }
    withCoins(floatShopPrice(tables().floats, id), [this, id, waiting = weak_from_this()] {
        if (whyNotBuyFloat(id)) return;  // the keys have gone elsewhere meanwhile
        const auto bought = buyFloat(id);
        const auto screen = waiting.lock();
        if (!screen || !isShowing()) return;
        const pelk::Vec2 shelfPlace = _store->celebratePurchase();
        _store->updateKeyStates();
        _lineUp.refresh();
        refreshStartButton();
        update(0);
        flyFromShelf(bought, shelfPlace);
    });
}

/// Its picture goes where the float is from now on: to the line-up, or to the inventory while it is built.
void FlotillaDesigner::flyFromShelf(const SectionInventory::Item& item, pelk::Vec2 card) {
    const auto icon = UIFactory().createUI(
        IconLoader::getFlotillaIcon(item->getId(), {.method = floatMethod, .scale = 0.7, .depth = 2000}));
    view().addElement(icon);
    const pelk::Vec2 from = card + pelk::Vec2{scaled(300), scaled(440)};
    const pelk::Vec2 to = isInLineUp(item) ? _lineUp.getEnd() + pelk::Vec2{scaled(180), scaled(120)}
                                           : view().getElementById(TABS::Inventory)->getWorldPosition() +
                                                 pelk::Vec2{scaled(199), scaled(tabPitch / 2)};
    icon->setWorldPosition(from);
    icon->moveLoc(to - from, flight, pelk::ease::cubicInOut);
    icon->seekColor({0, 0, 0, 0}, flight, pelk::ease::cubicIn);
    pelk::after(flight, [icon] {
        if (const auto screen = icon->getParent()) screen->removeElement(icon);
    });
}

// The start

void FlotillaDesigner::refreshStartButton() {
    const bool isBarred = _mission && !meetsDemands(*_mission);
    if (pelk::Prop* button = panel().getPropBySlot("start_parade")) {
        button->setShader(isBarred ? UIGrayscaleShader().getShader() : nullptr);
    }
}

void FlotillaDesigner::start() {
    tidyLineUp();
    if (_mission && !meetsDemands(*_mission)) return tellDemands(*_mission);
    const auto refusal = parade().whyNotPlace();
    if (!refusal) return _leave(Exit::start);
    if (*refusal == Parade::Refusal::noStamina) return tellNoStamina();
    if (*refusal == Parade::Refusal::running) return tellRunning();
    tellNoFloats();
}

void FlotillaDesigner::tellNoStamina() {
    reportAction("out_of_energy", playerLevel());
    explainOrTell(
        EVENTS::NoStamina,
        {.title = tr("FLOTILLADESIGNER_NOSTAMINA_POPUP_TITLE", "No stamina"),
         .text =
             tr("FLOTILLADESIGNER_NOSTAMINA_POPUP_CONTENT",
                "No stamina left. Please wait for your stamina to refresh to continue launching parades."),
         .buttons = {{.title = tr("FLOTILLADESIGNER_NOSTAMINA_POPUP_OK", "OK :("),
                      .skin = Message::Style::red,
                      .onPress = [this, waiting = weak_from_this()] {
                          if (const auto screen = waiting.lock(); screen && isShowing()) _leave(Exit::shop);
                      }}}});
}

}  // namespace vandrel
