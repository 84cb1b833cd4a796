#pragma once

#include "quarlo/base/GameLoop.h"
#include "vandrel/game/friends/Talk.h"
#include "vandrel/game/online/ServerListener.h"

#include <optional>
#include <string>
#include <vector>

namespace vandrel {

/// What the members of a club say to each other. One club's chat is open at a time, because the server
/// doesn't tell to which one a message belongs.
class ClubChat : public Talk {
public:
    ClubChat();

    /// Leaves the chat that was open. The newest messages come when the server answers.
    void open(const std::string& clubId);
    void close();

    /// The club whose chat is open.
    [[nodiscard]] const std::optional<std::string>& getPartner() const override { return _clubId; }
    [[nodiscard]] const Conversation& getConversation() const override { return _conversation; }
    void requestHistory() override;
    /// The club has ended, or the player has left it.
    [[nodiscard]] bool isOver() const override;

private:
    [[nodiscard]] bool canSend() const override;
    /// The text stands in the chat at once, because the server tells it to the other members only.
    void send(const std::string& text) override;

    void join();
    void noteRead() const;
    void hearJoined(const pelk::Json& answer);
    void hearMessage(const pelk::Json& message);
    void hearHistory(const pelk::Json& page);
    void hearRefused();
    /// Keeps what may not have reached the server before the connection broke.
    void keepLastWords();

    std::optional<std::string> _clubId;
    std::optional<std::string> _chatId;  ///< once the server has opened it
    Conversation _conversation;
    quarlo::GameLoop _joining;
    ServerListener _server;
};

[[nodiscard]] ClubChat& clubChat();

}  // namespace vandrel
