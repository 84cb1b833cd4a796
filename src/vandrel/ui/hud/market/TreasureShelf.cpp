#include "vandrel/ui/hud/market/TreasureShelf.h"

#include "quarlo/achievements/AchievementService.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/localization/amounts.h"
#include "quarlo/shaders/UIGrayscaleShader.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/VandrelInappController.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/packs.h"
#include "vandrel/ui/base/IconLoader.h"
#include "vandrel/ui/base/onPayingTap.h"
#include "vandrel/ui/hud/market/marketCard.h"
#include "vandrel/ui/notifications/SpinnerNotification.h"
#include "vandrel/ui/popups/NotEnoughPremiumPopup.h"

#include <algorithm>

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
    const auto spinner = std::make_shared<SpinnerNotification>();
    spinner->enableTint(true);
    spinner->setTouchBlock(true);
    spinner->queue();
    if (inappController().buyItem(productId, [spinner] { spinner->hide(); })) return;
    spinner->hide();
    tell(tr("NO_CONNECTION_TITLE", "No connection"),
         tr("NO_CONNECTION_NO_IAPS", "You must be connected to the internet to perform in-app purchases."));
}

void buy(const ShopPack& pack) {
    const auto refusal = whyNotBuyPack(pack);
    if (!refusal) return buyPack(pack);
    switch (*refusal) {
        case PackRefusal::fullStamina:
            return tell(tr("MAX_STAMINA_POPUP_TITLE", "Max Stamina"),
                        tr("MAX_STAMINA_POPUP_DESCRIPTION", "Your stamina is already at a full capacity."));
        case PackRefusal::activeBoost:
            return tell(tr("BOOST_ACTIVE_POPUP_TITLE", "Boost Active"),
                        tr("BOOST_ACTIVE_POPUP_DESCRIPTION", "There already is an active boost."));
        case PackRefusal::gems:
            Screen::open<NotEnoughPremiumPopup>();
    }
}

}  // namespace

std::vector<TreasureShelf::Card> TreasureShelf::makeCards() {
    _boosts.clear();
    std::vector<StoreProduct> products = tables().shops.inapps;
    std::stable_sort(products.begin(), products.end(),
                     [](const StoreProduct& a, const StoreProduct& b) { return a.amount < b.amount; });
    std::vector<Card> cards;
    for (const StoreProduct& product : products) {
        if (product.type != "premium" || !isStoreUnlocked()) continue;
        if (const auto offer = inappController().getInapp(product))
            cards.push_back(makeCard(product, *offer));
    }
    for (const ShopPack& pack : tables().shops.packs) {
        if (pack.enabled) cards.push_back(makeCard(pack));
    }
    refresh();
    return cards;
}

void TreasureShelf::refresh() {
    for (Boost& boost : _boosts) {
        const bool isActive = whyNotBuyPack(boost.pack) == PackRefusal::activeBoost;
        if (isActive == boost.isGrey) continue;
        boost.isGrey = isActive;
        boost.card->setShader(isActive ? UIGrayscaleShader().getShader() : nullptr);
    }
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
    card->onTap("market_shop_item", [id = product.id] { buyForMoney(id); });
    return card;
}

TreasureShelf::Card TreasureShelf::makeCard(const ShopPack& pack) {
    // The amount says all there is to say of coins, and nothing of the rest.
    Card card = makeCardOf({.id = pack.id,
                            .texture = pack.texture,
                            .name = pack.type == PackType::coins ? "" : pack.name,
                            .description = pack.description,
                            .price = commaValue(pack.price),
                            .saving = pack.labelSaving,
                            .sale = pack.labelSale,
                            .amount = pack.type == PackType::coins ? getPackAmount(pack) : 0},
                           "iap_item_currency_exchange");
    onPayingTap(*card, "market_shop_item", [this, pack] {
        buy(pack);
        refresh();
    });
    if (pack.type == PackType::boost) _boosts.push_back({pack, card});
    return card;
}

}  // namespace vandrel
