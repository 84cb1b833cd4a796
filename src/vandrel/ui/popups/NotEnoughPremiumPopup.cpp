#include "vandrel/ui/popups/NotEnoughPremiumPopup.h"

#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/reports.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/ui/hud/HudController.h"

#include <utility>

namespace vandrel {

using quarlo::tr;

NotEnoughPremiumPopup::NotEnoughPremiumPopup(Then onEnterShop)
    : Screen({.name = "Not Enough Premium Popup",
              .backdrop = Backdrop::small,
              .children = {popupPanel(
                  {.file = "ui/popups/popup_not_enough_gems.json",
                   .strings =
                       {{"POPUP_NOT_ENOUGH_MINERALS",
                         tr("POPUP_NOT_ENOUGH_MINERALS_TITLE", "Not enough gems :(")},
                        {"NOT_ENOUGH_GEMS_TO_COMPLETE_THIS_ACTION",
                         tr("POPUP_NOT_ENOUGH_MINERALS_MESSAGE", "Not enough gems to complete this action.")},
                        {"PLEASE_VISIT_THE_STORE", tr("VISIT_STORE", "Please visit store to get more Gems!")},
                        {"BTN_STORE", tr("STORE", "Store")}},
                   .highlighting = {closeButton(),
                                    {.tappable = {"store_clickable"},
                                     .highlight = {"store_additive"},
                                     .zoom = {"store_clickable"},
                                     .sound = {"click"}}}})}}),
      _onEnterShop(std::move(onEnterShop)) {
    onTap("store_clickable", [this] { enterShop(); });
}

void NotEnoughPremiumPopup::show(std::shared_ptr<pelk::Layer> layer) {
    Screen::show(std::move(layer));
    sendByConfig("out_of_gems", playerLevel());
}

void NotEnoughPremiumPopup::enterShop() {
    const auto keptAlive = shared_from_this();
    hide();
    if (_onEnterShop) _onEnterShop();
    getHudController().neighbours.openTreasure();
}

}  // namespace vandrel
