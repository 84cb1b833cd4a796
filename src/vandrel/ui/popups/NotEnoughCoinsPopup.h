#pragma once

#include "vandrel/game/base/Screens.h"
#include "vandrel/ui/base/Screen.h"

namespace vandrel {

/// Too few coins for something. Gems buy exactly what is missing, and then it goes on.
class NotEnoughCoinsPopup : public Screen {
public:
    /// `price`: all that it costs. `onEnterShop`: see NotEnoughPremiumPopup, which comes when gems are
    /// missing, too.
    NotEnoughCoinsPopup(double price, Then onSuccess, Then onEnterShop = {});

    void show(std::shared_ptr<pelk::Layer> layer = nullptr) override;

private:
    void buy();

    double _price;
    Then _onSuccess, _onEnterShop;
};

}  // namespace vandrel
