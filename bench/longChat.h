#pragma once

#include "vandrel/game/login/Credentials.h"
#include "vandrel/ui/hud/friends/ChatWindow.h"

#include <iterator>
#include <optional>
#include <string>
#include <utility>
#include <vector>

/// Two people who have known each other for long.
class LongTalk : public vandrel::Talk {
public:
    explicit LongTalk(int messages) {
        constexpr const char* says[] = {
            "Parade at noon?", "Which one? I have a copy.", "Привет! Как дела?",
            "My snail would like to know whether your street is closed to snails, pls"};
        std::vector<vandrel::ChatMessage> page;
        double time = 0;
        for (int i = 0; i < messages; ++i) {
            time -= i % 10 == 0 ? 3600 : 10;
            page.push_back({.userId = i % 3 == 0 ? vandrel::credentials().getUserId() : "friend",
                            .text = std::to_string(i) + " " + says[i % std::size(says)],
                            .time = time});
        }
        const std::size_t length = page.size();
        _conversation.setElements({.messages = std::move(page), .length = length});
    }

    [[nodiscard]] const std::optional<std::string>& getPartner() const override { return _partner; }
    [[nodiscard]] const vandrel::Conversation& getConversation() const override { return _conversation; }
    void requestHistory() override {}

private:
    [[nodiscard]] bool canSend() const override { return true; }
    void send(const std::string&) override {}

    std::optional<std::string> _partner = "friend";
    vandrel::Conversation _conversation;
};

/// Needs the strip of friends, from behind which it rises.
struct LongChat : vandrel::ChatWindow {
    explicit LongChat(vandrel::Talk& talk)
        : ChatWindow(
              talk,
              {.name = "Chat",
               .panel = {.file = "ui/friends/chat/chat_window.json",
                         .strings = {{"FRIENDS_NAME", "Juno"}, {"GIFT", ""}, {"POKE", ""}, {"VISIT", ""}}},
               .messages = std::make_shared<vandrel::ChatScrollAdapter>(
                   talk, vandrel::ChatScrollAdapter::Look{.file = "ui/friends/chat/chat_text_box.json",
                                                          .origin = 340,
                                                          .font = "chat",
                                                          .mostLetters = 50,
                                                          .mostOwnLetters = 50}),
               .left = -340,
               .top = 1250,
               .width = 685}) {}
};
