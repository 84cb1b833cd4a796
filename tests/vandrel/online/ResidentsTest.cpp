#include "vandrel/game/friends/Outbox.h"
#include "vandrel/game/friends/movingIn.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/Structure.h"
#include "vandrel/game/online/ServerListener.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/game/player/people/FriendMarks.h"
#include "vandrel/game/player/people/PlayerLookup.h"
#include "vandrel/online/OnlineTest.h"

#include <memory>
#include <string>
#include <vector>

namespace vandrel {
namespace {

/// Players sit down at one town hall in turns. Each city has a home.
class OnlineResidentsTest : public OnlineTest {
protected:
    static constexpr Cell home{10, 40};
    const QuizAnswer answer{"space", 2};

    void SetUp() override {
        quarlo::events().listen<NoteArrived>([this](const NoteArrived& arrived) {
            notes.push_back(arrived.note);
            return quarlo::Events::Then::listenOn;
        });
        play("invited");
        earn(1);
        invited = credentials().getUserId();
        play("inviting");
        earn(1);
        inviting = credentials().getUserId();
    }
    /// The game that ran until now is killed.
    void play(const std::string& device) {
        kill();
        notes.clear();
        sitDownAt(device);
        launch();
        ASSERT_TRUE(plays());
    }
    [[nodiscard]] bool isNoteThere() {
        return until([this] { return !notes.empty(); });
    }
    /// After all that the server has to tell.
    [[nodiscard]] bool isNothingThere() {
        bool hasAnswered = false;
        ServerListener server;
        server.on(ServerEvents::NOTIFICATIONS, [&](const auto&) { hasAnswered = true; });
        inbox().fetch();
        return until([&] { return hasAnswered; }) && notes.empty();
    }
    /// Nothing that happens from now on is kept.
    void stopSaving() { savingHold = getSyncController().holdSaving(); }
    void invite() {
        Candidate stranger{invited, {}};
        bool isFound = false;
        PlayerLookup lookup;
        lookup.find({invited}, [&](const PlayerLookup::Records& found) {
            isFound = found.contains(invited);
            if (isFound) stranger.record = found.at(invited);
        });
        ASSERT_TRUE(until([&] { return isFound; }));
        const auto house = findFreeHome();
        ASSERT_NE(house, nullptr);
        inviteStranger(*house, stranger, answer);
        EXPECT_EQ(findFreeHome(), nullptr);
        earn(1);
    }

    std::string invited, inviting;
    quarlo::Hold savingHold;
    std::vector<std::shared_ptr<const Note>> notes;
};

TEST_F(OnlineResidentsTest, AStrangerMovesInAndBothArePaidOnceWheneverTheGamesEnd) {
    const double bonus = tables().misc.friendQuizBonus;
    ASSERT_GT(bonus, 0);
    invite();

    play("invited");
    const double invitedsCoins = wallet().getCoins();
    for (const bool isKilled : {true, false}) {
        EXPECT_EQ(wallet().getCoins(), invitedsCoins);
        ASSERT_TRUE(isNoteThere());
        ASSERT_EQ(readQuizAnswer(notes.front()->content), answer);
        if (isKilled) stopSaving();
        EXPECT_TRUE(answerInvitation(*notes.front(), answer, answer.answer));
        EXPECT_EQ(wallet().getCoins(), invitedsCoins + bonus);
        if (!isKilled) earn(0);
        play("invited");
    }
    EXPECT_EQ(wallet().getCoins(), invitedsCoins + bonus);
    EXPECT_TRUE(isNothingThere());

    play("inviting");
    const double invitingsCoins = wallet().getCoins();
    EXPECT_EQ(city().structureAt(home)->getResident().getFriend(), invited);
    friendManager().refreshFriends();
    ASSERT_TRUE(until([this] { return friendManager().getFriend(invited) != nullptr; }));
    for (const bool isKilled : {true, false}) {
        EXPECT_EQ(wallet().getCoins(), invitingsCoins);
        ASSERT_TRUE(isNoteThere());
        EXPECT_EQ(notes.size(), 1u);
        if (isKilled) stopSaving();
        EXPECT_EQ(hearQuizReply(*notes.front()), true);
        EXPECT_EQ(wallet().getCoins(), invitingsCoins + bonus);
        if (!isKilled) earn(0);
        play("inviting");
    }
    EXPECT_EQ(wallet().getCoins(), invitingsCoins + bonus);
    EXPECT_TRUE(isNothingThere());
}

TEST_F(OnlineResidentsTest, StrangersWhoPickEachOtherLiveOnceInEachTown) {
    invite();
    EXPECT_EQ(moveInInviter({invited, {}}), city().structureAt(home));
}

TEST_F(OnlineResidentsTest, AnInvitationWrittenWithoutAConnectionArrivesLater) {
    townhall->wish("cut everybody");
    ASSERT_TRUE(until([] { return gameClient().isOffline(); }));
    inviteStranger(*findFreeHome(), {invited, {}}, answer);

    play("inviting");
    ASSERT_TRUE(until([] { return outbox().isEmpty(); }));
    play("invited");
    ASSERT_TRUE(isNoteThere());
    EXPECT_EQ(readQuizAnswer(notes.front()->content), answer);
}

TEST_F(OnlineResidentsTest, AFullMailboxIsLeftInPeaceForLongerAndLonger) {
    int refusals = 0;
    ServerListener server;
    server.on(ServerEvents::ERROR, [&](const auto&) { ++refusals; });
    townhall->wish("refuse postNotification TooMany 100");
    inviteStranger(*findFreeHome(), {invited, {}}, answer);
    for (int second = 0; second < 300; ++second) {
        runFrames(1, 1);
        ASSERT_TRUE(isAllAnswered());
    }
    EXPECT_GE(refusals, 3);
    EXPECT_LE(refusals, 6);
    townhall->wish("refuse postNotification TooMany 0");
    EXPECT_TRUE(until([] { return outbox().isEmpty(); }, 1)) << "and gets the note in the end";
}

TEST_F(OnlineResidentsTest, AStrangersManyNotesBringOneQuestionAndOnePrize) {
    const auto post = [this](const char* type, const pelk::Json& content) {
        bool isPosted = false;
        ServerListener server;
        server.on(ServerEvents::NOTIFICATION_POSTED, [&](const auto&) { isPosted = true; });
        gameClient().postNotification(type, invited, content);
        ASSERT_TRUE(until([&] { return isPosted; }));
    };
    for (int i = 0; i < 3; ++i) post(Note::Types::AddedAsResident, noteOf(answer));

    play("invited");
    const double coins = wallet().getCoins(), bonus = tables().misc.friendQuizBonus;
    ASSERT_TRUE(until([&] { return notes.size() == 3; }));
    for (const auto& note : notes) EXPECT_TRUE(answerInvitation(*note, answer, answer.answer));
    EXPECT_TRUE(friendMarks().wasAskedBy(inviting));
    EXPECT_EQ(wallet().getCoins(), coins + bonus);
}

TEST_F(OnlineResidentsTest, ForgedAndRepeatedRepliesPayNothing) {
    invite();
    struct Case {
        const char* name;
        const char* device;
        pelk::Json content;
        std::optional<bool> heard;
    };
    const Case cases[] = {
        {"from somebody who was never invited", "forger", {{"sameAnswer", true}}, {}},
        {"without an answer", "invited", {{"sameAnswer", "yes"}}, {}},
        {"the true one", "invited", {{"sameAnswer", true}}, true},
        {"again", "invited", {{"sameAnswer", true}}, {}},
        {"no list where one is expected", "invited", {1, 2}, {}},
    };
    for (const Case& c : cases) {
        play(c.device);
        bool isPosted = false;
        ServerListener server;
        server.on(ServerEvents::NOTIFICATION_POSTED, [&](const auto&) { isPosted = true; });
        gameClient().postNotification(Note::Types::AddedAsResidentReply, inviting, c.content);
        ASSERT_TRUE(until([&] { return isPosted; })) << c.name;

        play("inviting");
        const double coins = wallet().getCoins();
        ASSERT_TRUE(isNoteThere()) << c.name;
        EXPECT_EQ(hearQuizReply(*notes.front()), c.heard) << c.name;
        EXPECT_EQ(wallet().getCoins(), coins + (c.heard ? tables().misc.friendQuizBonus : 0)) << c.name;
        earn(0);
    }
}

}  // namespace
}  // namespace vandrel
