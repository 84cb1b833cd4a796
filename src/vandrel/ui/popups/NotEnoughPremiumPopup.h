#pragma once

#include "vandrel/ui/base/Screen.h"

namespace vandrel {

/// Too few gems. The shop sells more.
class NotEnoughPremiumPopup : public Screen {
public:
    NotEnoughPremiumPopup();

private:
    void enterShop();
};

}  // namespace vandrel
