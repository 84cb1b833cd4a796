#pragma once

#include "vandrel/ui/hud/residents/ResidentPicker.h"

#include <string>
#include <vector>

namespace vandrel {

/// The friends who have no home in the city yet.
class ResidentSelectionFriendPopup : public ResidentPicker {
public:
    static constexpr const char* kClassName = "vandrel.ui.hud.residents.ResidentSelectionFriendPopup";

    explicit ResidentSelectionFriendPopup(std::vector<std::string> userIds);
};

}  // namespace vandrel
