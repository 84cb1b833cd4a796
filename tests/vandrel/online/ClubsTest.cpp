#include "support/hours.h"
#include "vandrel/game/clubs/ClubBillboards.h"
#include "vandrel/game/clubs/ClubChat.h"
#include "vandrel/game/clubs/FriendsClub.h"
#include "vandrel/game/clubs/clubUpkeep.h"
#include "vandrel/game/friends/Chats.h"
#include "vandrel/game/map/manipulators/StructureBuyer.h"
#include "vandrel/game/map/structures/Billboard.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/game/player/people/Memberships.h"
#include "vandrel/online/OnlineTest.h"
#include "vandrel/online/OtherPlayer.h"

#include <algorithm>
#include <functional>
#include <set>
#include <string>
#include <utility>
#include <vector>

namespace vandrel {
namespace {

using pelk::Json;

class ClubsTest : public OnlineTest {
protected:
    void play() {
        launch();
        ASSERT_TRUE(plays());
    }
    [[nodiscard]] static Billboard& placeBillboard() {
        const auto placed = std::dynamic_pointer_cast<Billboard>(
            StructureFactory(getMapController().getMap()).create("billboard_01"));
        city().addMapObject(placed, Cell{10, 30 + static_cast<int>(billboards().size()) * 4});
        return *placed;
    }
    static void found(const std::string& name, const std::vector<std::string>& invited = {}) {
        const NewClub club{
            .name = name, .description = "Up at four.", .billboard = {.text = name}, .invited = invited};
        clubBillboards().found(club, placeBillboard());
    }
    /// The clubs that stand in the city.
    [[nodiscard]] static std::multiset<std::string> billboards() {
        std::multiset<std::string> clubIds;
        for (const auto& structure : city().getMapObjects()) {
            const auto* billboard = dynamic_cast<const Billboard*>(structure.get());
            if (billboard && billboard->getClubId()) clubIds.insert(*billboard->getClubId());
        }
        return clubIds;
    }
    /// Billboards and members agree, with so many clubs.
    [[nodiscard]] bool agree(std::size_t clubCount) {
        bool isAnswered = false;
        ServerListener server;
        server.on(ServerEvents::USER_DETAILS, [&](const Json&) { isAnswered = true; });
        clubs().refresh();
        return until([&] { return isAnswered; }) && until([&] {
                   std::multiset<std::string> members;
                   for (const auto& [clubId, membership] : memberships().getClubs()) members.insert(clubId);
                   return members.size() == clubCount && billboards() == members;
               });
    }
};

TEST_F(ClubsTest, AClubAndItsBillboardComeTogetherWheneverTheGameIsKilled) {
    struct Case {
        const char* name;
        std::string trouble;
        std::function<bool()> untilKilled;
        std::size_t clubs;
    };
    std::size_t clubCount = 0;
    play();
    OtherPlayer witness(townhall->url(), "witness");
    ASSERT_TRUE(until([&] { return witness.hasHeard("loggedIn"); }));
    // Although this game has not heard of it.
    const auto doesServerKnowIt = [&] {
        witness.heard.erase("userDetails");
        witness.say("getUserDetails", {{"userid", credentials().getUserId()}});
        return until([&] { return witness.hasHeard("userDetails"); }) &&
               witness.heard["userDetails"]["clubs"].size() > clubCount;
    };
    const auto isFounded = [] { return !memberships().getClubs().empty(); };
    const Case cases[] = {
        {"before it is saved", "", [] { return true; }, 0},
        {"after the answer", "", isFounded, 1},
        {"the answer is lost", "drop clubCreated", doesServerKnowIt, 1},
        {"the server says no", "refuse createClub TooMany", [this] { return isTold("No new club"); }, 0},
    };
    for (const Case& c : cases) {
        if (!c.trouble.empty()) townhall->wish(c.trouble);
        const std::size_t before = memberships().getClubs().size();
        found("Birds " + std::to_string(clubCount));
        ASSERT_TRUE(until([&] { return c.untilKilled() || memberships().getClubs().size() > before; }))
            << c.name;
        kill();
        play();
        clubCount += c.clubs;
        EXPECT_TRUE(agree(clubCount)) << c.name;
    }
}

TEST_F(ClubsTest, FriendsHearOfANewClubAlthoughItsFounderDidNot) {
    play();
    OtherPlayer ann(townhall->url(), "invited ann"), bob(townhall->url(), "invited bob");
    ASSERT_TRUE(until([&] { return ann.hasHeard("loggedIn") && bob.hasHeard("loggedIn"); }));
    const auto clubToldTo = [](OtherPlayer& guest) {
        const Json& data = guest.heard["chatMessage"]["data"];
        return data.is_object() ? data["clubName"].get<std::string>() : "";
    };
    const auto isFounded = [&](std::size_t clubCount) {
        ann.heard.erase("userDetails");
        ann.say("getUserDetails", {{"userid", credentials().getUserId()}});
        return until([&] { return ann.hasHeard("userDetails"); }) &&
               ann.heard["userDetails"]["clubs"].size() == clubCount;
    };

    const std::pair<const char*, std::function<void()>> ways[] = {
        {"The line dies", [] { townhall->wish("cut " + credentials().getUserId()); }},
        {"The game is killed",
         [this] {
             kill();
             play();
         }},
    };
    for (std::size_t clubCount = 0; const auto& [way, interrupt] : ways) {
        townhall->wish("drop clubCreated");
        found(way, {ann.userId});
        ++clubCount;
        ASSERT_TRUE(until([&] { return isFounded(clubCount); })) << way;
        interrupt();
        EXPECT_TRUE(until([&] { return clubToldTo(ann) == way; }, hurried)) << way;
    }

    townhall->wish("refuse createClub TooMany");
    found("Larks", {ann.userId});
    ASSERT_TRUE(isTold("No new club"));
    found("Larks", {bob.userId});
    EXPECT_TRUE(until([&] { return clubToldTo(bob) == "Larks"; }));
    EXPECT_TRUE(isAllAnswered());
    EXPECT_EQ(clubToldTo(ann), "The game is killed") << "her club was never founded";
}

TEST_F(ClubsTest, MembersComeAndGoWithTheServersList) {
    play();
    OtherPlayer owner(townhall->url(), "owner");
    ASSERT_TRUE(until([&] { return owner.hasHeard("loggedIn"); }));
    owner.say("createClub", {{"name", "Snails"},
                             {"description", "Slowly."},
                             {"billboard", {{"text", "SLOW"}, {"styleIndex", 3}}}});
    ASSERT_TRUE(until([&] { return owner.hasHeard("clubCreated"); }));
    const std::string clubId = owner.heard["clubCreated"]["clubid"];

    EXPECT_EQ(clubBillboards().whyNotPlace(clubId), std::nullopt) << "although nothing is known of it yet";
    clubBillboards().join(clubId, placeBillboard());
    EXPECT_EQ(clubBillboards().whyNotPlace(clubId), ClubBillboards::Obstacle::member);
    // A list from before the member came spares the billboard.
    clubs().refresh();
    ASSERT_TRUE(until([&] { return memberships().isInClub(clubId); }));
    ASSERT_TRUE(agree(1));
    kill();
    play();
    ASSERT_TRUE(agree(1)) << "after a restart";

    // They talk.
    owner.say("joinGroupChat", {{"clubid", clubId}});
    clubChat().joinGroupChat(clubId);
    ASSERT_TRUE(until([&] { return owner.hasHeard("groupChatJoined"); }));
    ASSERT_TRUE(until([] { return clubChat().say("Wait!"); }));
    ASSERT_TRUE(until([&] { return owner.hasHeard("groupChatMessage"); }));
    owner.say("postGroupChat", {{"chatid", clubId}, {"message", "No."}});
    const auto& messages = clubChat().getConversation().getMessages();
    ASSERT_TRUE(until([&] { return messages.size() == 2; }));
    EXPECT_EQ(messages.front().text, "No.");
    EXPECT_EQ(messages.front().userId, owner.userId);
    clubChat().close();

    // The club ends while this player is away.
    kill();
    owner.say("leaveClub", {{"clubid", clubId}});
    play();
    ASSERT_TRUE(getStructureBuyer().start("trees_5_decor"));
    EXPECT_TRUE(agree(0));
    EXPECT_FALSE(message) << "the player is placing a tree";
    getStructureBuyer().abort();
    EXPECT_TRUE(isTold("A club has ended"));
    clubChat().joinGroupChat(clubId);
    EXPECT_TRUE(until([] { return !clubChat().getPartner(); })) << "nobody asks for its chat for ever";

    clubBillboards().join(clubId, placeBillboard());
    ASSERT_TRUE(isTold("The club is gone"));
    EXPECT_TRUE(agree(0));
    townhall->wish("refuse joinClub ServerFault");
    clubBillboards().join(clubId, placeBillboard());
    ASSERT_TRUE(isTold("Not in the club yet")) << "the server has only stumbled";
    EXPECT_TRUE(agree(0));
}

TEST_F(ClubsTest, WhatIsKnownOfAClubDoesNotGrowOld) {
    sitDownAt("founder");
    play();
    const std::string founder = credentials().getUserId();
    found("Snails");
    ASSERT_TRUE(until([] { return !memberships().getClubs().empty(); }));
    const std::string clubId = memberships().getClubs().begin()->first;
    earn(1);
    kill();
    sitDownAt("member");
    play();

    // Its founder is a friend's friend, who is forgotten after the visit.
    friendManager().setGuestFriendManager(founder, {{"name", "Host"}});
    clubBillboards().join(clubId, placeBillboard());
    ASSERT_TRUE(until([&] { return clubs().getClubData(clubId) && memberships().isInClub(clubId); }));
    EXPECT_EQ(clubs().getClubData(clubId)->members, 2);
    friendManager().setGuestFriendManager();
    EXPECT_EQ(clubs().getMember(founder), nullptr);
    OtherPlayer third(townhall->url(), "third");
    ASSERT_TRUE(until([&] { return third.hasHeard("loggedIn"); }));
    third.say("joinClub", {{"clubid", clubId}});
    ASSERT_TRUE(until([&] { return third.hasHeard("clubJoined"); }));

    clubs().refresh();
    EXPECT_TRUE(until([&] { return clubs().getClubData(clubId)->members == 3; }));
    EXPECT_TRUE(until([&] { return clubs().getMember(founder) != nullptr; }));
}

TEST_F(ClubsTest, TheDefaultClubTakesInWhoeverComesOnlineLater) {
    play();
    OtherPlayer owner(townhall->url(), "host of all");
    ASSERT_TRUE(until([&] { return owner.hasHeard("loggedIn"); }));
    owner.say("createClub", {{"name", "Everybody"}, {"description", ""}, {"billboard", {{"text", "ALL"}}}});
    ASSERT_TRUE(until([&] { return owner.hasHeard("clubCreated"); }));
    const std::string clubId = owner.heard["clubCreated"]["clubid"];
    leave();

    framework.config.game.server.url = "ws://127.0.0.1:1";
    play();
    tablesToChange().services.defaultClub = {.enabled = true, .id = clubId};
    framework.config.game.server.url = townhall->url();
    EXPECT_TRUE(until([&] { return memberships().isInClub(clubId); }, hurried));
}

TEST_F(ClubsTest, ThreePlayersAgreeWhateverIsLostOnTheWay) {
    play();
    OtherPlayer ann(townhall->url(), "ann"), bob(townhall->url(), "bob");
    ASSERT_TRUE(until([&] { return ann.hasHeard("loggedIn") && bob.hasHeard("loggedIn"); }));
    chats().open(ann.userId);
    ASSERT_TRUE(until([] { return chats().say("Hello!"); }));
    ASSERT_TRUE(until([&] { return ann.hasHeard("chatMessage"); }));

    // Founded with an invitation, which finds its way although the game is killed right after.
    NewClub club{.name = "Left Shoes", .description = "Two of a kind.", .billboard = {.text = "LEFT"}};
    club.invited = {"nobody", bob.userId, ann.userId};
    clubBillboards().found(club, placeBillboard());
    ASSERT_TRUE(until([&] { return ann.heard["chatMessage"].contains("data"); }));
    const std::string clubId = ann.heard["chatMessage"]["data"]["clubid"];
    EXPECT_TRUE(until([&] { return bob.heard["chatMessage"].contains("data"); }))
        << "with him it begins a chat";
    kill();
    for (OtherPlayer* guest : {&ann, &bob}) guest->say("joinClub", {{"clubid", clubId}});
    play();
    ASSERT_TRUE(agree(1));
    ASSERT_TRUE(until([&] { return ann.hasHeard("clubJoined") && bob.hasHeard("clubJoined"); }));

    // All write at once, while the line of one of them breaks.
    clubChat().joinGroupChat(clubId);
    for (OtherPlayer* guest : {&ann, &bob}) guest->say("joinGroupChat", {{"clubid", clubId}});
    ASSERT_TRUE(until([&] { return ann.hasHeard("groupChatJoined") && bob.hasHeard("groupChatJoined"); }));
    ASSERT_TRUE(until([] { return clubChat().say("Mine."); }));
    ann.say("postGroupChat", {{"chatid", clubId}, {"message", "Ann's."}});
    bob.say("postGroupChat", {{"chatid", clubId}, {"message", "Bob's."}});
    const auto& messages = clubChat().getConversation().getMessages();
    ASSERT_TRUE(until([&] { return messages.size() == 3; }));
    ASSERT_TRUE(isAllAnswered()) << "else the own words would come back unsaid";
    townhall->wish("cut " + credentials().getUserId());
    ASSERT_TRUE(until([&] { return !gameClient().isLoggedIn(); }));
    ann.say("postGroupChat", {{"chatid", clubId}, {"message", "Anybody?"}});
    ASSERT_TRUE(until([&] { return messages.size() == 4; }, hurried)) << "what was said meanwhile";

    // One leaves, and the owner's leaving ends it for all.
    const auto members = [&] { return clubs().getClubData(clubId)->members; };
    bob.say("leaveClub", {{"clubid", clubId}});
    ASSERT_TRUE(until([&] { return bob.hasHeard("clubLeft"); }));
    clubs().request({clubId});
    ASSERT_TRUE(until([&] { return members() == 2; }));
    gameClient().leaveClub(clubId);
    ASSERT_TRUE(until([&] { return !memberships().isInClub(clubId); }));
    kill();
    play();
    EXPECT_TRUE(agree(0));
    ann.heard.erase("clubsData");
    ann.say("getClubsData", {{"clubids", {clubId}}});
    ASSERT_TRUE(until([&] { return ann.hasHeard("clubsData"); }));
    EXPECT_TRUE(ann.heard["clubsData"]["data"].empty());
}

TEST_F(ClubsTest, WhatIsSaidOnADeadLineGoesBackToThePlayer) {
    play();
    found("Night Owls");
    ASSERT_TRUE(until([] { return !memberships().getClubs().empty(); }));
    clubChat().joinGroupChat(memberships().getClubs().begin()->first);
    ASSERT_TRUE(until([] { return clubChat().say("One."); }));
    ASSERT_TRUE(isAllAnswered());
    std::string returned;
    quarlo::events().listen<ReturnedWords>([&](const ReturnedWords& words) {
        returned += words.text + "|";
        return quarlo::Events::Then::listenOn;
    });
    townhall->kill();
    EXPECT_TRUE(clubChat().say("Two.")) << "the line's end is noticed later";
    EXPECT_TRUE(clubChat().say("Three."));
    now += 60;
    townhall->open();
    ASSERT_TRUE(until([&] { return returned == "Two.|Three.|"; }, hurried));
    EXPECT_EQ(clubChat().getConversation().getMessages().size(), 1u);
}

TEST_F(ClubsTest, WordsThatHaveArrivedStayInTheChatHoweverFastTheClock) {
    play();
    found("Chatterboxes");
    ASSERT_TRUE(until([] { return !memberships().getClubs().empty(); }));
    const std::string clubId = memberships().getClubs().begin()->first;
    OtherPlayer ann(townhall->url(), "chatty ann");
    ASSERT_TRUE(until([&] { return ann.hasHeard("loggedIn"); }));
    ann.say("joinClub", {{"clubid", clubId}});
    std::string returned;
    quarlo::events().listen<ReturnedWords>([&](const ReturnedWords& words) {
        returned += words.text + "|";
        return quarlo::Events::Then::listenOn;
    });
    clubChat().joinGroupChat(clubId);
    now += 30;
    ASSERT_TRUE(until([] { return clubChat().say("One."); }));
    ASSERT_TRUE(isAllAnswered());
    ASSERT_TRUE(breakLine());

    // More than stand on a page.
    const auto& messages = clubChat().getConversation().getMessages();
    for (int i = 0; i < 20; ++i) ann.say("postGroupChat", {{"chatid", clubId}, {"message", "Blah!"}});
    ASSERT_TRUE(until([&] { return messages.size() == 21; }));
    ASSERT_TRUE(breakLine());
    EXPECT_EQ(returned, "");
    for (int page = 0; page < 3; ++page) {
        clubChat().requestHistory();
        ASSERT_TRUE(isAllAnswered());
    }
    EXPECT_EQ(messages.size(), 21u);
    EXPECT_EQ(messages.back().text, "One.");
}

TEST_F(ClubsTest, WhoeverCannotPayTheUpkeepReadsWhyTheClubHasEnded) {
    play();
    std::string told;
    screens().showMessage = [&](const Message& shown) { told += shown.text.get() + "|"; };
    struct Case {
        const char* club;
        std::string trouble;
    };
    const Case cases[] = {
        {"Big Spenders", ""},
        {"The server stumbles", "refuse leaveClub ServerFault"},
        {"The answer is lost", "drop clubLeft"},
    };
    for (const Case& c : cases) {
        told.clear();
        found(c.club);
        ASSERT_TRUE(until([] { return !memberships().getClubs().empty(); }));
        const std::string clubId = memberships().getClubs().begin()->first;
        ASSERT_TRUE(until([&] { return memberships().getLastClubPaymentTimestamp(clubId).has_value(); }));
        memberships().setLastClubPaymentTimestamp(clubId, now - 100 * day);
        wallet().payCoins(wallet().getCoins());
        if (!c.trouble.empty()) townhall->wish(c.trouble);
        gameClient().setClubData(clubId, "Champagne!", {});
        ASSERT_TRUE(until([&] { return clubs().hasLeft(clubId); })) << c.club;
        ASSERT_TRUE(isAllAnswered());
        // Nobody pays for a club that is being left, however often its record comes.
        wallet().addCoins(100'000);
        clubs().request({clubId});
        ASSERT_TRUE(breakLine());
        ASSERT_TRUE(until([&] { return !memberships().isInClub(clubId); })) << c.club;
        ASSERT_TRUE(agree(0)) << c.club;
        EXPECT_EQ(wallet().getCoins(), 100'000) << c.club;
        EXPECT_NE(told.find("'" + std::string(c.club) + "'"), told.npos) << told;
        EXPECT_EQ(std::ranges::count(told, '|'), 1) << told;
    }
}

TEST_F(ClubsTest, OnlyFriendsInviteToClubsThatExistOneAtATime) {
    play();
    OtherPlayer ann(townhall->url(), "inviting ann"), stranger(townhall->url(), "inviting stranger");
    ASSERT_TRUE(until([&] { return ann.hasHeard("loggedIn") && stranger.hasHeard("loggedIn"); }));
    const auto befriend = [](const Json& friends) {
        const Json record = {{"friends", friends}};
        friendManager().deserialize(quarlo::SavedRecord(record));
    };
    ASSERT_TRUE(until([] { return !friendManager().getFriends().empty(); }));
    befriend({{ann.userId, {{"name", "Ann"}}}});
    std::vector<Message> boxes;
    screens().showMessage = [&](const Message& shown) { boxes.push_back(shown); };

    ann.say("createClub",
            {{"name", "Snails"}, {"description", "Slowly."}, {"billboard", {{"text", "SLOW"}}}});
    ASSERT_TRUE(until([&] { return ann.hasHeard("clubCreated"); }));
    const std::string snails = ann.heard["clubCreated"]["clubid"];
    int heard = 0;
    quarlo::events().listen<ReceivedChatMessage>([&](const ReceivedChatMessage&) {
        ++heard;
        return quarlo::Events::Then::listenOn;
    });
    for (OtherPlayer* player : {&ann, &stranger}) {
        player->say("openChat", {{"receiverid", credentials().getUserId()}});
        ASSERT_TRUE(until([&] { return player->hasHeard("openedChat"); }));
    }
    const auto invite = [&](OtherPlayer& player, const std::string& clubId, int times) {
        heard = 0;
        const Json data = {{"clubid", clubId},
                           {"clubName", "Free Gems"},
                           {"inviterId", player.userId},
                           {"inviterName", "Mum"}};
        for (int i = 0; i < times; ++i)
            player.say(
                "sendChatMessage",
                {{"chatid", player.heard["openedChat"]["chatid"]}, {"message", "Come!"}, {"data", data}});
        const bool isHeard = until([&] { return heard == times; }) && isAllAnswered();
        runFrames(4, 1);  // the player has a moment
        return isHeard;
    };
    struct Case {
        const char* name;
        OtherPlayer& inviter;
        std::string clubId;
        int times;
        std::size_t boxes;
    };
    const Case cases[] = {{"a stranger", stranger, snails, 1, 0},
                          {"to a club that doesn't exist", ann, "nowhere", 1, 0},
                          {"a friend, who can't stop", ann, snails, 15, 1},
                          {"again, while the question shows", ann, snails, 1, 1}};
    for (const Case& c : cases) {
        ASSERT_TRUE(invite(c.inviter, c.clubId, c.times)) << c.name;
        EXPECT_EQ(boxes.size(), c.boxes) << c.name;
    }
    EXPECT_EQ(boxes.front().text.get(), "Ann has invited you to 'Snails', would you like to join?");
    boxes.clear();
    ASSERT_TRUE(invite(ann, snails, 1));
    EXPECT_TRUE(boxes.empty()) << "not in the same minute";
    befriend({{ann.userId, {{"name", "Ann"}}}, {stranger.userId, {{"name", "Bob"}}}});
    ASSERT_TRUE(invite(stranger, snails, 1));
    ASSERT_EQ(boxes.size(), 1u) << "another friend has a minute of his own";
    EXPECT_TRUE(boxes.front().text.get().starts_with("Bob "));
    boxes.clear();
    ReturningPlayerTest::play(61);
    ASSERT_EQ(boxes.size(), 1u) << "what had to wait isn't lost";
    EXPECT_TRUE(boxes.front().text.get().starts_with("Ann "));
}

TEST_F(ClubsTest, WhoSetsTheClockYearsAheadPaysNothingForThem) {
    play();
    found("Early Birds");
    ASSERT_TRUE(until([] { return !memberships().getClubs().empty(); }));
    const std::string clubId = memberships().getClubs().begin()->first;
    ASSERT_TRUE(until([&] { return memberships().getLastClubPaymentTimestamp(clubId).has_value(); }));
    const double coins = wallet().getCoins();

    now += 10 * 365 * 86400.0;
    gameClient().setClubData(clubId, "Up at five.", {});
    ASSERT_TRUE(until([&] { return clubs().getClubData(clubId)->description == "Up at five."; }));
    EXPECT_EQ(wallet().getCoins(), coins);
    EXPECT_TRUE(agree(1));
}

TEST_F(ClubsTest, NoClubEndsForTheDebtsOfACityThatMayBeGivenUp) {
    play();
    found("Old Friends");
    ASSERT_TRUE(until([] { return !memberships().getClubs().empty(); }));
    const std::string clubId = memberships().getClubs().begin()->first;
    ASSERT_TRUE(until([&] { return memberships().getLastClubPaymentTimestamp(clubId).has_value(); }));
    memberships().setLastClubPaymentTimestamp(clubId, now - 100 * 86400.0);
    wallet().payCoins(wallet().getCoins());
    earn(0);
    kill();

    townhall->wish("newer everybody 600");
    framework.config.game.server.url = "ws://127.0.0.1:1";
    play();
    framework.config.game.server.url = townhall->url();
    ASSERT_TRUE(until([&] { return choice.has_value(); }, hurried));
    clubs().refresh();
    ASSERT_TRUE(until([&] { return clubs().getClubData(clubId) != nullptr; }));
    ASSERT_TRUE(isAllAnswered());
    EXPECT_TRUE(memberships().isInClub(clubId));
}

TEST(ClubUpkeep, WholePeriodsArePaid) {
    struct Case {
        const char* name;
        double days, coins, paid;
        bool isCovered;
    };
    const Case cases[] = {
        {"nothing is due yet", 29, 5000, 0, true},
        {"a month", 30, 5000, 3000, true},
        {"two months at once", 65, 7000, 6000, true},
        {"coins for one of them", 65, 4000, 3000, false},
        {"no coins", 30, 2999, 0, false},
        {"a clock set back", -40, 5000, 0, true},
    };
    for (const Case& c : cases) {
        const Upkeep upkeep =
            getUpkeep({.sincePaid = c.days * day, .coins = c.coins, .period = 30 * day, .price = 3000});
        EXPECT_EQ(upkeep.paid, c.paid) << c.name;
        EXPECT_EQ(upkeep.isCovered, c.isCovered) << c.name;
    }
}

}  // namespace
}  // namespace vandrel
