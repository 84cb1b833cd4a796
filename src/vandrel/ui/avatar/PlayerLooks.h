#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/ui/avatar/AvatarPicture.h"

namespace vandrel {

/// What the player shows of themselves: the figure's pictures, the mood and the clothes. It enters them with
/// the HUD, and opens again what a restart finds open.
class PlayerLooks : public quarlo::EventHandler {
public:
    PlayerLooks();

    void handleEvent(const quarlo::Event& event) override;

private:
    AvatarPicture _picture;
};

}  // namespace vandrel
