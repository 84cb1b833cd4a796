#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/ui/Screen.h"

#include <memory>

namespace vandrel {

class ChatWindowController;

/// Hangs the chats and clubs on the strip of friends, and tells the player what friends send.
class StripDoors : public quarlo::EventHandler {
public:
    explicit StripDoors(ChatWindowController& strip);

    void handleEvent(const quarlo::Event& event) override;

private:
    ChatWindowController& _strip;
    std::weak_ptr<Screen> _invitation;  ///< that the player has not answered yet
};

}  // namespace vandrel
