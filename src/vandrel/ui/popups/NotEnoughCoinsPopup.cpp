#include "vandrel/ui/popups/NotEnoughCoinsPopup.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/localization/amounts.h"
#include "vandrel/game/Game.h"
#include "vandrel/game/player/paying.h"
#include "vandrel/game/reports.h"
#include "vandrel/ui/popups/NotEnoughPremiumPopup.h"

#include <cmath>

namespace vandrel {
namespace {

using quarlo::tr;

quarlo::UIDescription layout(double price) {
    const double missing = std::ceil(price - player().getCoins());
    return popupScreen({popupPanel({.file = "popup_not_enough_coins",
                                    .strings = {{"POPUP_TITLE_NOT_ENOUGH_COINS",
                                                 tr("POPUP_NOT_ENOUGH_COINS_TITLE", "Not enough coins :(")},
                                                {"BUY_X_NUMBER_OF_COINS_TO_COMPLETE",
                                                 format(tr("POPUP_NOT_ENOUGH_COINS_DESCRIPTION",
                                                           "Buy ${coins} coins to complete this action!"),
                                                        {{"coins", quarlo::commaValue(missing)}})},
                                                {"DOGECOIN_COST", player().convertCoinsToPremium(missing)},
                                                {"BTN_GET_COINS", tr("GET_COINS_BTN", "Get Coins!")}},
                                    .buttons = {pressable("cancel", {"cancel_icon"}),
                                                {.tappable = {"get_coins_clickable"},
                                                 .highlight = {"get_coins_additive"},
                                                 .zoom = {"get_coins_graphic", "get_coins_additive"},
                                                 .sound = {"click"}}}})});
}

}  // namespace

NotEnoughCoinsPopup::NotEnoughCoinsPopup(double price, Then onSuccess, Then onEnterShop)
    : PopupWindow(layout(price), "Not Enough Coins Popup"),
      _price(price),
      _onSuccess(std::move(onSuccess)),
      _onEnterShop(std::move(onEnterShop)) {
    closeOn("cancel");
    panel().onTap("get_coins_clickable", [this] { buy(); });
    reportAction("out_of_coins", player().getLevel());
}

void NotEnoughCoinsPopup::buy() {
    const auto keptAlive = shared_from_this();
    // A second tap finds it closed.
    if (!isShowing()) return;
    close();
    if (buyMissingCoins(_price) == Gems::tooFew) return NotEnoughPremiumPopup::open(_onEnterShop);
    if (_onSuccess) _onSuccess();
}

}  // namespace vandrel
