#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/ui/hud/clubs/ClubCreatePopup.h"

namespace vandrel {

class ChatWindowController;

/// Connects the strip of friends with the windows of chats and clubs.
class StripDoors : public quarlo::EventHandler {
public:
    explicit StripDoors(ChatWindowController& strip);

    /// The player has been invited to a club, and would like to join.
    void handleEvent(const quarlo::Event& event) override;

private:
    ClubCreatePopup _creation;
};

}  // namespace vandrel
