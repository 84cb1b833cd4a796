#pragma once

#include "quarlo/base/GameLoop.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/friends/ClubInvitation.h"
#include "vandrel/game/friends/Talk.h"
#include "vandrel/game/online/ServerListener.h"

#include <deque>
#include <map>
#include <optional>
#include <set>
#include <string>

namespace vandrel {

/// A friend has written, or invites to a club.
struct ReceivedChatMessage {
    static constexpr const char* name = GameEvents::CHAT;
    std::string friendId;  ///< empty for one whose chat is not known yet
    std::optional<ClubInvitation> invitation;
};

/// The player's talks with friends, one to one. One of them is open at a time.
class Chats : public Talk {
public:
    struct EVENTS {
        /// Somebody has written, to the player or in a club, or the player has read it.
        static constexpr const char* UnreadChanged = "unreadChanged";
    };

    Chats();

    /// Asks the server who has written.
    void refresh();
    /// How many messages wait to be read, by the friend. Opening the chat reads them.
    [[nodiscard]] const std::map<std::string, int>& getUnread() const { return _unread; }
    void markUnread(const std::string& friendId);

    /// Opens the chat with this friend in place of the one before. The newest messages come when the server
    /// answers.
    void open(const std::string& friendId);
    void close();
    /// The friend whose chat is open.
    [[nodiscard]] const std::optional<std::string>& getPartner() const override { return _partner; }
    [[nodiscard]] const Conversation& getConversation() const override { return _conversation; }
    void requestHistory() override;

    /// false when the player has no chat with this friend yet: `gameClient().openChat` begins one.
    [[nodiscard]] bool invite(const std::string& friendId, const std::string& text,
                              const ClubInvitation& invitation);

private:
    [[nodiscard]] bool canSend() const override;
    /// The text stands in the chat once the server has it.
    void send(const std::string& text) override;

    void begin();
    /// For the newest messages.
    void ask(const std::string& friendId);
    void readUp();
    void catchUp();
    void post(const std::string& chatId, const std::string& text);
    void askWhoIsWho();
    void hearChats(const pelk::Json& chats);
    void hearOpened(const pelk::Json& page);
    void hearMessages(const pelk::Json& page);
    void hearMessage(const pelk::Json& message);
    void hearSent(const std::string& chatId);
    void hearRefused();
    void hearLogin();
    void markRead(const std::string& friendId);
    [[nodiscard]] std::optional<std::string> getChatId(const std::string& friendId) const;
    [[nodiscard]] bool isOpen(const std::string& chatId) const;

    std::map<std::string, std::string> _friends;  ///< by the id of the chat with them
    std::optional<double> _askedWhoIsWho;         ///< when the list of chats was asked for
    std::optional<std::string> _partner;
    std::map<std::string, int> _unread;
    bool _isBack = false;                  ///< after a login, until it is known who has written
    std::set<std::string> _readMeanwhile;  ///< since the server was asked who has written
    Conversation _conversation;
    bool _isBegun = false;     ///< the open chat's newest messages have come
    quarlo::GameLoop _asking;  ///< repeats the question until they come
    bool _hasNewOnes = false;  ///< came while the chat was open: the server counts them as unread
    quarlo::GameLoop _reading;
    struct Sent {
        std::string chatId, text;
        double time;
        bool isInvitation = false;
    };
    std::deque<Sent> _sent;  ///< what the server has not confirmed yet, the oldest first
    ServerListener _server;
};

[[nodiscard]] Chats& chats();

}  // namespace vandrel
