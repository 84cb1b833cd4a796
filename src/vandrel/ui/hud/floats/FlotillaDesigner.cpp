#include "vandrel/ui/hud/floats/FlotillaDesigner.h"

#include "pelk/base/contains.h"
#include "pelk/base/findValue.h"
#include "quarlo/achievements/AchievementService.h"
#include "quarlo/audio/AudioService.h"
#include "quarlo/localization/Localization.h"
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
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/player/ActionState.h"
#include "vandrel/game/player/SectionInventory.h"
#include "vandrel/game/player/SectionItem.h"
#include "vandrel/game/player/TechTree.h"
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
constexpr double shelfTop = 156;
constexpr double lineUpHeight = 413;
/// The store's tabs cover so much of its left side.
constexpr double tabsWidth = 384;
constexpr double tabPitch = 178;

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

UIDescription heading(const char* name, double top, std::map<std::string, LocalizedString> texts) {
    return {.id = name,
            .position = {center, scaled(top)},
            .depth = 100,
            .method = floatMethod,
            .rig = rig({.file = picture(name), .strings = std::move(texts)})};
}

UIDescription mainButtons() {
    return {.id = "main_buttons",
            .globalId = "parade_main_buttons",
            .position = {center, bottom},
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
    // In the first lesson only taps add them.
    const LocalizedString tip = hasTrigger(PermanentTriggers::CAN_MOVE_SCROLLER)
                                    ? tr("FLOTILLA_DESIGNER_STORE_TIP",
                                         "Drag Floats from your inventory to the list below to add them")
                                    : "";
    const double first = notchDepth();
    lineUp.position = {first, lower};
    lineUp.size = {window.width - first, scaled(lineUpHeight)};
    return {
        mainButtons(),
        wallpaper("floats_shop_bg_tiled.png", 0, lower, {256, 256}),
        wallpaper("your_flotilla_bg_tiled.png", lower, window.height - lower, {1024, 605}),
        blurredArea({left, lower}, {window.width, window.height - lower}),
        heading("float_store_title.json", 72,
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
         .size = {window.width - first - scaled(tabsWidth), scaled(storeCardSize.height)},
         .depth = 20,
         .scroll = ScrollSettings{}},
        heading("float_store_text.json", 728, {{"TO_BUY", tip}}),
        heading("your_flotilla_title.json", 812,
                {{"YOUR_FLOTILLA", tr("FLOTILLA_DESIGNER_YOUR_FLOTILLA", "Your Flotilla")},
                 {"TAP_TO", tr("FLOTILLA_DESIGNER_TAP_TO", "Tap float for more options")}}),
        std::move(lineUp),
    };
}

UIDescription tabLayout(const std::string& id, const LocalizedString& title) {
    const bool isInventory = id == FlotillaDesigner::TABS::Inventory;
    return {.id = id,
            .globalId = id,
            .size = {scaled(398), scaled(tabPitch)},
            .offset = {199, tabPitch / 2},
            .method = floatMethod,
            .rig = rig({.file = picture("float_store_tab_active.json"),
                        .skin = id,
                        .animations = {{"idle", "idle_off"}, {"idle_on", "idle_on"}},
                        .strings = {{"SHOP_CATEGORY", title}, {"BOUGHT_PARADES", ""}},
                        .textSize = {{"SHOP_CATEGORY", isInventory ? 50 : 60}},
                        .attachmentOverride = {
                            {"bought_parades_new_icon", ""},
                            {"bought_parades_bg", isInventory ? picture("inventory_counter.png") : ""}}})};
}

MainButtonController& cityButtons() {
    return getHudController().getMainBottomHud().getMainButtonController();
}

/// The tutorial explains some refusals the first time that they come. Otherwise the player is told here.
void explainOrTell(const char* explanation, std::function<void()> tell) {
    if (!hasCompletedFTUETask(explanation)) events().fire(explanation);
    pelk::performAfterDelay(0, [explanation, tell = std::move(tell)] {
        // Somebody may be speaking of something else.
        const bool isExplained =
            achievementService().getAchievement(explanation) && getTutorialController().isShowing();
        if (!isExplained) tell();
    });
}

/// What the inventory's tab offers: the line-up and the mayor's float are not in it.
std::vector<SectionInventory::Item> findFreeFloats() {
    std::vector<SectionInventory::Item> items = sectionInventory().getItems();
    const auto& lineUp = sectionInventory().getFlotillaOrder();
    std::erase_if(items, [&](const auto& item) {
        return pelk::contains(FlotillaDesigner::specialElements, item->getId()) ||
               pelk::contains(lineUp, item);
    });
    return items;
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

void tellNoKeys() {
    screens().showMessage({.title = tr("NOT_ENOUGH_KEYS", "Not enough keys"),
                           .text = tr("KEYS_NEEDED", "You need keys for this item"),
                           .buttons = {{.title = tr("OK", "OK")}}});
}

void tellLocked() {
    screens().showMessage({.title = tr("LOCKED_FLOAT_TITLE", "Float is locked"),
                           .text = tr("LOCKED_FLOAT_DESC",
                                      "You need to unlock this float by constructing a required building."),
                           .buttons = {{.title = tr("LOCKED_FLOAT_OK", "Alright!")}}});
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
          .buyLastActiveItem = [this] { buyLastActiveItem(); },
          .useOwned = [this](const SectionInventory::Item& item) { useOwned(item); },
          .hurry = [this](const SectionInventory::Item& item) { rush(item); }})),
      _shelf(view().getElementById<Scroll>("shop_scroll")),
      _lineUp(view().getElementById<Scroll>("flotilla_scroll"), [this] { refreshLineUp(); }) {
    view().addElement(std::make_shared<SoundInView>());
    addTabs();
    _lineUp.onEnterShop = [this] { close(true); };
    _lineUp.onSentHome = [this] {
        if (!setTab(TABS::Inventory)) refillStore();
    };
    onTap("start_parade", [this] { start(); });
    onTap("cancel", [this] { close(); });
    _shelf->onStartDraggingOut = [this](const auto&, const Scroll::Child& card) {
        if (card) _store->dragOut(*card);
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
    const char* const firstTab = sectionInventory().hasItems() ? TABS::Inventory : TABS::People;
    tidyLineUp();
    _shelf->setScrollable(hasTrigger(PermanentTriggers::CAN_MOVE_SCROLLER));
    _shelf->setAdapter(_store);
    setTab(!_tab.empty() ? std::exchange(_tab, "") : firstTab);
    refreshLineUp();
    gameLoops().addUIObject(*this);
    events().addEventHandler(*this,
                             {FloatBuilt::name, UnlockedFloat::name, LeavingCity::name, GiftedFloat::name});
}

void FlotillaDesigner::hide() {
    hideMovingIcon();
    events().removeEventHandler(*this);
    gameLoops().removeUIObject(*this);
    setActionState();
    Screen::hide();
    gameController().resumeRenderingAndObjects();
    // Who came back from choosing a start may have had one placed already.
    if (!parade().isRunning()) parade().abandon();
}

bool FlotillaDesigner::setTab(const std::string& tab) {
    hideMovingIcon();
    _store->choose("");
    if (tab == _tab || !_canSwitchTab) return false;
    if (!_mission) setActionState(ActionStates::FlotillaDesigner, tab);
    if (!_tab.empty()) {
        view().getElementById<Rig>(_tab)->switchAnimation("switch_off", Playing::once, {}, "idle");
    }
    _tab = tab;
    view().getElementById<Rig>(tab)->switchAnimation("switch_on", Playing::once, {}, "idle_on");
    refreshStore();
    audioService().playSound("popup_open");
    return true;
}

void FlotillaDesigner::refreshStore() {
    if (isCurrentTabInventory()) {
        _store->setElements(findFreeFloats());
    } else {
        _store->setElements(
            pelk::findValue(tables().shops.flotillaShop, _tab).value_or(std::vector<std::string>()));
    }
    update(0);
}

void FlotillaDesigner::refreshLineUp() {
    _lineUp.refresh();
    refreshButtonState();
}

/// The player goes on where he has scrolled to.
void FlotillaDesigner::refillStore() {
    const double place = _shelf->getScrollPosition();
    refreshStore();
    _shelf->scrollToPosition(place);
}

void FlotillaDesigner::refresh() {
    refillStore();
    refreshLineUp();
}

void FlotillaDesigner::update(double) {
    _store->updateTimers();
    updateInventoryTab();
    // Who looks at the inventory sees what is new there.
    updateNewItemIcon(!isCurrentTabInventory() && cityButtons().showsNewIcon());
}

void FlotillaDesigner::updateInventoryTab() {
    view()
        .getElementById<Rig>(TABS::Inventory)
        ->setString("BOUGHT_PARADES", sectionInventory().getFloatsUnderConstructionCount());
}

void FlotillaDesigner::updateNewItemIcon(bool showNew) {
    view()
        .getElementById<Rig>(TABS::Inventory)
        ->setAttachment("bought_parades_new_icon", "bought_parades_new_icon",
                        showNew ? picture("inventory_new_badge.png") : std::string());
    cityButtons().refreshNewIcon(showNew);
}

void FlotillaDesigner::handleEvent(const Event& event) {
    if (event == LeavingCity::name) return hide();
    if (const auto* gift = event.as<GiftedFloat>()) {
        _lineUp.reveal(gift->item);
        return refreshButtonState();
    }
    // A float is ready, or can be bought now. The shelf stays where the player has scrolled it.
    _store->refreshElements();
    update(0);
}

// The store

void FlotillaDesigner::useOwned(const SectionInventory::Item& item) {
    if (!addItemToFlotilla(item)) return;
    events().fire(AddedToFlotilla{item});
    refresh();
}

void FlotillaDesigner::rush(const SectionInventory::Item& item) {
    const int price = rushPrice(*item);
    if (!wallet().hasPremium(price)) return void(Screen::open<NotEnoughPremiumPopup>(leavingForShop()));
    wallet().payPremium(price);
    item->completeConstruction();
    events().fire(HurriedFloat{item});
}

void FlotillaDesigner::choose(const std::string& floatId) {
    const auto refusal = whyNotBuyFloat(floatId);
    _store->choose(refusal && refusal != FloatRefusal::keys ? "" : floatId);
}

void FlotillaDesigner::buyLastActiveItem() {
    const std::string id = _store->getChosen();
    if (id.empty()) return;
    if (const auto refusal = whyNotBuyFloat(id)) {
        _store->choose("");
        if (*refusal == FloatRefusal::building) tellLocked();
        if (*refusal == FloatRefusal::keys) explainOrTell(EVENTS::NotEnoughKeys, tellNoKeys);
        return;
    }
    const double price = getFullPrice(tables().floats, id);
    // Who had to buy coins first has seen something else meanwhile.
    const bool celebrates = wallet().hasCoins(price);
    if (!celebrates) _store->choose("");
    const auto buy = [this, id, celebrates, waiting = weak_from_this()] {
        if (whyNotBuyFloat(id)) return;  // the keys have gone elsewhere meanwhile
        buyFloat(id);
        const auto screen = waiting.lock();
        if (!screen || !isShowing()) return;
        _store->updateKeyStates();
        if (celebrates) animatePurchase(id, _store->animateItemBuyingAction());
        refreshLineUp();
        update(0);
    };
    withCoins(price, buy, leavingForShop());
}

/// A second after the purchase its picture leaves the card for the line-up below.
void FlotillaDesigner::animatePurchase(const std::string& floatId, pelk::Vec2 card) {
    constexpr double wait = 1, flight = 1, size = 0.5175;
    hideMovingIcon();
    _purchase = pelk::performAfterDelay(wait, [this, floatId, card] {
        // The way aside and the way down have a pace of their own.
        _movingIcon = UIFactory().createUI({.depth = 2000});
        const auto icon = UIFactory().createUI(
            IconLoader::getFlotillaIcon(floatId, {.method = floatMethod, .scale = size}));
        _movingIcon->addElement(icon);
        view().addElement(_movingIcon);
        _movingIcon->setWorldPosition(
            card + pelk::Vec2{scaled(storeCardSize.width / 2), scaled(storeSkeletonHeight / 4)});
        const double left = card.x - view().getWorldPosition().x;
        _movingIcon->moveLoc({scaled(0.45 * storeCardSize.width) - left, 0}, flight, pelk::ease::linear);
        icon->moveLoc({0, -scaled(0.65 * storeSkeletonHeight)}, flight, pelk::ease::in);
        icon->seekScl({0.2, 0.2}, flight, pelk::ease::sharpOut);
        icon->seekColor({0, 0, 0, 0}, flight, pelk::ease::sharpOut);
        _purchase = pelk::performAfterDelay(flight, [this] { hideMovingIcon(); });
    });
}

void FlotillaDesigner::hideMovingIcon() {
    _purchase.stop();
    if (const auto icon = std::exchange(_movingIcon, nullptr)) view().removeElement(icon);
}

// The start

const std::vector<SectionInventory::Item>& FlotillaDesigner::getSections() const {
    return sectionInventory().getFlotillaOrder();
}

void FlotillaDesigner::setSections(std::vector<SectionInventory::Item> sections) {
    sectionInventory().getFlotillaOrder() = std::move(sections);
    refresh();
}

void FlotillaDesigner::enableStartButton() {
    _isStartDisabled = false;
    paintStartButton(nullptr);
}

void FlotillaDesigner::disableStartButton() {
    _isStartDisabled = true;
    paintStartButton(uiGrayscaleShader().getShader());
}

void FlotillaDesigner::paintStartButton(const std::shared_ptr<pelk::Shader>& look) {
    for (const char* slot : {"start_parade", "energy_icon", "BTN_GREEN_550"}) {
        if (SkeletonObject* skeleton = panel().getSkeleton()) skeleton->setShader(slot, look);
    }
}

void FlotillaDesigner::refreshButtonState() {
    _mission && !checkMeetsFloatsRequirements(*_mission) ? disableStartButton() : enableStartButton();
}

void FlotillaDesigner::start() {
    if (_isStartDisabled)
        return _mission && !checkMeetsFloatsRequirements(*_mission) ? tellDemands(*_mission) : tellRunning();
    tidyLineUp();
    const auto refusal = parade().whyNotPlace();
    if (!refusal) return _leave(Exit::start);
    if (*refusal == Parade::Refusal::noStamina) return tellNoStamina();
    if (*refusal == Parade::Refusal::running) return tellRunning();
    tellNoFloats();
}

void FlotillaDesigner::tellNoStamina() {
    explainOrTell(EVENTS::NoStamina, [this, waiting = weak_from_this()] {
        sendByConfig("out_of_energy", playerLevel());
        screens().showMessage(
            {.title = tr("FLOTILLADESIGNER_NOSTAMINA_POPUP_TITLE", "No stamina"),
             .text = tr(
                 "FLOTILLADESIGNER_NOSTAMINA_POPUP_CONTENT",
                 "No stamina left. Please wait for your stamina to refresh to continue launching parades."),
             .buttons = {{.title = tr("FLOTILLADESIGNER_NOSTAMINA_POPUP_OK", "OK :("),
                          .skin = Message::Style::red,
                          .onPress = [this, waiting] {
                              const auto screen = waiting.lock();
                              if (!screen || !isShowing()) return;
                              close(true);
                              getHudController().neighbours.openTreasure();
                          }}}});
    });
}

std::function<void()> FlotillaDesigner::leavingForShop() {
    return [this, waiting = weak_from_this()] {
        if (const auto screen = waiting.lock(); screen && isShowing()) close(true);
    };
}

}  // namespace vandrel
