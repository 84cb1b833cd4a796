#pragma once

#include "pelk/base/Json.h"

#include <deque>
#include <optional>
#include <string>
#include <vector>

namespace vandrel {

/// What somebody has said in a chat.
struct ChatMessage {
    std::string userId, text;
    double time = 0;  ///< in the server's seconds
};
/// `sender`: the member that names who has said it.
[[nodiscard]] ChatMessage readChatMessage(const pelk::Json& record, const char* sender);

/// What was said in one chat, the newest first, as far back as somebody has read.
class Conversation {
public:
    /// Seconds after which an answer counts as lost.
    static constexpr double patience = 5;

    [[nodiscard]] const std::deque<ChatMessage>& getMessages() const { return _messages; }

    /// The newest page takes the place of all.
    void begin(std::vector<ChatMessage> page);
    void add(ChatMessage message);
    /// The page before the oldest message. An empty one was the last.
    void extend(std::vector<ChatMessage> page);

    /// Before which time to ask for the next page. Nothing while one is on its way, and when all has come.
    [[nodiscard]] std::optional<double> turnPage();

private:
    std::deque<ChatMessage> _messages;
    std::optional<double> _askedAt;
    bool _isWhole = true;
};

/// Something new stands in a conversation.
struct ChangedConversation {
    static constexpr const char* name = "changedConversation";
    const Conversation& conversation;
    enum class Change { begun, said, extended } change;
};

}  // namespace vandrel
