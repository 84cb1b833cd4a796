#include "vandrel/game/player/packs.h"

#include "quarlo/events/Events.h"
#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/reports.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/prices.h"

#include <cmath>

namespace vandrel {

double getPackAmount(const ShopPack& pack) {
    if (pack.type != PackType::coins) return pack.amount;
    return std::floor(getCoinsRatioByLevel(playerLevel(), tables().misc) * pack.amount / 100) * 100;
}

quarlo::LocalizedString describeFullStamina() {
    return quarlo::tr("MAX_STAMINA_POPUP_DESCRIPTION", "Your stamina is already at a full capacity.");
}

std::optional<PackRefusal> whyNotBuyPack(const ShopPack& pack) {
    if (pack.type == PackType::stamina && getPlayer().isStaminaFull()) return PackRefusal::fullStamina;
    if (pack.type == PackType::boost && getPlayer().getIAPVenueBoost().multiplier > 1)
        return PackRefusal::activeBoost;
    if (!wallet().hasPremium(pack.price)) return PackRefusal::gems;
    return std::nullopt;
}

void buyPack(const ShopPack& pack) {
    if (whyNotBuyPack(pack)) return;
    wallet().payPremium(pack.price);
    switch (pack.type) {
        case PackType::coins:
            wallet().addCoins(getPackAmount(pack));
            sendByConfig("perform_iap", getPackAmount(pack), "coins");
            break;
        case PackType::stamina:
            getPlayer().fillStamina();
            sendByConfig("perform_iap", {}, "stamina");
            break;
        case PackType::boost:
            getPlayer().setIAPVenueBoost(pack.boost, gameClock().getTime() + pack.duration);
            sendByConfig("perform_iap", {}, "boost");
            break;
    }
    quarlo::events().fire(WorthSaving());
}

}  // namespace vandrel
