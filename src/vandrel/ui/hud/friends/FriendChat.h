#pragma once

#include "pelk/base/WhileAlive.h"
#include "quarlo/events/Events.h"
#include "vandrel/ui/hud/friends/ChatWindow.h"

#include <string>

namespace vandrel {

/// The chat with one friend, who stands beside it, and some easy things to say.
class FriendChat : public ChatWindow, public quarlo::EventHandler {
public:
    explicit FriendChat(const std::string& friendId);
    ~FriendChat() override;

    void show(std::shared_ptr<pelk::Layer> layer = nullptr) override;
    /// Something was said, or nothing ever was.
    void handleEvent(const quarlo::Event& event) override;

private:
    void showFriend();
    void addHints();
    void requestParade();
    void refreshRequest();
    void visit();

    std::string _friendId;
    pelk::WhileAlive _whileAlive;
};

}  // namespace vandrel
