#pragma once

#include "vandrel/ui/base/Screen.h"

#include <string>

namespace vandrel {

/// Shows the building that the town needs before a float can be upgraded.
class RequiredBuildingPopup : public Screen {
public:
    explicit RequiredBuildingPopup(const std::string& structureId);
};

}  // namespace vandrel
