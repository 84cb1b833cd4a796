#pragma once

#include "vandrel/ui/base/Screen.h"

namespace vandrel {

/// Asks the player to log in to the social network. It tells its end by "connected_to_social", whatever the
/// answer was.
class AskToConnectToSocialPopup : public Screen {
public:
    static constexpr const char* kClassName = "vandrel.ui.hud.popups.AskToConnectToSocialPopup";

    AskToConnectToSocialPopup();
    /// Who is logged in already, or can't be, is asked nothing.
    void show(std::shared_ptr<pelk::Layer> layer = nullptr) override;

private:
    void end();
};

}  // namespace vandrel
