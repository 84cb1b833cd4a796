#pragma once

#include "vandrel/ui/base/Screen.h"

#include <functional>

namespace vandrel {

/// Too few gems. The shop sells more.
class NotEnoughPremiumPopup : public Screen {
public:
    /// `onEnterShop` closes what would cover the shop; windows are closed anyway.
    explicit NotEnoughPremiumPopup(std::function<void()> onEnterShop = {});

private:
    void enterShop();

    std::function<void()> _onEnterShop;
};

}  // namespace vandrel
