#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/ui/avatar/AvatarPicture.h"

#include <memory>

namespace vandrel {

class MoodPopup;

/// What the player shows of themselves: the figure's pictures, the mood and the clothes. The HUD
/// opens them through it, and a screen of theirs that was open when the game ended opens again.
class PlayerLooks : public quarlo::EventHandler {
public:
    PlayerLooks();

    void handleEvent(const quarlo::Event& event) override;

private:
    std::shared_ptr<MoodPopup> getMoodPopup();
    void openMoodPopup();

    AvatarPicture _picture;
    std::weak_ptr<MoodPopup> _moodPopup;
};

}  // namespace vandrel
