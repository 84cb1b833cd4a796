#pragma once

#include "quarlo/base/GameLoop.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/ui/base/Screen.h"

namespace vandrel {

/// All builders are busy. Gems finish the construction that ends soonest, and what the player wanted goes on.
class NotEnoughBuildersPopup : public Screen {
public:
    NotEnoughBuildersPopup(quarlo::Cell construction, Then onSuccess);

private:
    void refreshPrice();
    void buy();

    quarlo::Cell _construction;
    Then _onSuccess;
    int _shownPrice = -1;
    quarlo::GameLoop _priceLoop;
};

}  // namespace vandrel
