#pragma once

#include "vandrel/game/base/Screens.h"
#include "vandrel/ui/base/Screen.h"

namespace vandrel {

/// Too few gems. The shop sells more.
class NotEnoughPremiumPopup : public Screen {
public:
    /// `onEnterShop` closes the screen that the player comes from, which would cover the shop.
    explicit NotEnoughPremiumPopup(Then onEnterShop = {});

    void show(std::shared_ptr<pelk::Layer> layer = nullptr) override;

private:
    void enterShop();

    Then _onEnterShop;
};

}  // namespace vandrel
