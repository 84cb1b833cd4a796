#include "vandrel/game/friends/Chats.h"
#include "vandrel/online/OnlineTest.h"
#include "vandrel/online/OtherPlayer.h"

#include <algorithm>
#include <set>

namespace vandrel {
namespace {

using pelk::Json;

class ChatsTest : public OnlineTest {
protected:
    void meet(const std::string& device) {
        launch();
        ASSERT_TRUE(plays());
        other.emplace(townhall->url(), device);
        ASSERT_TRUE(until([&] { return other->hasHeard("loggedIn"); }));
    }
    void talk() {
        chats().open(other->userId);
        ASSERT_TRUE(until([&] { return chats().say("Hello!"); }));
        ASSERT_TRUE(until([&] { return other->hasHeard("chatMessage"); }));
        chatId = other->heard["chatMessage"]["chatid"];
        ASSERT_TRUE(until([&] { return lines() == "Hello!|"; }));
    }
    /// The newest first.
    [[nodiscard]] static std::string lines() {
        std::string all;
        for (const ChatMessage& message : chats().getConversation().getMessages()) all += message.text + "|";
        return all;
    }
    void hear(const std::string& text, const Json& data = {}) {
        Json payload = {{"chatid", chatId}, {"message", text}};
        if (!data.is_null()) payload["data"] = data;
        other->say("sendChatMessage", payload);
    }

    std::optional<OtherPlayer> other;
    std::string chatId;
};

TEST_F(ChatsTest, EachMessageStandsOnceInItsOwnChat) {
    meet("ann");
    talk();
    // Confirmations name the chat, not the message.
    ASSERT_TRUE(chats().say("One."));
    ASSERT_TRUE(chats().say("Two."));
    ASSERT_TRUE(until([&] { return lines() == "Two.|One.|Hello!|"; }));
    hear("Three!");
    ASSERT_TRUE(until([&] { return lines() == "Three!|Two.|One.|Hello!|"; }));

    OtherPlayer bob(townhall->url(), "bob");
    ASSERT_TRUE(until([&] { return bob.hasHeard("loggedIn"); }));
    ASSERT_TRUE(chats().say("Wait..."));
    chats().open(bob.userId);
    EXPECT_EQ(lines(), "") << "what the former friend said";
    EXPECT_FALSE(chats().say("Too early")) << "the text stays the player's";
    hear("Are you there?");
    ASSERT_TRUE(until([&] { return chats().say("Hello, Bob!"); }));
    ASSERT_TRUE(until([&] { return lines() == "Hello, Bob!|"; }));

    EXPECT_EQ(chats().getUnread(), std::set{other->userId});
    chats().open(other->userId);
    EXPECT_TRUE(chats().getUnread().empty());
    ASSERT_TRUE(until([&] { return lines().starts_with("Are you there?|Wait...|Three!|"); }));
}

TEST_F(ChatsTest, OlderMessagesComePageByPage) {
    meet("cleo");
    talk();
    for (int i = 1; i <= 50; ++i) hear(std::to_string(i));
    const auto count = [] { return chats().getConversation().getMessages().size(); };
    ASSERT_TRUE(until([&] { return count() == 51; }));
    chats().close();
    chats().open(other->userId);
    ASSERT_TRUE(until([&] { return count() == 20; }));
    townhall->wish("drop chatMessages");
    chats().requestHistory();
    chats().requestHistory();
    ASSERT_TRUE(until([&] {
        now += 0.1;
        chats().requestHistory();
        return count() == 51;
    })) << "a lost page is asked for again";
    const auto& messages = chats().getConversation().getMessages();
    EXPECT_TRUE(std::ranges::is_sorted(messages, std::ranges::greater(), &ChatMessage::time));
    EXPECT_EQ(messages.back().text, "Hello!");
}

TEST_F(ChatsTest, WhatStrangersSendIsReadWithCare) {
    meet("dora");
    talk();
    std::optional<ClubInvitation> invitation;
    quarlo::events().listen<ReceivedChatMessage>([&](const ReceivedChatMessage& received) {
        invitation = received.invitation;
        return quarlo::Events::Then::listenOn;
    });
    const Json club = {{"clubid", "c1"}, {"clubName", "Snails"}, {"billboardStyle", 77}};
    const auto with = [&](const char* key, const Json& value) {
        Json data = club;
        data[key] = value;
        return data;
    };
    struct Case {
        const char* name;
        std::string text;
        Json data;
        std::string shown;
        bool invites;
    };
    const Case cases[] = {
        {"a long text is cut", std::string(500, 'x'), {}, std::string(200, 'x'), false},
        {"it turns no letters around", "abc\u202E!", {}, "abc!", false},
        {"it is one line", "a\n\n\nb", {}, "a   b", false},
        {"an invitation with a style that doesn't exist", "Come!", club, "Come!", true},
        {"an invitation to nowhere", "Where?", with("clubid", 5), "Where?", false},
        {"in somebody else's name", "Not me!", with("inviterId", "somebody"), "Not me!", false},
    };
    for (const Case& c : cases) {
        hear(c.text, c.data);
        ASSERT_TRUE(until([&] { return lines().starts_with(c.shown + "|"); })) << c.name;
        EXPECT_EQ(invitation.has_value(), c.invites) << c.name;
        if (invitation) {
            EXPECT_EQ(invitation->billboardStyle, 1) << c.name;
        }
    }
}

TEST_F(ChatsTest, WithoutAConnectionNothingIsSentAndNothingLost) {
    meet("eve");
    talk();
    townhall->wish("cut everybody");
    ASSERT_TRUE(until([&] { return !gameClient().isLoggedIn(); }));
    EXPECT_FALSE(chats().say("Anybody?"));
    ASSERT_TRUE(until([&] { return gameClient().isLoggedIn(); }, 1));
    EXPECT_TRUE(chats().say("Anybody?"));
    ASSERT_TRUE(until([&] { return lines() == "Anybody?|Hello!|"; }));
}

}  // namespace
}  // namespace vandrel
