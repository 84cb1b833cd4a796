#include "vandrel/ui/hud/market/TreasureShelf.h"

#include "quarlo/achievements/AchievementService.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/localization/amounts.h"
#include "quarlo/shaders/UIGrayscaleShader.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/VandrelInappController.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/online/notConnected.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/packs.h"
#include "vandrel/ui/base/IconLoader.h"
#include "vandrel/ui/base/onDeliberateTap.h"
#include "vandrel/ui/hud/market/marketCard.h"
#include "vandrel/ui/notifications/SpinnerNotification.h"
#include "vandrel/ui/popups/NotEnoughPremiumPopup.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;

struct CardTexts {
    std::string id, texture, name, description, price, oldPrice, saving, sale;
    double amount = 0;
};

TreasureShelf::Card makeCardOf(const CardTexts& texts, const std::string& skin) {
    const auto translated = [](const std::string& text) {
        return text.empty() ? LocalizedString() : tr(text, text);
    };
    const LocalizedString price =
        format(tr("SHOP_ITEM_IAP_PRICE", "${iap_price}"), {{"iap_price", texts.price}});
    LocalizedString amount, saving;
    if (texts.amount != 0)
        amount =
            format(tr("SHOP_ITEM_IAP_AMOUNT", "${iap_amount}"), {{"iap_amount", commaValue(texts.amount)}});
    if (!texts.saving.empty())
        saving = format(tr("SHOP_ITEM_IAP_SAVING", "You save ${saving}%!"), {{"saving", texts.saving}});

    const auto card = UIFactory().createUI<Rig>(marketCard(
        texts.id, skin,
        {.strings = {{"MARKET_ITEM_NAME", translated(texts.name)},
                     {"MARKET_ITEM_DESCRIPTION", translated(texts.description)},
                     {"MARKET_ITEM_IAP_PRICE", price},
                     {"DISCOUNT_PRICE", price},
                     {"MARKET_ITEM_IAP_AMOUNT", amount},
                     {"DISCOUNT_PERCENT_OFF_TEXT",
                      format(tr("SHOP_ITEM_IAP_SALE", "SALE -${sale} OFF"), {{"sale", texts.sale}})},
                     {"STRIKETHROUGH_PRICE", format(tr("SHOP_ITEM_OLD_IAP_PRICE", "${old_iap_price}"),
                                                    {{"old_iap_price", texts.oldPrice}})},
                     {"YOU_SAVE", saving}},
         .nameOffset = 75}));
    card->setAttachment("market_icon", "market_icon", IconLoader::getInAppPurchaseIconPath(texts.texture));
    if (texts.amount == 0) card->setAttachment("icon_coin_small", "icon_coin_small", "");
    return card;
}

void tell(const LocalizedString& title, const LocalizedString& text) {
    screens().showMessage({.title = title, .text = text, .buttons = {{.title = tr("OK", "OK")}}});
}

/// Until the tutorial leads to the shop nothing is sold for money.
bool isStoreUnlocked() { return achievementService().isQuestCompleted(tables().quests.storeUnlockFtueId); }

void buyForMoney(const std::string& productId) {
    if (showNotConnectedPopup(tr("NO_CONNECTION_NO_IAPS",
                                 "You must be connected to the internet to perform in-app purchases.")))
        return;
    const auto spinner = std::make_shared<SpinnerNotification>();
    spinner->enableTint(true);
    spinner->setTouchBlock(true);
    spinner->queue();
    getInappController().buyItem(productId, [spinner] { spinner->hide(); });
}

bool isBoostActive() { return getPlayer().getIAPVenueBoost().multiplier > 1; }

/// false when the player learns why not.
bool buy(const ShopPack& pack) {
    const auto refusal = whyNotBuyPack(pack);
    if (!refusal) {
        buyPack(pack);
        return true;
    }
    switch (*refusal) {
        case PackRefusal::fullStamina:
            tell(tr("MAX_STAMINA_POPUP_TITLE", "Max Stamina"), describeFullStamina());
            break;
        case PackRefusal::activeBoost:
            tell(tr("BOOST_ACTIVE_POPUP_TITLE", "Boost Active"),
                 tr("BOOST_ACTIVE_POPUP_DESCRIPTION", "There already is an active boost."));
            break;
        case PackRefusal::gems:
            Screen::open<NotEnoughPremiumPopup>();
    }
    return false;
}

}  // namespace

std::vector<TreasureShelf::Card> TreasureShelf::makeCards() {
    _greyBoosts.clear();
    std::vector<StoreProduct> products = tables().shops.inapps;
    std::stable_sort(products.begin(), products.end(),
                     [](const StoreProduct& a, const StoreProduct& b) { return a.amount < b.amount; });
    std::vector<Card> cards;
    for (const StoreProduct& product : products) {
        if (product.type != "premium" || !isStoreUnlocked()) continue;
        if (const auto offer = getInappController().getInapp(product))
            cards.push_back(makeCard(product, *offer));
    }
    for (const ShopPack& pack : tables().shops.packs) {
        if (pack.enabled) cards.push_back(makeCard(pack));
    }
    return cards;
}

void TreasureShelf::refresh() {
    if (isBoostActive()) return;
    for (const Card& card : std::exchange(_greyBoosts, {})) card->setShader(nullptr);
}

TreasureShelf::Card TreasureShelf::makeCard(const StoreProduct& product, const StoreOffer& offer) const {
    Card card =
        makeCardOf({.id = product.id,
                    .texture = product.texture,
                    .name = offer.name,
                    .description = offer.description.empty() ? product.description : offer.description,
                    .price = offer.price,
                    .oldPrice = offer.oldPrice,
                    .saving = product.labelSaving,
                    .sale = product.labelSale,
                    .amount = product.amount},
                   offer.oldPrice.empty() ? "iap_item_premium_currency" : "discount");
    onDeliberateTap(*card, "market_shop_item", [id = product.id] { buyForMoney(id); });
    return card;
}

TreasureShelf::Card TreasureShelf::makeCard(const ShopPack& pack) {
    // The amount says all there is to say of coins.
    Card card = makeCardOf({.id = pack.id,
                            .texture = pack.texture,
                            .name = pack.type == PackType::coins ? "" : pack.name,
                            .description = pack.description,
                            .price = textOf(pack.price),
                            .saving = pack.labelSaving,
                            .sale = pack.labelSale,
                            .amount = getPackAmount(pack)},
                           "iap_item_currency_exchange");
    const auto makeGrey = [card = card.get()] { card->setShader(uiGrayscaleShader().getShader()); };
    const bool isBoost = pack.type == PackType::boost;
    onDeliberateTap(*card, "market_shop_item", [pack, isBoost, makeGrey] {
        if (buy(pack) && isBoost) makeGrey();
    });
    if (isBoost && isBoostActive()) {
        makeGrey();
        _greyBoosts.push_back(card);
    }
    return card;
}

}  // namespace vandrel
