#pragma once

#include "vandrel/ui/Screen.h"

namespace vandrel {

/// Hires one more builder for gems.
class UpgradeBuildersCapPopup : public Screen {
public:
    static constexpr const char* kClassName = "vandrel.ui.popups.UpgradeBuildersCapPopup";

    UpgradeBuildersCapPopup();

private:
    void hire();
};

}  // namespace vandrel
