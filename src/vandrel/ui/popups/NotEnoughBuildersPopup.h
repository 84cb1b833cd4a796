#pragma once

#include "quarlo/base/GameLoop.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/ui/base/Screen.h"

namespace vandrel {

/// All builders are busy. Gems finish the construction that ends soonest, and what the player wanted goes on.
class NotEnoughBuildersPopup : public Screen {
public:
    /// `onEnterShop`: see NotEnoughPremiumPopup, which comes when there are too few gems.
    NotEnoughBuildersPopup(quarlo::Cell construction, Then onSuccess, Then onEnterShop = {});

private:
    void refreshPrice();
    void buy();

    quarlo::Cell _construction;
    Then _onSuccess, _onEnterShop;
    int _shownPrice = -1;
    quarlo::GameLoop _priceLoop;
};

}  // namespace vandrel
