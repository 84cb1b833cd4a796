#include "vandrel/ui/popups/NotEnoughPremiumPopup.h"

#include "quarlo/localization/Localization.h"
#include "vandrel/game/Game.h"
#include "vandrel/game/reports.h"
#include "vandrel/ui/UIController.h"

namespace vandrel {

using quarlo::tr;

NotEnoughPremiumPopup::NotEnoughPremiumPopup(std::function<void()> onEnterShop)
    : PopupWindow(
          popupScreen({popupBackdrop("small"),
                       popupPanel({.file = "popup_not_enough_gems",
                                   .strings = {{"POPUP_NOT_ENOUGH_MINERALS",
                                                tr("POPUP_NOT_ENOUGH_MINERALS_TITLE", "Not enough gems :(")},
                                               {"NOT_ENOUGH_GEMS_TO_COMPLETE_THIS_ACTION",
                                                tr("POPUP_NOT_ENOUGH_MINERALS_MESSAGE",
                                                   "Not enough gems to complete this action.")},
                                               {"PLEASE_VISIT_THE_STORE",
                                                tr("VISIT_STORE", "Please visit store to get more Gems!")},
                                               {"BTN_STORE", tr("STORE", "Store")}},
                                   .buttons = {pressable("cancel", {"cancel_icon"}),
                                               {.tappable = {"store_clickable"},
                                                .highlight = {"store_additive"},
                                                .zoom = {"store_clickable"},
                                                .sound = {"click"}}}})}),
          "Not Enough Premium Popup"),
      _onEnterShop(std::move(onEnterShop)) {
    closeOn("cancel");
    panel().onTap("store_clickable", [this] { enterShop(); });
    reportAction("out_of_gems", player().getLevel());
}

void NotEnoughPremiumPopup::enterShop() {
    const auto keptAlive = shared_from_this();
    close();
    if (_onEnterShop) _onEnterShop();
    while (uiController().getWindowController().pop()) {
    }
    hudController().neighbours.openTreasure();
}

}  // namespace vandrel
