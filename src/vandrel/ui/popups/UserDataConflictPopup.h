#pragma once

#include "vandrel/game/login/CityChoice.h"
#include "vandrel/ui/base/Screen.h"

namespace vandrel {

/// Asks which city the player wants to keep: the one on this device or the one on the server.
class UserDataConflictPopup : public Screen {
public:
    static constexpr const char* kClassName = "vandrel.ui.popups.UserDataConflictPopup";

    UserDataConflictPopup(const CityChoice& choice, Then useLocal);
};

}  // namespace vandrel
