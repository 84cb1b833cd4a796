#pragma once

#include "vandrel/game/friends/Conversation.h"

#include <deque>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace vandrel {

/// The chat that is open: with a friend or in a club. What the player says there is never lost: it waits
/// until it can be sent.
class Talk {
public:
    virtual ~Talk() = default;

    /// The friend or the club.
    [[nodiscard]] virtual const std::optional<std::string>& getPartner() const = 0;
    [[nodiscard]] virtual const Conversation& getConversation() const = 0;
    /// Asks for what was said before the oldest message.
    virtual void requestHistory() = 0;
    /// Whether nobody reads here any more.
    [[nodiscard]] virtual bool isOver() const { return false; }

    /// Only while a chat is open. A blank text is not sent.
    void say(const std::string& text);
    struct Unsent {
        std::string text;
        /// The connection broke while it was on its way, so it may have arrived.
        std::optional<double> sentAt{};
    };
    /// What the player has said in the open chat and the server doesn't have, the oldest first.
    [[nodiscard]] const std::deque<Unsent>& getUnsent() const;
    void sendAgain();

    /// What the player is typing to a friend or in a club. It stays when the window closes.
    [[nodiscard]] std::string& getDraft(const std::string& partner) { return _drafts[partner]; }

protected:
    [[nodiscard]] virtual bool canSend() const = 0;
    virtual void send(const std::string& text) = 0;

    void keepUnsent(const std::string& partner, Unsent unsent);
    /// The open chat's newest page has come: now it is known what arrived before the connection broke.
    void resume(const std::vector<ChatMessage>& page);
    /// The same for another chat. What has not arrived there is the caller's to send.
    [[nodiscard]] std::deque<Unsent> takeUnsent(const std::string& partner,
                                                const std::vector<ChatMessage>& page);
    /// With whom the player has a word that waits.
    [[nodiscard]] std::vector<std::string> getAwaited() const;

private:
    std::map<std::string, std::deque<Unsent>> _unsent;
    std::map<std::string, std::string> _drafts;
};

}  // namespace vandrel
