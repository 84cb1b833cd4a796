#pragma once

#include "vandrel/game/base/Screens.h"
#include "vandrel/ui/base/Screen.h"

namespace vandrel {

/// Asks the player to log in to the social network.
class AskToConnectToSocialPopup : public Screen {
public:
    static constexpr const char* kClassName = "vandrel.ui.hud.popups.AskToConnectToSocialPopup";

    /// Who is logged in already, or can't be, is asked nothing. `then`: it was answered, however.
    static void ask(Then then);

    explicit AskToConnectToSocialPopup(Then then);
};

}  // namespace vandrel
