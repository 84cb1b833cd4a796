#include "vandrel/game/save/cityReset.h"

#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/Wallet.h"

#include <algorithm>

namespace vandrel {

using pelk::Json;
using quarlo::tr;

double refundForReset(const Json& state) {
    constexpr double gemsPerLevel = 4, highestLevel = 1000;
    const Json* game = pelk::findMember(state, "gameController");
    if (tables().misc.disableResetCity || !game || pelk::findMember(*game, "versionCode")) return 0;
    const Json* mayor = pelk::findMember(*game, "player");
    const double level = mayor ? pelk::readInt(*mayor, "level").value_or(0) : 0;
    return gemsPerLevel * std::clamp(level, 0.0, highestLevel);
}

bool payRefund(double gems) {
    if (gems <= 0 || tables().misc.disableRefund) return false;
    wallet().addPremium(gems);
    return true;
}

void tellRefund(double gems) {
    screens().showMessage({.title = tr("POPUP_REFUND_TITLE", "City refund!"),
                           .text = quarlo::format(tr("POPUP_REFUND_DESCRIPTION",
                                                     "The latest update introduced some major gameplay "
                                                     "updates that forced us to reset your city in "
                                                     "order to avoid possible issues.\nWe are providing you "
                                                     "with a refund of ${value} gems to cover "
                                                     "the loss and help get started again!"),
                                                  {{"value", gems}}),
                           .buttons = {{.title = tr("POPUP_REFUND_BTN", "Okay")}},
                           .aboveAll = true});
}

}  // namespace vandrel
