#pragma once

#include "quarlo/events/Events.h"
#include "quarlo/ui/elements/Scroll.h"
#include "vandrel/ui/hud/friends/ChatField.h"
#include "vandrel/ui/hud/friends/ChatScrollAdapter.h"
#include "vandrel/ui/hud/friends/StripScreen.h"

#include <memory>
#include <string>
#include <vector>

namespace vandrel {

/// What the chats with friends and in clubs have in common: the messages, and the field above them.
class ChatWindow : public StripScreen, public quarlo::EventHandler {
public:
    /// The server didn't take what the player has said.
    void handleEvent(const quarlo::Event& event) override;

protected:
    struct Look {
        std::string name;
        quarlo::RigSettings panel;
        std::shared_ptr<ChatScrollAdapter> messages;
        /// The upper left corner of the list of messages, from the middle of the screen's lower edge. The
        /// list ends at the strip of friends.
        double left = 0, top = 0, width = 0;
        std::vector<quarlo::UIDescription> others{};
    };
    ChatWindow(Talk& talk, Look look);

    /// The player has said something that he typed.
    virtual void noteSaid() {}

private:
    void makeRoom(int lines);

    const Talk& _talk;
    pelk::Rect _messageArea;  ///< while the field has one line
    std::shared_ptr<quarlo::Scroll> _messages;
    ChatField _field;
};

}  // namespace vandrel
