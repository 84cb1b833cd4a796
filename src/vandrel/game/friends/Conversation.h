#pragma once

#include "pelk/base/Json.h"
#include "vandrel/game/friends/ClubInvitation.h"

#include <cstddef>
#include <deque>
#include <optional>
#include <string>
#include <vector>

namespace vandrel {

/// What somebody has said in a chat.
struct ChatMessage {
    std::string userId, text;
    double time = 0;  ///< in the server's seconds
    std::optional<ClubInvitation> invitation{};
    bool isTimedHere = false;  ///< by this device's clock; the server noted another time
};
/// What the server has sent of a chat, the newest first.
struct ChatPage {
    std::vector<ChatMessage> messages;  ///< those that say something
    std::size_t length = 0;             ///< with all others
    double begin = 0, end = 0;          ///< when the first and the last of all were said

    /// Nobody would come to the end of such a page, and turn it.
    [[nodiscard]] bool isBlank() const { return length > 0 && messages.empty(); }
};
[[nodiscard]] ChatPage readChatPage(const pelk::Json& records);

/// The clocks of device and server may differ by so many seconds.
inline constexpr double clocksDiffer = 60;

/// What was said in one chat, the newest first, as far back as somebody has read.
class Conversation {
public:
    /// Seconds after which a page that was asked for counts as lost.
    static constexpr double patience = 5;

    [[nodiscard]] const std::deque<ChatMessage>& getMessages() const { return _messages; }

    /// Replaces everything by the chat's newest page, if that says something else.
    void setElements(ChatPage page);
    void addMessage(ChatMessage message);
    /// What somebody has just said. Said while the chat was opened, it stands in the newest page as well.
    void hear(ChatMessage message);
    /// Removes what this user has said last: it didn't reach anybody.
    std::optional<ChatMessage> takeBack(const std::string& userId);
    /// Adds the page before the oldest message, if one was asked for. An empty page means that there is
    /// nothing older.
    void extend(ChatPage page);

    /// The time before which to ask for older messages; nothing while a page is on its way or when there are
    /// no older ones. Until the page comes the friends' spinner turns.
    [[nodiscard]] std::optional<double> turnPage();
    /// Nobody waits for it any more.
    void dropPage();
    /// Whether the page isn't an older one, and still says something that doesn't stand here.
    [[nodiscard]] bool lacks(const ChatPage& page) const;

private:
    /// Whether the page's messages are the newest here as well.
    [[nodiscard]] bool hasOnTop(const ChatPage& page) const;
    [[nodiscard]] bool isTurningPage() const;
    /// Whether it stands here already.
    [[nodiscard]] bool isKnown(const ChatMessage& message) const;

    std::deque<ChatMessage> _messages;
    std::optional<double> _askedAt;
    double _begin = 0;  ///< everything since then has come, by the server's clock
    bool _hasReachedEndOfHistory = true;
};

/// Something new stands in a conversation.
struct ChangedConversation {
    static constexpr const char* name = "changedConversation";
    const Conversation& conversation;
    enum class Change { begun, said, extended } change;
};

}  // namespace vandrel
