#pragma once

#include "quarlo/base/GameLoop.h"
#include "quarlo/events/Events.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/friends/ClubInvitation.h"
#include "vandrel/game/friends/Talk.h"
#include "vandrel/game/online/ServerListener.h"

#include <deque>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace vandrel {

/// A friend has written, or invites to a club.
struct ReceivedChatMessage {
    static constexpr const char* name = GameEvents::CHAT;
    std::string friendId;
    std::optional<ClubInvitation> invitation;
};

/// The server's list of chats names some that wait to be read.
struct FoundUnreadChats {
    static constexpr const char* name = "foundUnreadChats";
};

/// The player has left the chat with a friend.
struct ClosedChat {
    static constexpr const char* name = "closedChat";
};

/// The player's talks with friends, one to one. One of them is open at a time.
class Chats : public Talk, public quarlo::EventHandler {
public:
    Chats();

    /// Asks the server who has written.
    void refresh();
    /// Those whose messages wait to be read. Opening the chat reads them.
    [[nodiscard]] const std::set<std::string>& getUnread() const { return _unread; }
    /// Whether one of them is somebody whom the strip of friends shows: strangers may write, too.
    [[nodiscard]] bool hasFriendWritten() const;

    /// Opens the chat with this friend in place of the one before. The newest messages come when the server
    /// answers.
    void open(const std::string& friendId);
    void close();
    /// The friend whose chat is open.
    [[nodiscard]] const std::optional<std::string>& getPartner() const override { return _partner; }
    [[nodiscard]] const Conversation& getConversation() const override { return _conversation; }
    void requestHistory() override;

    /// Nothing for a friend with whom the player has no chat yet.
    [[nodiscard]] std::optional<std::string> getChatId(const std::string& friendId) const;
    /// Whether it is the chat with the friend whose chat is open.
    [[nodiscard]] bool isChatOpen(const std::string& chatId) const;
    /// With a friend to whom the player has never talked, this begins their chat.
    void invite(const std::string& friendId, const std::string& text, const ClubInvitation& invitation);

private:
    [[nodiscard]] bool canSend() const override;
    /// The text stands in the chat once the server has it.
    void send(const std::string& text) override;

    void begin();
    /// The chat's newest page has come.
    void beginWith(const ChatPage& messages);
    /// For the newest messages.
    void ask();
    void readUp();
    void hearChats(const pelk::Json& chats);
    void hearOpened(const pelk::Json& page);
    void hearMessages(const pelk::Json& page);
    void hearMessage(const pelk::Json& message);
    void ring();
    void hearSent(const std::string& chatId);
    void hearRefused();
    /// Those with whom there is a chat by now.
    void inviteGuests();
    void hearLogin(const std::string& userId);
    void handleEvent(const quarlo::Event& event) override;

    std::string _userId;                          ///< the account whose chats these are
    std::map<std::string, std::string> _friends;  ///< by the id of the chat with them
    std::optional<std::string> _partner;
    std::set<std::string> _unread;
    std::set<std::string> _readMeanwhile;  ///< since the server was asked who has written
    std::vector<pelk::Json> _early;        ///< messages of chats that the list of chats has not told yet
    double _rangAt = 0;                    ///< the last sound, not the last message
    Conversation _conversation;
    bool _isBegun = false;     ///< the open chat's newest messages have come
    quarlo::GameLoop _asking;  ///< repeats the question until they come
    bool _hasNewOnes = false;  ///< came while the chat was open: the server counts them as unread
    quarlo::GameLoop _reading;
    struct Letter : Sent {
        std::string friendId;
        std::optional<ClubInvitation> invitation;
    };
    std::deque<Letter> _sent;  ///< what the server has not confirmed yet, the oldest first
    struct Guest {
        std::string friendId, text;
        ClubInvitation invitation;
    };
    std::vector<Guest> _guests;  ///< who wait until there is a chat to invite them in
    /// What the server may not have. The chat's newest page tells, once it is open.
    std::vector<Letter> _doubtful;
    ServerListener _server;
};

[[nodiscard]] Chats& chats();

}  // namespace vandrel
