#pragma once

#include "vandrel/ui/base/Screen.h"

namespace vandrel {

/// Welcomes the player with a gift of gems.
class PurchaseNoticePopup : public Screen {
public:
    static constexpr int GEM_AMOUNT = 50;
    struct EVENTS {
        static constexpr const char* ClosedPurchaseNoticePopup = "closedPurchaseNoticePopup";
    };

    /// Shows it, and gives the gems at once.
    static void give();

    PurchaseNoticePopup();
    void hide() override;
};

}  // namespace vandrel
