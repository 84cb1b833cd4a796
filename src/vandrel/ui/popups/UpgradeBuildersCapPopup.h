#pragma once

#include "vandrel/ui/base/Screen.h"

namespace vandrel {

/// Hires one more builder for gems.
class UpgradeBuildersCapPopup : public Screen {
public:
    UpgradeBuildersCapPopup();

private:
    void hire();
};

}  // namespace vandrel
