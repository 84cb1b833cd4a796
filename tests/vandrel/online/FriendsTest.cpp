#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/clubs/ClubChat.h"
#include "vandrel/game/clubs/FriendsClub.h"
#include "vandrel/game/friends/ChatSquare.h"
#include "vandrel/game/friends/Inbox.h"
#include "vandrel/game/map/MapUnits.h"
#include "vandrel/game/map/peeps/Peep.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/game/player/people/Memberships.h"
#include "vandrel/online/OnlineTest.h"

#include <algorithm>
#include <map>
#include <set>

namespace vandrel {
namespace {

using pelk::Json;

class OnlineFriendsTest : public OnlineTest {
protected:
    void play() {
        launch();
        ASSERT_TRUE(plays());
        ASSERT_TRUE(until([] { return !friends().getFriends().empty(); })) << "the game asks by itself";
        quarlo::events().listen({FriendManager::FRIENDS_REFRESH}, [this](const quarlo::Event&) {
            ++refreshes;
            return quarlo::Events::Then::listenOn;
        });
    }
    [[nodiscard]] static FriendManager& friends() { return friendManager(); }
    [[nodiscard]] bool refresh() {
        const int before = refreshes;
        friends().refreshFriends();
        return until([&] { return refreshes > before; });
    }
    /// The next time somebody asks.
    void tellFriends(int count) {
        Json list = Json::array();
        for (int i = 0; i < count; ++i) list.push_back({{"userid", "friend" + std::to_string(i)}});
        townhall->wish("replace friends " + Json{{"list", list}}.dump());
    }
    /// The neighbour who has a club.
    [[nodiscard]] static std::string flora() {
        for (const auto& [userId, record] : friends().getFriends()) {
            if (record.name == "Flora Finkel") return userId;
        }
        return "";
    }

    int refreshes = 0;
};

TEST_F(OnlineFriendsTest, TheNeighboursAreKnownAlsoAfterARestartWithoutTheServer) {
    play();
    bool isTurning = false;
    screens().spinner = {.show = [&] { isTurning = true; }, .hide = [&] { isTurning = false; }};
    friends().refreshFriends();
    EXPECT_TRUE(isTurning);
    ASSERT_TRUE(until([&] { return refreshes > 0; }));
    EXPECT_FALSE(isTurning);
    const std::string userId = flora();
    ASSERT_NE(userId, "");
    EXPECT_EQ(friends().getFriend(userId)->level, 14);
    EXPECT_EQ(friends().getFriend(userId)->avatar.parts.at("hair"), "hair_11");
    earn(1);
    kill();
    framework.config.game.server.url.clear();
    launch();
    ASSERT_TRUE(plays());
    EXPECT_EQ(flora(), userId);
}

TEST_F(OnlineFriendsTest, AThousandFriendsComeInPages) {
    play();
    tellFriends(1000);
    ASSERT_TRUE(refresh());
    EXPECT_EQ(friends().getFriends().size(), 1000u);
    tellFriends(3);
    ASSERT_TRUE(refresh());
    EXPECT_EQ(friends().getFriends().size(), 3u);
    tellFriends(0);
    friends().refreshFriends();
    ASSERT_TRUE(until([&] { return friends().getFriends().empty(); }));

    const int before = refreshes;
    friends().refreshFriends();
    friends().dropRefresh();
    ASSERT_TRUE(isAllAnswered());
    EXPECT_EQ(refreshes, before) << "nobody waits for it any more";
}

TEST_F(OnlineFriendsTest, StrollOnTheSquareOnceTheServerHasNamedThem) {
    play();
    const auto strollers = [] {
        const auto& units = mapUnits().getUnits();
        return std::ranges::count_if(units, [](const auto& unit) {
            const auto peep = std::dynamic_pointer_cast<Peep>(unit);
            return peep && peep->hasLimitedWalkSpace();
        });
    };
    tablesToChange().map.friendWalkSpace = {{5, 40}, {5, 41}};
    tellFriends(30);
    ASSERT_TRUE(refresh());
    EXPECT_EQ(strollers(), 20) << "so many come at a time";
    for (int i = 0; i < 30; ++i) getChatSquare().updateFriendPeeps();
    EXPECT_EQ(strollers(), 30);
    tellFriends(3);
    ASSERT_TRUE(refresh());
    EXPECT_EQ(strollers(), 3) << "the others are no friends any more";
    tellFriends(0);
    friends().refreshFriends();
    EXPECT_TRUE(until([&] { return strollers() == 0; }));
    tellFriends(3);
    friends().refreshFriends();
    friends().dropRefresh();
    EXPECT_TRUE(until([&] { return strollers() == 3; })) << "the list alone brings them, too";
    getChatSquare().setup();
    getChatSquare().updateFriendPeeps();
    EXPECT_EQ(strollers(), 3) << "who came before the city was ready doesn't come twice";
}

TEST_F(OnlineFriendsTest, ThoseOnTheSquareChangeClothesWhenTheirRecordsCome) {
    play();
    tablesToChange().map.friendWalkSpace = {{5, 40}, {5, 41}};
    // Whoever changes is a new figure.
    const auto strollers = [] {
        std::set<std::shared_ptr<Peep>> found;
        for (const auto& unit : mapUnits().getUnits()) {
            const auto peep = std::dynamic_pointer_cast<Peep>(unit);
            if (peep && peep->hasLimitedWalkSpace()) found.insert(peep);
        }
        return found;
    };
    tellFriends(2);
    friends().refreshFriends();
    friends().dropRefresh();
    ASSERT_TRUE(until([&] { return strollers().size() == 2; }));
    const auto unknown = strollers();
    tellFriends(2);
    ASSERT_TRUE(refresh());
    const auto known = strollers();
    EXPECT_EQ(known.size(), unknown.size());
    for (const auto& peep : known) EXPECT_FALSE(unknown.contains(peep));
    tellFriends(2);
    ASSERT_TRUE(refresh());
    EXPECT_EQ(strollers(), known) << "once";
}

TEST_F(OnlineFriendsTest, NotesThatNobodyCanAnswerDontKeepLaterOnesAway) {
    play();
    ASSERT_TRUE(isAllAnswered());
    Json list = Json::array();
    for (int i = 0; i < 60; ++i) {
        list.push_back({{"id", "n" + std::to_string(i)},
                        {"type", i < 59 ? "RequestParade" : "LaunchedFriendParade"},
                        {"originid", "gone"},
                        {"payload", "[]"}});
    }
    bool hasParadeCome = false;
    quarlo::events().listen<NoteArrived>([&](const NoteArrived& arrived) {
        hasParadeCome |= arrived.note->type == Note::Types::LaunchedFriendParade;
        return quarlo::Events::Then::listenOn;
    });
    int answers = 0;
    gameClient().on(ServerEvents::NOTIFICATIONS, [&](const Json&) { ++answers; });
    for (int fetch = 1; fetch <= 3; ++fetch) {
        townhall->wish("replace notifications " + Json{{"list", list}}.dump());
        answers = 0;
        inbox().fetch();
        ASSERT_TRUE(until([&] { return answers > 0; }));
        EXPECT_EQ(hasParadeCome, fetch == 3);
    }
}

TEST_F(OnlineFriendsTest, ALostAnswerDelaysThemOnly) {
    play();
    tellFriends(3);
    // The game may just be asking about the owners of clubs, too.
    townhall->wish("drop playersStates 100");
    friends().refreshFriends();
    ASSERT_TRUE(until([] { return friends().getFriends().empty(); })) << "the new list has come";
    ASSERT_TRUE(until([&] { return refreshes > 0; }, hurried)) << "nobody waits for ever";
    EXPECT_TRUE(friends().getFriends().empty());
    townhall->wish("drop playersStates 0");
    ASSERT_TRUE(refresh());
    EXPECT_NE(flora(), "");
}

TEST_F(OnlineFriendsTest, AClubIsFoundedJoinedAndLeft) {
    play();
    ASSERT_TRUE(refresh());
    const std::string friendId = flora();
    clubs().refresh();
    const auto& theirs = clubs().getFriendsClubs();
    const auto floras = std::ranges::find(theirs, friendId, &FriendsClub::FriendsClubs::friendId);
    ASSERT_TRUE(floras != theirs.end() && !floras->clubIds.empty());
    const std::string cakeClub = floras->clubIds.front();
    EXPECT_TRUE(clubs().isFriendInClub(friendId, cakeClub));
    ASSERT_TRUE(until([&] { return clubs().getClubData(cakeClub) != nullptr; }));
    EXPECT_EQ(clubs().getClubData(cakeClub)->name, "The Second Slice");
    EXPECT_EQ(clubs().getClubData(cakeClub)->billboard->text, "CAKE!");
    EXPECT_EQ(clubs().getMember(clubs().getClubData(cakeClub)->ownerId)->name, "Flora Finkel");

    const int members = clubs().getClubData(cakeClub)->members;
    gameClient().joinClub(cakeClub);
    ASSERT_TRUE(until([&] { return clubs().getClubData(cakeClub)->members == members + 1; }));
    EXPECT_TRUE(memberships().isInClub(cakeClub));

    ASSERT_TRUE(gameClient().createClub("Early Birds", "Up at four.", {.text = "TWEET"}));
    ASSERT_TRUE(until([&] { return memberships().getClubs().size() == 2; }));
    gameClient().leaveClub(cakeClub);
    ASSERT_TRUE(until([&] { return memberships().getClubs().size() == 1; }));
    const std::string ownClub = memberships().getClubs().begin()->first;
    EXPECT_EQ(memberships().getClubs().at(ownClub).owner, credentials().getUserId());
    ASSERT_TRUE(until([&] { return clubs().getClubData(ownClub) != nullptr; }));

    gameClient().setClubData(ownClub, "Up at five.", {});
    ASSERT_TRUE(until([&] { return clubs().getClubData(ownClub)->description == "Up at five."; }));
    EXPECT_EQ(clubs().getClubData(ownClub)->billboard->text, "TWEET") << "what isn't changed stays";

    // The server's list counts.
    memberships().addClub("long gone");
    clubs().refresh();
    ASSERT_TRUE(until([&] { return !memberships().isInClub("long gone"); }));
    EXPECT_EQ(memberships().getClubs().at(ownClub).owner, credentials().getUserId());
}

TEST_F(OnlineFriendsTest, AClubsChatIsReadBackwards) {
    play();
    ASSERT_TRUE(gameClient().createClub("Early Birds", "", {}));
    ASSERT_TRUE(until([&] { return !memberships().getClubs().empty(); }));
    const std::string clubId = memberships().getClubs().begin()->first;
    EXPECT_FALSE(clubChat().say("nobody hears this"));
    clubChat().joinGroupChat(clubId);
    EXPECT_FALSE(clubChat().say(" \n"));
    for (int i = 1; i <= 20; ++i)
        ASSERT_TRUE(until([i] { return clubChat().say("tweet " + std::to_string(i)); }));
    const auto& messages = clubChat().getConversation().getMessages();
    ASSERT_TRUE(until([&] { return messages.size() == 20; }));

    // Opened anew, it shows what the server has kept: a page, then the older ones.
    clubChat().close();
    clubChat().joinGroupChat(clubId);
    EXPECT_TRUE(messages.empty());
    ASSERT_TRUE(until([&] { return messages.size() == 15; }));
    clubChat().requestHistory();
    ASSERT_TRUE(until([&] { return messages.size() == 20; }));
    EXPECT_EQ(messages.front().text, "tweet 20");
    EXPECT_EQ(messages.back().text, "tweet 1");

    // The second one is what a page would have brought already.
    const auto hear = [](const std::string& text, double time) {
        townhall->wish("send everybody groupChatMessage " +
                       Json{{"message", text}, {"userid", "stranger"}, {"date_ts", time}}.dump());
    };
    hear("Morning!", now);
    hear("Morning!", now);
    hear("Morning!", now + 1);
    hear("Late!", now + 2);
    ASSERT_TRUE(until([&] { return messages.front().text == "Late!"; }));
    EXPECT_EQ(messages.size(), 23u);
    ASSERT_TRUE(until([&] { return clubs().getMember("stranger") != nullptr; }));
}

}  // namespace
}  // namespace vandrel
