#include "vandrel/ui/hud/floats/FlotillaLineUp.h"

#include "pelk/base/contains.h"
#include "quarlo/audio/AudioService.h"
#include "quarlo/base/Random.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/shaders/UIGrayscaleShader.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/Message.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/SectionInventory.h"
#include "vandrel/game/player/SectionItem.h"
#include "vandrel/game/player/TechTree.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/floatTrade.h"
#include "vandrel/game/player/paying.h"
#include "vandrel/ui/base/onDeliberateTap.h"
#include "vandrel/ui/base/pressable.h"
#include "vandrel/ui/hud/floats/RequiredBuildingPopup.h"
#include "vandrel/ui/hud/floats/floatCards.h"
#include "vandrel/ui/popups/NotEnoughPremiumPopup.h"

#include <algorithm>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

constexpr pelk::Size placeSize{360, 413};
constexpr double revealSeconds = 0.75;

UIDescription place(const char* id, const char* idle, std::map<std::string, LocalizedString> texts) {
    // One skeleton shows all kinds of places: what the others say stays empty.
    for (const char* tag : {"ADD_MORE", "UNLOCK_NOW", "UNLOCK_MORE", "UNLOCK_MORE_SLOTS", "UNLOCK_PRICE",
                            "FLOAT_NAME", "FLOAT_STATS", "FLOAT_STATS2", "FLOAT_USE_NUMBER", "FLOAT_USES",
                            "BTN_REMOVE", "BTN_GREEN_370", "BTN_GREEN_PRICE_370", "MAX_LEVEL_REACHED"}) {
        texts.emplace(tag, "");
    }
    return {.id = id,
            .size = unpacker().unpack(floatMethod, placeSize),
            .reorderLock = true,
            .offset = {0, placeSize.height},
            .method = floatMethod,
            .rig = rig({.file = floatPictures + std::string("your_flotilla_item.json"),
                        .animations = {{"idle", idle}},
                        .strings = std::move(texts),
                        .highlighting = {{.tappable = {"float_item_clickable"}, .sound = {"click"}}}})};
}

UIDescription floatCard(const std::string& floatId) {
    UIDescription card = place("", "flotilla_item",
                               {{"BTN_REMOVE", tr("FLOTILLA_DESIGNER_REMOVE", "To Inventory")},
                                {"BTN_GREEN_370", tr("FLOTILLA_DESIGNER_UPGRADE", "Upgrade")},
                                {"MAX_LEVEL_REACHED", tr("MAX_LEVEL", "Max level reached")}});
    card.id = floatId + "_flotilla";
    card.reorderLock = false;
    card.rig->highlighting.push_back(pressable("upgrade"));
    card.rig->highlighting.push_back(pressable("remove"));
    return card;
}

/// The animation `part` of a float's options. Floats that can't be upgraded have a shorter one.
std::string optionsOf(const SectionItem& item, const char* part) {
    return (nextStepOf(item.getId()) ? "popup_" : "no_upgrade_") + std::string(part);
}

void tell(LocalizedString title, LocalizedString text) {
    screens().showMessage(
        {.title = std::move(title), .text = std::move(text), .buttons = {{.title = tr("GOT_IT", "Got it")}}});
}

}  // namespace

UIDescription FlotillaLineUp::layout() {
    return {.id = "flotilla_scroll",
            .depth = 1000,
            .scroll = ScrollSettings{.clipping = false, .reorderable = true, .reorderEnableTime = 0.3}};
}

FlotillaLineUp::FlotillaLineUp(std::shared_ptr<Scroll> row, std::function<void()> onChange)
    : _row(std::move(row)), _onChange(std::move(onChange)) {
    _row->onReorderDone = [this](const auto&) { takeOrder(); };
    _row->onStartDraggingOut = [this](const auto&, const Scroll::Child& child) {
        const auto card = std::ranges::find(_cards, child, &Card::element);
        if (card != _cards.end() && card->item->getId() != SectionItem::mayor &&
            hasTrigger(PermanentTriggers::CAN_MOVE_FLOTILLAS_TO_INV)) {
            sendHome(card->item);
        }
    };
}

void FlotillaLineUp::refresh() {
    const double place = _row->getScrollPosition();
    _open = nullptr;
    _cards.clear();
    _places.clear();
    _row->removeAll();
    for (const auto& item : sectionInventory().getFlotillaOrder()) {
        if (item && !pelk::contains(_gifts, item)) _cards.push_back({item, makeCard(item)});
    }
    addPlaces();
    // What was touched stays in view.
    _row->scrollToPosition(place);
}

std::shared_ptr<Rig> FlotillaLineUp::makeCard(const SectionInventory::Item& item) {
    const auto card = UIFactory().createUI<Rig>(floatCard(item->getId()));
    _row->addElement(card);
    if (const FloatRecord* record = tables().floats.find(item->getId())) {
        showFloat(*card, *record, item->getUsages(),
                  {.name = "FLOAT_NAME",
                   .uses = "FLOAT_USES",
                   .funFormat = "FLOTILLA_DESINGER_SHOP_FUN_AMOUNT",
                   .reachFormat = "FLOTILLA_DESINGER_SHOP_FUN_RADIUS",
                   .icon = "general/empty",
                   .scale = 0.5});
    }
    const FloatRecord* next = nextStepOf(item->getId());
    card->setString("BTN_GREEN_PRICE_370", next ? LocalizedString(next->price) : "");
    if (item->getId() == SectionItem::mayor) return card;
    card->onTap("float_item_clickable", [this, item] { toggleOptions(item); });
    onDeliberateTap(*card, "upgrade", [this, item] { upgrade(item); });
    onDeliberateTap(*card, "remove", [this, item] { sendHome(item); });
    return card;
}

void FlotillaLineUp::addPlaces() {
    for (const auto& place : std::exchange(_places, {})) _row->removeElement(place);
    // Gifts that are still to come have theirs already.
    const int free =
        sectionInventory().getUnlockedFloatCount() - static_cast<int>(_cards.size() + _gifts.size());
    for (int i = 0; i < free; ++i) {
        UIDescription empty =
            place("empty", "add_more", {{"ADD_MORE", tr("FLOTILLA_DESIGNER_ADD_MORE", "Add more")}});
        empty.rig->highlighting.clear();  // a tap there does nothing
        _places.push_back(UIFactory().createUI(std::move(empty)));
        _row->addElement(_places.back());
    }
    addPlaceForSale();
}

void FlotillaLineUp::addPlaceForSale() {
    const SectionInventory& inventory = sectionInventory();
    const SectionInventory::NextSlot next = inventory.hasMoreUnlocks();
    if (!next.available) return;
    const auto card = UIFactory().createUI<Rig>(place(
        "addmore", "add_more_unlock",
        {{"ADD_MORE", tr("FLOTILLA_DESIGNER_ADD_MORE", "Add more")},
         {"UNLOCK_NOW", tr("FLOTILLA_DESIGNER_UNLOCK_NOW", "Unlock Now")},
         {"UNLOCK_MORE_SLOTS",
          format(tr("FLOTILLA_DESIGNER_UNLOCK_MORE", "Unlocks at Level ${level}"), {{"level", next.level}})},
         {"UNLOCK_PRICE", inventory.getPriceForNextFloatUnlock()}}));
    onDeliberateTap(*card, "float_item_clickable", [this] { buyPlace(); });
    _row->addElement(card);
    _places.push_back(card);
}

void FlotillaLineUp::buyPlace() {
    const int price = sectionInventory().getPriceForNextFloatUnlock();
    if (price <= 0) return;
    if (!wallet().hasPremium(price)) return void(Screen::open<NotEnoughPremiumPopup>(enteringShop()));
    wallet().payPremium(price);
    sectionInventory().unlockFloat();
    _onChange();
}

std::vector<SectionInventory::Item> FlotillaLineUp::getItems() const {
    std::vector<SectionInventory::Item> items;
    for (const auto& element : _row->getElements()) {
        const auto card = std::ranges::find(_cards, element, &Card::element);
        if (card != _cards.end()) items.push_back(card->item);
    }
    return items;
}

void FlotillaLineUp::closeOptions() {
    const auto open = std::exchange(_open, nullptr);
    const auto card = std::ranges::find(_cards, open, &Card::element);
    if (card == _cards.end()) return;
    open->setDepth(0);
    open->switchAnimation(optionsOf(*card->item, "close"), Playing::once, {}, "idle");
}

void FlotillaLineUp::toggleOptions(const SectionInventory::Item& item) {
    const auto card = std::ranges::find(_cards, item, &Card::item);
    const auto before = _open;
    closeOptions();
    if (card == _cards.end() || before == card->element) return;
    _open = card->element;
    _open->setDepth(100);
    _open->switchAnimation(optionsOf(*item, "open"), Playing::once, {}, optionsOf(*item, "idle"));
    const FloatRecord* next = nextStepOf(item->getId());
    const bool isBarred = !next || whyNotUpgradeTo(*next);
    const auto look = isBarred ? uiGrayscaleShader().getShader() : nullptr;
    SkeletonObject* skeleton = _open->getSkeleton();
    for (const char* slot :
         {"upgrade", "BTN_GREEN_370", "BTN_GREEN_PRICE_370", "MAX_LEVEL_REACHED", "icon_coin_smallest"}) {
        if (skeleton) skeleton->setShader(slot, look);
    }
}

void FlotillaLineUp::upgrade(const SectionInventory::Item& item) {
    tryUpgrade(item);
    _onChange();  // its options close, whatever came of it
}

void FlotillaLineUp::tryUpgrade(const SectionInventory::Item& item) {
    const FloatRecord* next = nextStepOf(item->getId());
    if (!next) {
        return tell(tr("FLOTILLA_NO_UPGRADE", "Already upgraded"),
                    tr("FLOTILLA_ALREADY_UPGRADED",
                       "This flotilla has already been upgraded to it's maximum level."));
    }
    const std::optional<FloatRefusal> refusal = whyNotUpgradeTo(*next);
    if (refusal == FloatRefusal::level) {
        return tell(
            tr("FLOTILLA_CANT_UPGRADE", "Can not upgrade"),
            format(tr("FLOTILLA_LOW_LEVEL",
                      "The upgrade requires a minimum level of ${MIN_LEV}, whereas yours is ${CUR_LEV}."),
                   {{"MIN_LEV", next->minLevel}, {"CUR_LEV", playerLevel()}}));
    }
    if (refusal == FloatRefusal::building) {
        return void(Screen::open<RequiredBuildingPopup>(techTree().getTechForFloat(next->id).front()));
    }
    const auto pay = [item, changed = std::weak_ptr(_row), onChange = _onChange] {
        upgradeFloat(item);
        if (const auto row = changed.lock(); row && row->isShowing()) onChange();
    };
    withCoins(next->price, pay, enteringShop());
}

std::function<void()> FlotillaLineUp::enteringShop() const {
    return [waiting = std::weak_ptr(_row), enter = onEnterShop] {
        if (const auto row = waiting.lock(); row && row->isShowing()) enter();
    };
}

void FlotillaLineUp::sendHome(const SectionInventory::Item& item) {
    leaveLineUp(item);
    onSentHome();
    _onChange();
}

void FlotillaLineUp::takeOrder() {
    std::vector<SectionInventory::Item> order = getItems();
    order.insert(order.end(), _gifts.begin(), _gifts.end());
    sectionInventory().getFlotillaOrder() = std::move(order);
}

void FlotillaLineUp::reveal(const SectionInventory::Item& gift) {
    _gifts.push_back(gift);
    refresh();
    if (!_revealing.isRunning()) {
        _revealing = pelk::every(revealSeconds, [this] { revealNext(); });
    }
}

void FlotillaLineUp::revealNext() {
    if (_gifts.empty()) return _revealing.stop();
    const auto next = _gifts.begin() + randomSource().whole(0, static_cast<int>(_gifts.size()) - 1);
    const auto gift = *next;
    _gifts.erase(next);
    if (!isInLineUp(gift)) return;
    _cards.push_back({gift, makeCard(gift)});
    addPlaces();
    audioService().playSound("ftue_gifted_flotilla");
    _cards.back().element->switchAnimation("ftue_friend", Playing::once, {}, "idle");
}

}  // namespace vandrel
