#pragma once

#include "vandrel/ui/hud/friends/ChatWindow.h"

#include <string>

namespace vandrel {

/// The chat with one friend, who stands beside it, and some easy things to say.
class FriendChat : public ChatWindow {
public:
    explicit FriendChat(const std::string& friendId);
    ~FriendChat() override;

    void show(std::shared_ptr<pelk::Layer> layer = nullptr) override;

protected:
    void noteSaid() override;
    [[nodiscard]] ChatWindowController::Beside takesBeside() const override {
        return ChatWindowController::Beside::drags;
    }
    [[nodiscard]] std::string itemOfStrip() const override { return _friendId; }

private:
    void showFriend();
    void addHints();
    void requestParade();
    void refreshRequest();
    void visit();

    std::string _friendId;
};

}  // namespace vandrel
