#include "vandrel/ui/popups/PurchaseNoticePopup.h"

#include "quarlo/events/Events.h"
#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/EventOf.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/ui/base/fireworks.h"
#include "vandrel/ui/base/pressable.h"

namespace vandrel {

using namespace quarlo;
using enum Anchor;

namespace {

LocalizedString BASE_DESCRIPTION() {
    return format(tr("THANK_YOU_FOR_PURCHASING_DESC",
                     "Thank you for joining Vandrel! Here is "
                     "${currency}${amount} worth of Gems to get you started!"),
                  {{"currency", tr("THANK_YOU_POPUP_CURRENCY", "$")},
                   {"amount", tr("THANK_YOU_POPUP_BONUS_AMOUNT", "4.99")}});
}

UIDescription RIG_LAYOUT() {
    return popupPanel({.file = "ui/popups/popup_purchased_thank_you.json",
                       .strings = {{"POPUP_SETTINGS_TITLE", tr("THANK_YOU_FOR_PURCHASING", "Thank you!")},
                                   {"THANK_YOU_FOR_PURCHASING", BASE_DESCRIPTION()},
                                   {"GEMS_VALUE", PurchaseNoticePopup::GEM_AMOUNT},
                                   {"BTN_OK", tr("AWESOME", "Awesome!")}},
                       .highlighting = {pressableArea("button_green", {"button_green", "ok_additive"})}},
                      "thank_you_popup");
}

}  // namespace

void PurchaseNoticePopup::give() {
    Screen::open<PurchaseNoticePopup>();
    wallet().addPremium(GEM_AMOUNT);
}

PurchaseNoticePopup::PurchaseNoticePopup()
    : Screen({.name = "Purchase Notice Popup",
              .backdrop = Backdrop::small,
              .children = {RIG_LAYOUT(), fireworks(100)}}) {
    onTap("button_green", [this] { hide(); });
}

void PurchaseNoticePopup::hide() {
    const auto keptAlive = shared_from_this();
    Screen::hide();
    events().fire(EventOf<PurchaseNoticePopup, EVENTS::ClosedPurchaseNoticePopup>{*this});
}

}  // namespace vandrel
