#pragma once

#include "vandrel/ui/popups/PopupWindow.h"

namespace vandrel {

/// Too few gems. The shop sells more.
class NotEnoughPremiumPopup : public PopupWindow {
public:
    static constexpr const char* kClassName = "vandrel.ui.popups.NotEnoughPremiumPopup";

    /// `onEnterShop` closes what would cover the shop; windows are closed anyway.
    explicit NotEnoughPremiumPopup(std::function<void()> onEnterShop = {});

    static void open(std::function<void()> onEnterShop = {}) {
        PopupWindow::open<NotEnoughPremiumPopup>(std::move(onEnterShop));
    }

private:
    void enterShop();

    std::function<void()> _onEnterShop;
};

}  // namespace vandrel
