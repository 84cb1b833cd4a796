#pragma once

#include "vandrel/ui/base/Screen.h"

namespace vandrel {

/// Welcomes the player with a gift of gems. It only says so: whoever opens it pays them.
class PurchaseNoticePopup : public Screen {
public:
    static constexpr int GEM_AMOUNT = 50;
    struct EVENTS {
        static constexpr const char* ClosedPurchaseNoticePopup = "closedPurchaseNoticePopup";
    };

    PurchaseNoticePopup();
    void hide() override;
};

}  // namespace vandrel
