#include "vandrel/game/friends/Chats.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/online/OnlineTest.h"
#include "vandrel/online/OtherPlayer.h"

#include <algorithm>
#include <set>
#include <utility>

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
    void say(const std::string& text) {
        ASSERT_TRUE(until([&] { return chats().say(text); }));
    }
    void talk() {
        chats().open(other->userId);
        say("Hello!");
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

    void collectReturned() {
        quarlo::events().listen<ReturnedWords>([this](const ReturnedWords& words) {
            returned += words.text + "|";
            return quarlo::Events::Then::listenOn;
        });
    }

    std::string returned;  ///< what the server didn't take
    std::optional<OtherPlayer> other;
    std::string chatId;
};

TEST_F(ChatsTest, EachMessageStandsOnceInItsOwnChat) {
    meet("ann");
    now += 10;  // what is said is dated here when the server has confirmed it
    talk();
    bool isTurned = false;
    gameClient().on(ServerEvents::CHAT_MESSAGES, [&](const Json&) { isTurned = true; });
    chats().requestHistory();
    ASSERT_TRUE(until([&] { return isTurned; }));
    EXPECT_EQ(lines(), "Hello!|") << "the server has it under an earlier time";
    // Confirmations name the chat, not the message.
    say("One.");
    say("Two.");
    ASSERT_TRUE(until([&] { return lines() == "Two.|One.|Hello!|"; }));
    hear("Three!");
    ASSERT_TRUE(until([&] { return lines() == "Three!|Two.|One.|Hello!|"; }));
    bool isReadUp = false;
    gameClient().on(ServerEvents::CHAT_MESSAGES, [&](const Json&) { isReadUp = true; });
    ASSERT_TRUE(until([&] { return isReadUp; }));
    EXPECT_EQ(lines(), "Three!|Two.|One.|Hello!|") << "the newest page comes again when it is read";

    OtherPlayer bob(townhall->url(), "bob");
    ASSERT_TRUE(until([&] { return bob.hasHeard("loggedIn"); }));
    say("Wait...");
    chats().open(bob.userId);
    EXPECT_EQ(lines(), "") << "what the former friend said";
    EXPECT_FALSE(chats().say("Hello, Bob!")) << "until the chat is there";
    say("Hello, Bob!");
    ASSERT_TRUE(until([&] { return other->heard["chatMessage"]["message"] == "Wait..."; }));
    hear("Are you there?");
    ASSERT_TRUE(until([&] { return lines() == "Hello, Bob!|"; }));

    ASSERT_TRUE(until([&] { return !chats().getUnread().empty(); }));
    EXPECT_EQ(chats().getUnread(), std::set<std::string>{other->userId});
    chats().open(other->userId);
    EXPECT_TRUE(chats().getUnread().empty());
    ASSERT_TRUE(until([&] { return lines().starts_with("Are you there?|Wait...|Three!|"); }));

    // Sent while the chat was opened, a message comes with the page and by itself.
    const double time = chats().getConversation().getMessages().front().time;
    const Json again = {{"chatid", chatId}, {"message", "Are you there?"}, {"date_ts", time}};
    townhall->wish("send " + credentials().getUserId() + " chatMessage " + again.dump());
    hear("Hello?");
    ASSERT_TRUE(until([&] { return lines().starts_with("Hello?|"); }));
    EXPECT_TRUE(lines().starts_with("Hello?|Are you there?|Wait...|")) << lines();
}

TEST_F(ChatsTest, EachMessageStandsOnceWhateverTheDevicesClockShows) {
    meet("mia");
    struct Case {
        const char* name;
        double secondsAhead;
        bool breaks;
    };
    const Case cases[] = {
        {"fast", 30, false},
        {"fast, and the line breaks", 30, true},
        {"slow", -30, false},
        {"slow, and the line breaks", -30, true},
    };
    for (const Case& c : cases) {
        other.emplace(townhall->url(), c.name);
        ASSERT_TRUE(until([&] { return other->hasHeard("loggedIn"); }));
        now += c.secondsAhead;
        talk();
        hear("Hi!");
        ASSERT_TRUE(until([&] { return lines() == "Hi!|Hello!|"; }));
        say("Bye.");
        const std::string all = "Bye.|Hi!|Hello!|";
        ASSERT_TRUE(until([&] { return lines() == all; }));
        if (c.breaks) {
            ASSERT_TRUE(breakLine());
        }
        for (int page = 0; page < 2; ++page) {
            chats().requestHistory();
            ASSERT_TRUE(isAllAnswered());
        }
        EXPECT_EQ(lines(), all) << c.name;
        now -= c.secondsAhead;
    }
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
    townhall->wish("delay chatMessages 0.5");
    chats().requestHistory();
    ASSERT_TRUE(isAllAnswered()) << "but for the older page";
    chats().close();
    chats().open(other->userId);
    const auto newest = [] { return chats().getConversation().getMessages().front().text; };
    ASSERT_TRUE(until([&] { return count() == 20 && newest() == "50"; })) << "an older page was on its way";
    townhall->wish("delay chatMessages 0");
    gameClient().getChatMessages(chatId, 20, now + 60);
    chats().requestHistory();
    ASSERT_TRUE(until([&] { return count() == 40; })) << "the newest page comes again just before it";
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

    // The line breaks while somebody reads there.
    ASSERT_TRUE(isAllAnswered());
    bool hasChanged = false;
    quarlo::events().listen<ChangedConversation>([&](const auto&) {
        hasChanged = true;
        return quarlo::Events::Then::listenOn;
    });
    ASSERT_TRUE(breakLine());
    EXPECT_FALSE(hasChanged) << "the list would jump to its end";
    hear("Are you there?");
    EXPECT_TRUE(until([&] { return count() == 52; }));
}

TEST_F(ChatsTest, WhoeverComesBackBeforeAnOlderPageReadsTheNewestMessages) {
    meet("pia");
    talk();
    struct Case {
        const char* name;
        int said;
        bool goesOn;
        std::string newest;
    };
    const Case cases[] = {
        {"a short chat has nothing older", 3, false, "3|2|1|Hello!|"},
        {"the friend goes on writing", 30, true, "Are you there?|30|29|28|"},
    };
    for (const Case& c : cases) {
        for (int i = 1; i <= c.said; ++i) hear(std::to_string(i));
        const std::string last = std::to_string(c.said) + "|";
        ASSERT_TRUE(until([&] { return lines().starts_with(last); })) << c.name;
        chats().close();
        chats().open(other->userId);
        ASSERT_TRUE(until([&] { return lines().starts_with(last); }) && isAllAnswered()) << c.name;
        townhall->wish("delay chatMessages 0.3");
        chats().requestHistory();
        chats().close();
        chats().open(other->userId);
        if (c.goesOn) hear("Are you there?");
        EXPECT_TRUE(until([&] { return lines().starts_with(c.newest); })) << c.name << ": " << lines();
        townhall->wish("delay chatMessages 0");
    }
}

TEST_F(ChatsTest, PagesWithNothingToReadAreNotTheEnd) {
    meet("kim");
    talk();
    chats().close();
    Json marks = Json::array();
    for (int i = 0; i < 15; ++i)
        marks.push_back({{"message", "\u202E"}, {"senderid", other->userId}, {"date_ts", now + 100 - i}});
    const Json page = {{"chatid", chatId}, {"messages", marks}};
    townhall->wish("replace chatMessages " + page.dump());
    chats().open(other->userId);
    EXPECT_TRUE(until([&] { return lines() == "Hello!|"; }));
}

TEST_F(ChatsTest, WhoeverBeginsAChatIsKnownAtOnce) {
    meet("lou");
    std::string sender;
    quarlo::events().listen<ReceivedChatMessage>([&](const ReceivedChatMessage& received) {
        sender = received.friendId;
        return quarlo::Events::Then::listenOn;
    });
    other->say("openChat", {{"receiverid", credentials().getUserId()}});
    ASSERT_TRUE(until([&] { return other->hasHeard("openedChat"); }));
    chatId = other->heard["openedChat"]["chatid"];
    hear("Hello!");
    ASSERT_TRUE(until([&] { return !sender.empty(); }));
    EXPECT_EQ(sender, other->userId);
    EXPECT_EQ(chats().getUnread(), std::set<std::string>{other->userId});
    EXPECT_FALSE(chats().hasFriendWritten()) << "no strip shows strangers";
    const Json friends = {{"friends", {{other->userId, {{"name", "Lou"}}}}}};
    friendManager().deserialize(quarlo::SavedRecord(friends));
    EXPECT_TRUE(chats().hasFriendWritten());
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

TEST_F(ChatsTest, WhatTheServerDoesNotHaveGoesBackToThePlayer) {
    meet("eve");
    talk();
    collectReturned();
    EXPECT_FALSE(chats().say(" \n"));
    // It arrives, and nobody hears of it.
    townhall->wish("drop sentChatMessage");
    say("One.");
    ASSERT_TRUE(until([&] { return other->heard["chatMessage"]["message"] == "One."; }));
    townhall->wish("cut " + credentials().getUserId());
    ASSERT_TRUE(until([&] { return !gameClient().isLoggedIn(); }));
    EXPECT_FALSE(chats().say("Two."));
    ASSERT_TRUE(until([&] { return lines() == "One.|Hello!|"; }, hurried));
    EXPECT_EQ(returned, "");

    townhall->wish("refuse sendChatMessage TooMany");
    say("Three.");
    ASSERT_TRUE(until([&] { return returned == "Three.|"; }));

    // Nobody is there to take it.
    townhall->kill();
    EXPECT_TRUE(chats().say("Four.")) << "the line's end is noticed later";
    townhall->open();
    ASSERT_TRUE(until([&] { return returned == "Three.|Four.|"; }, hurried));
    EXPECT_EQ(lines(), "One.|Hello!|");

    // The player has left the chat before that was clear.
    townhall->kill();
    EXPECT_TRUE(chats().say("Five."));
    chats().close();
    townhall->open();
    ASSERT_TRUE(until([] { return !gameClient().isLoggedIn(); }, hurried));
    ASSERT_TRUE(until([] { return gameClient().isLoggedIn(); }, hurried));
    chats().open(other->userId);
    ASSERT_TRUE(until([&] { return returned == "Three.|Four.|Five.|"; }, hurried));
}

TEST_F(ChatsTest, FriendsTalkOnWhenTheServerHasForgottenTheirChat) {
    meet("lea");
    townhall->makeCopy();
    talk();
    collectReturned();
    townhall->kill();
    EXPECT_TRUE(chats().say("One."));
    townhall->takeCopy();
    townhall->open();
    ASSERT_TRUE(until([&] { return returned == "One.|"; }, hurried));
    EXPECT_EQ(lines(), "") << "as the server has it";
    say("Two.");
    ASSERT_TRUE(until([&] { return lines() == "Two.|"; }));
}

TEST_F(ChatsTest, AChatThatWasReadStaysRead) {
    meet("fay");
    talk();
    chats().close();
    hear("One");
    hear("Two");
    ASSERT_TRUE(until([&] { return chats().getUnread() == std::set<std::string>{other->userId}; }));
    // The server tells of them once more, although they are being read.
    chats().refresh();
    chats().open(other->userId);
    hear("Three");
    ASSERT_TRUE(until([&] { return lines().starts_with("Three|Two|"); }));
    bool isAnswered = false;
    const auto refresh = [&] {
        isAnswered = false;
        gameClient().on(ServerEvents::CHATS, [&](const Json&) { isAnswered = true; });
        chats().refresh();
    };
    const auto hasNobodyWritten = [&] {
        return until([&] { return isAnswered; }) && chats().getUnread().empty();
    };
    refresh();
    chats().close();
    EXPECT_TRUE(hasNobodyWritten());
    refresh();
    EXPECT_TRUE(hasNobodyWritten());

    chats().open(other->userId);
    ASSERT_TRUE(until([&] { return lines().starts_with("Three|"); }));
    hear("Four");
    ASSERT_TRUE(until([&] { return lines().starts_with("Four|"); }));
    gameClient().on(ServerEvents::CHAT_MESSAGES, [&](const Json&) { isAnswered = false; });
    ASSERT_TRUE(until([&] { return !isAnswered; }));
    kill();
    launch();
    ASSERT_TRUE(plays());
    refresh();
    EXPECT_TRUE(hasNobodyWritten()) << "the game ended while the chat was open";
}

TEST_F(ChatsTest, WhoComesBackHearsWhoHasWrittenMeanwhile) {
    meet("hal");
    talk();
    chats().close();
    townhall->wish("cut " + credentials().getUserId());
    ASSERT_TRUE(until([] { return !gameClient().isLoggedIn(); }));
    hear("Are you there?");
    EXPECT_TRUE(until([&] { return chats().getUnread() == std::set<std::string>{other->userId}; }, hurried));
}

TEST_F(ChatsTest, WhatHasArrivedLongAgoDoesNotComeBack) {
    meet("ida");
    talk();
    collectReturned();
    townhall->wish("drop sentChatMessage");
    say("One.");
    ASSERT_TRUE(until([&] { return other->heard["chatMessage"]["message"] == "One."; }));
    chats().close();
    townhall->wish("cut " + credentials().getUserId());
    ASSERT_TRUE(until([] { return !gameClient().isLoggedIn(); }));
    for (int i = 0; i < 30; ++i) hear("Two!");
    ASSERT_TRUE(until([] { return gameClient().isLoggedIn(); }, hurried));
    chats().open(other->userId);
    ASSERT_TRUE(until([&] { return lines().starts_with("Two!|"); }));
    EXPECT_EQ(returned, "");
}

TEST_F(ChatsTest, AnotherAccountHasAChatOfItsOwnWithTheSameFriend) {
    meet("gil");
    const auto changeAccount = [this] {
        const std::string former = credentials().getUserId();
        townhall->wish("refuse login InvalidCreds 3");
        townhall->wish("cut " + former);
        return until([&] { return gameClient().isLoggedIn() && credentials().getUserId() != former; },
                     hurried);
    };
    talk();
    chats().close();
    ASSERT_TRUE(changeAccount());
    chats().open(other->userId);
    say("It's me again!");
    ASSERT_TRUE(until([&] { return lines() == "It's me again!|"; }));
    const std::string former = std::exchange(chatId, other->heard["chatMessage"]["chatid"]);
    EXPECT_NE(chatId, former);

    hear("Who?");
    ASSERT_TRUE(until([&] { return lines() == "Who?|It's me again!|"; }));
    ASSERT_TRUE(changeAccount());
    say("Me!");
    ASSERT_TRUE(until([&] { return lines().starts_with("Me!|"); }));
    EXPECT_EQ(lines(), "Me!|") << "the chat was open";
}

TEST_F(ChatsTest, InvitationsBeginAChatWhateverIsLostOnTheWay) {
    meet("jo");
    const auto invite = [&](const std::string& clubId) {
        chats().invite(other->userId, "Join " + clubId, {.clubId = clubId});
    };
    townhall->wish("drop openedChat 2");
    invite("c1");
    invite("c2");
    ASSERT_TRUE(isAllAnswered());
    other->say("openChat", {{"receiverid", credentials().getUserId()}});
    ASSERT_TRUE(until([&] { return other->hasHeard("openedChat"); }));
    chatId = other->heard["openedChat"]["chatid"];
    townhall->wish("cut " + credentials().getUserId());
    ASSERT_TRUE(until([] { return !gameClient().isLoggedIn(); }));
    hear("Hello!");
    ASSERT_TRUE(until([&] { return other->hasHeard("chatMessage"); }, hurried));
    EXPECT_EQ(chats().getUnread(), std::set<std::string>{other->userId}) << "nobody has read it";
    chats().open(other->userId);
    ASSERT_TRUE(until([&] { return lines() == "Join c2|Join c1|Hello!|"; })) << lines();

    // The line is dead, which is noticed later.
    townhall->kill();
    invite("c3");
    townhall->open();
    EXPECT_TRUE(until([&] { return lines() == "Join c3|Join c2|Join c1|Hello!|"; }, hurried)) << lines();
}

TEST_F(ChatsTest, EveryFormOfAMessageIsRead) {
    struct Case {
        const char* name;
        Json record;
        std::string userId, text;
    };
    const Case cases[] = {
        {"as friends' chats have it", {{"message", "Hi"}, {"senderid", "ann"}}, "ann", "Hi"},
        {"as clubs have it", {{"message", "Hi"}, {"userid", "bob"}}, "bob", "Hi"},
        {"the text in a record", {{"message", {{"message", "Hi"}}}, {"userid", "bob"}}, "bob", "Hi"},
    };
    Json page = Json::array({{{"senderid", "nobody says nothing"}, {"date_ts", 5}}});
    for (const Case& c : cases) {
        page.push_back(c.record);
        page.back()["date_ts"] = 5;
    }
    const auto answer = ServerDataValidator::validate(
        {{"chatid", "c"}, {"messages", page}}, ServerEvents::schemas().at(ServerEvents::CHAT_MESSAGES));
    ASSERT_TRUE(answer.status) << answer.msg;
    const std::vector<ChatMessage> messages = readChatPage(answer.data["messages"]).messages;
    ASSERT_EQ(messages.size(), std::size(cases));
    for (std::size_t i = 0; i < messages.size(); ++i) {
        EXPECT_EQ(messages[i].userId, cases[i].userId) << cases[i].name;
        EXPECT_EQ(messages[i].text, cases[i].text) << cases[i].name;
    }
}

}  // namespace
}  // namespace vandrel
