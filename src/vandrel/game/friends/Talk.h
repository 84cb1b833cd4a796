#pragma once

#include "vandrel/game/friends/Conversation.h"

#include <optional>
#include <string>
#include <vector>

namespace vandrel {

/// The chat that is open: with a friend or in a club.
class Talk {
public:
    virtual ~Talk() = default;

    /// The friend or the club.
    [[nodiscard]] virtual const std::optional<std::string>& getPartner() const = 0;
    [[nodiscard]] virtual const Conversation& getConversation() const = 0;
    /// Asks for what was said before the oldest message.
    virtual void requestHistory() = 0;

    /// False when nothing can be sent here now: then the player keeps the text. A blank one is never sent.
    [[nodiscard]] bool say(const std::string& text);

protected:
    [[nodiscard]] virtual bool canSend() const = 0;
    virtual void send(const std::string& text) = 0;

    struct Sent {
        std::string text;
        double time = 0;
    };
    /// The connection broke while these were on their way. Those that don't stand in the chat's newest page
    /// have not arrived, unless they would stand on the page before it: this one is full with `pageLength`.
    void giveBackMissing(const std::vector<Sent>& sent, const ChatPage& page, int pageLength) const;
    void giveBack(const std::string& text) const;
};

/// The server doesn't have what the player has said: the words go back to where they were typed.
struct ReturnedWords {
    static constexpr const char* name = "returnedWords";
    const Conversation& conversation;
    std::string text;
};

}  // namespace vandrel
