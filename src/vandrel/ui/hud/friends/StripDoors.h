#pragma once

#include "quarlo/events/Events.h"

namespace vandrel {

class ChatWindowController;

/// Hangs the chats and clubs on the strip of friends, and tells the player what friends send.
class StripDoors : public quarlo::EventHandler {
public:
    explicit StripDoors(ChatWindowController& strip);

    void handleEvent(const quarlo::Event& event) override;

private:
    ChatWindowController& _strip;
};

}  // namespace vandrel
