#pragma once

#include "quarlo/base/GameLoop.h"
#include "vandrel/game/friends/Talk.h"
#include "vandrel/game/online/ServerListener.h"

#include <optional>
#include <string>
#include <vector>

namespace vandrel {

/// What the members of a club say to each other. The player is in one club's chat at a time, because the
/// server doesn't tell to which one a message belongs.
class ClubChat : public Talk {
public:
    ClubChat();

    /// Joins the club's chat, also the one that is still joined, and leaves another club's. The newest
    /// messages come when the server answers.
    void joinGroupChat(const std::string& clubId);
    void close();

    /// The club whose chat was opened last, and not closed.
    [[nodiscard]] const std::optional<std::string>& getPartner() const override { return _clubId; }
    [[nodiscard]] const Conversation& getConversation() const override { return _conversation; }
    void requestHistory() override;

private:
    [[nodiscard]] bool canSend() const override;
    /// The text stands in the chat at once, because the server tells it to the other members only.
    void send(const std::string& text) override;

    void join();
    void groupChatJoined(const pelk::Json& answer);
    void groupChatMessage(const pelk::Json& message);
    void groupChatHistory(const pelk::Json& page);
    void hearRefused();
    /// What may not have reached the server before the connection broke.
    [[nodiscard]] std::vector<Sent> findLastWords() const;

    std::optional<std::string> _clubId;
    std::optional<std::string> _chatId;  ///< once the server has opened it
    Conversation _conversation;
    quarlo::GameLoop _joining;
    ServerListener _server;
};

[[nodiscard]] ClubChat& clubChat();

}  // namespace vandrel
