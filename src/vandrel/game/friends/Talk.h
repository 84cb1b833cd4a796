#pragma once

#include "vandrel/game/friends/Conversation.h"

#include <string>

namespace vandrel {

/// The chat that is open: with a friend or in a club.
class Talk {
public:
    virtual ~Talk() = default;

    [[nodiscard]] virtual const Conversation& getConversation() const = 0;
    /// Asks for what was said before the oldest message.
    virtual void requestHistory() = 0;
    /// false while nothing can be sent; then the player keeps the text. A blank text is taken and not sent.
    [[nodiscard]] virtual bool say(const std::string& text) = 0;
};

}  // namespace vandrel
