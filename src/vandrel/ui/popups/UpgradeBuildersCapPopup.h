#pragma once

#include "vandrel/ui/popups/PopupWindow.h"

namespace vandrel {

/// Hires one more builder for gems.
class UpgradeBuildersCapPopup : public PopupWindow {
public:
    static constexpr const char* kClassName = "vandrel.ui.popups.UpgradeBuildersCapPopup";

    UpgradeBuildersCapPopup();

    static void open() { PopupWindow::open<UpgradeBuildersCapPopup>(); }

private:
    void hire();
};

}  // namespace vandrel
