#pragma once

#include "quarlo/ui/elements/Scroll.h"
#include "vandrel/ui/hud/friends/ChatField.h"
#include "vandrel/ui/hud/friends/ChatScrollAdapter.h"
#include "vandrel/ui/hud/friends/StripScreen.h"

#include <memory>
#include <string>
#include <vector>

namespace vandrel {

/// What the chats with friends and in clubs have in common: the messages, and the field above them.
class ChatWindow : public StripScreen {
protected:
    struct Look {
        std::string name;
        std::string partner;  ///< the friend or the club
        quarlo::RigSettings panel;
        ChatScrollAdapter::Look messages;
        /// The upper left corner of the list of messages, from the middle of the screen's lower edge, and its
        /// width.
        double left = 0, top = 0, width = 0;
        std::vector<quarlo::UIDescription> others{};
    };
    ChatWindow(Talk& talk, Look look);

private:
    void makeRoom(int lines);

    pelk::Rect _messageArea;  ///< while the field has one line
    std::shared_ptr<quarlo::Scroll> _messages;
    ChatField _field;
};

}  // namespace vandrel
