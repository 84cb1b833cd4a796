#pragma once

#include "vandrel/ui/base/Screen.h"

namespace vandrel {

/// Too few gems. The shop sells more.
class NotEnoughPremiumPopup : public Screen {
public:
    NotEnoughPremiumPopup();

    void show(std::shared_ptr<pelk::Layer> layer = nullptr) override;

private:
    void enterShop();
};

}  // namespace vandrel
