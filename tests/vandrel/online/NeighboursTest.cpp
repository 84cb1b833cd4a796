#include "vandrel/game/clubs/FriendsClub.h"
#include "vandrel/game/friends/Chats.h"
#include "vandrel/game/friends/Inbox.h"
#include "vandrel/online/OnlineTest.h"

namespace vandrel {
namespace {

/// The town hall's neighbours do by themselves what friends do.
class OnlineNeighboursTest : public OnlineTest {
protected:
    void SetUp() override {
        launch();
        ASSERT_TRUE(plays());
        earn(1);
    }
};

TEST_F(OnlineNeighboursTest, TheirParadeLeavesFunAtHomeOnce) {
    const auto fun = [] {
        double sum = 0;
        for (const auto& structure : city().getMapObjects()) {
            if (const auto* house = dynamic_cast<const Building*>(structure.get()))
                sum += house->getFun().current;
        }
        return sum;
    };
    const double before = fun();
    townhall->wish("neighbour everybody leadParade");
    // Notes are told when the city is loaded, and it takes the neighbour a moment to write.
    ASSERT_TRUE(until([&, frames = 0]() mutable {
        if (++frames % 100 == 0) inbox().fetch();
        return message && message->title.get() == "Parade!";
    }));
    EXPECT_GT(fun(), before);

    earn(1);
    kill();
    launch();
    bool isAsked = false;
    gameClient().on(ServerEvents::NOTIFICATIONS, [&](const pelk::Json&) { isAsked = true; });
    ASSERT_TRUE(until([&] { return isAsked; }));
    EXPECT_FALSE(message);
}

TEST_F(OnlineNeighboursTest, TheyInviteToTheirClubAndAnswer) {
    std::optional<ReceivedChatMessage> received;
    quarlo::events().listen<ReceivedChatMessage>([&](const ReceivedChatMessage& message) {
        if (message.invitation) received = message;
        return quarlo::Events::Then::listenOn;
    });
    townhall->wish("neighbour everybody inviteToClub");
    ASSERT_TRUE(until([&] { return received.has_value(); }));
    const ClubInvitation& invitation = *received->invitation;
    gameClient().joinClub(invitation.clubId);
    ASSERT_TRUE(until([&] { return clubs().getClubData(invitation.clubId) != nullptr; }));
    EXPECT_EQ(clubs().getClubData(invitation.clubId)->name, invitation.clubName);

    chats().open(invitation.inviterId);
    const auto& messages = chats().getConversation().getMessages();
    ASSERT_TRUE(until([&] { return messages.size() == 1; }));
    ASSERT_TRUE(until([] { return chats().say("Hello!"); }));
    ASSERT_TRUE(until([&] { return messages.size() == 3; }));
    EXPECT_EQ(messages.front().userId, invitation.inviterId);
}

}  // namespace
}  // namespace vandrel
