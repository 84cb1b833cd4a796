#include "vandrel/ui/popups/NotEnoughCoinsPopup.h"

#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/reports.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/paying.h"
#include "vandrel/game/player/prices.h"
#include "vandrel/ui/base/pressable.h"
#include "vandrel/ui/popups/NotEnoughPremiumPopup.h"

#include <cmath>
#include <utility>

namespace vandrel {
namespace {

using quarlo::tr, quarlo::UIDescription;

UIDescription coinsLayout(double price) {
    const double missing = std::ceil(price - wallet().getCoins());
    UIDescription panel = popupPanel(
        {.file = "ui/popups/popup_not_enough_coins.json",
         .strings =
             {{"POPUP_TITLE_NOT_ENOUGH_COINS", tr("POPUP_NOT_ENOUGH_COINS_TITLE", "Not enough coins :(")},
              {"BUY_X_NUMBER_OF_COINS_TO_COMPLETE",
               format(tr("POPUP_NOT_ENOUGH_COINS_DESCRIPTION", "Buy ${coins} coins to complete this action!"),
                      {{"coins", missing}})},
              {"DOGECOIN_COST", convertCoinsToPremium(missing, playerLevel(), tables().misc)},
              {"BTN_GET_COINS", tr("GET_COINS_BTN", "Get Coins!")}},
         .highlighting = {closeButton(), pressableArea("get_coins_clickable",
                                                       {"get_coins_graphic", "get_coins_additive"})}});
    panel.comesAndGoes = false;
    return panel;
}

}  // namespace

NotEnoughCoinsPopup::NotEnoughCoinsPopup(double price, Then onSuccess, Then onEnterShop)
    : Screen({.name = "Not Enough Coins Popup", .children = {coinsLayout(price)}}),
      _price(price),
      _onSuccess(std::move(onSuccess)),
      _onEnterShop(std::move(onEnterShop)) {
    onTap("get_coins_clickable", [this] { buy(); });
}

void NotEnoughCoinsPopup::show(std::shared_ptr<pelk::Layer> layer) {
    Screen::show(std::move(layer));
    sendByConfig("out_of_coins", playerLevel());
}

void NotEnoughCoinsPopup::buy() {
    const auto keptAlive = shared_from_this();
    // A second tap finds it closed.
    if (!isShowing()) return;
    hide();
    if (buyMissingCoins(_price) == Gems::tooFew) {
        Screen::open<NotEnoughPremiumPopup>(_onEnterShop);
    } else if (_onSuccess) {
        _onSuccess();
    }
}

}  // namespace vandrel
