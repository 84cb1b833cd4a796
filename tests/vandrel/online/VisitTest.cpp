#include "pelk/files/digest.h"
#include "pelk/time/Task.h"
#include "vandrel/game/friends/Chats.h"
#include "vandrel/game/friends/Inbox.h"
#include "vandrel/game/friends/Visits.h"
#include "vandrel/game/map/structures/GuestBuilding.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/online/OnlineTest.h"
#include "vandrel/online/OtherPlayer.h"

#include <functional>
#include <memory>
#include <random>
#include <set>
#include <string>

namespace vandrel {
namespace {

using pelk::Json;

/// Two players on one town hall. Both have the first city, with a home and a grey venue.
class OnlineVisitTest : public OnlineTest {
protected:
    static constexpr Cell home{10, 40};

    void SetUp() override {
        sitDownAt("friend");
        launch();
        ASSERT_TRUE(plays());
        friendId = credentials().getUserId();
        earn(100);
        kill();
        sitDownAt("own");
        launch();
        ASSERT_TRUE(plays());
        earn(1);
    }
    /// The city is saved when it is left, and at the way home.
    [[nodiscard]] bool visit() {
        const auto isSent = watchSending();
        visits().visitFriend(friendId);
        return until([&] { return isGuesting() && cityLoader().isCityLoaded() && *isSent; });
    }
    [[nodiscard]] bool comesHome() {
        const auto isSent = watchSending();
        visits().returnHome();
        return until([&] { return !isGuesting() && cityLoader().isCityLoaded() && *isSent; });
    }
    /// Changes to the other player, whose town has as much fun there as told.
    [[nodiscard]] double funAtFriends(int parades) {
        kill();
        sitDownAt("friend");
        launch();
        int told = 0, asked = 0;
        screens().showMessage = [&told](const Message& shown) {
            if (shown.title.get() == "Parade!") ++told;
        };
        gameClient().on(ServerEvents::NOTIFICATIONS, [&](const Json&) { ++asked; });
        EXPECT_TRUE(plays());
        EXPECT_TRUE(until([&] { return asked > 0; }));
        runFrames(parades + 1);  // one after the other
        EXPECT_EQ(told, parades);
        return std::dynamic_pointer_cast<Building>(city().structureAt(home))->getFun().current;
    }
    [[nodiscard]] static std::shared_ptr<GuestBuilding> guestAt(Cell cell) {
        return std::dynamic_pointer_cast<GuestBuilding>(city().structureAt(cell));
    }

    std::string friendId;
};

TEST_F(OnlineVisitTest, TheOwnCityWaitsAndWhatWasWonStays) {
    const auto own = city().getMapObjects().size();
    const double coins = wallet().getCoins();
    ASSERT_TRUE(visit());
    EXPECT_EQ(city().visited()->id, friendId);
    ASSERT_NE(guestAt(home), nullptr);
    guestAt(home)->addImprovedFun(30);
    EXPECT_GT(wallet().getCoins(), coins);
    const double richer = wallet().getCoins();

    ASSERT_TRUE(comesHome());
    EXPECT_EQ(city().getMapObjects().size(), own);
    EXPECT_EQ(guestAt(home), nullptr);
    EXPECT_EQ(wallet().getCoins(), richer);
    kill();
    launch();
    ASSERT_TRUE(plays());
    EXPECT_EQ(wallet().getCoins(), richer);
    EXPECT_FALSE(message) << message->text.get();
}

TEST_F(OnlineVisitTest, AGameThatEndsDuringAVisitWasNeverAway) {
    const double coins = wallet().getCoins();
    ASSERT_TRUE(visit());
    guestAt(home)->addImprovedFun(30);
    getSyncController().save();
    kill();
    launch();
    ASSERT_TRUE(plays());
    EXPECT_EQ(wallet().getCoins(), coins);
    EXPECT_FALSE(city().visited());
    EXPECT_FALSE(message) << message->text.get();
    EXPECT_FALSE(savedGame().contains("visits"));
}

TEST_F(OnlineVisitTest, TheFriendFindsTheFunOfAParadeOnce) {
    ASSERT_TRUE(visit());
    guestAt(home)->addImprovedFun(30);
    int posted = 0;
    gameClient().on(ServerEvents::NOTIFICATION_POSTED, [&](const Json&) { ++posted; });
    townhall->wish("refuse postNotification ServerFault");
    ASSERT_TRUE(comesHome());
    ASSERT_TRUE(until([&] { return posted == 1; }, hurried)) << "the server stumbles once";

    const double fun = funAtFriends(1);
    EXPECT_GT(fun, 0);
    EXPECT_LE(funAtFriends(0), fun);
}

TEST_F(OnlineVisitTest, WhatWaitsForTheArrivalGoesWithAVisitThatFails) {
    int arrivals = 0;
    const auto arrive = [&] { ++arrivals; };
    townhall->wish("refuse getFriendState ServerFault");
    visits().visitFriend(friendId, arrive);
    ASSERT_TRUE(isTold("No visit this time"));
    ASSERT_TRUE(visit());
    ASSERT_TRUE(comesHome());
    EXPECT_EQ(arrivals, 0);
    visits().visitFriend(friendId, arrive);
    ASSERT_TRUE(until([&] { return arrivals > 0; }));
    EXPECT_EQ(guestId(), friendId);
}

TEST_F(OnlineVisitTest, AShortBreakOfTheConnectionDisturbsNoVisit) {
    ASSERT_TRUE(visit());
    townhall->wish("cut everybody");
    ASSERT_TRUE(until([] { return gameClient().isOffline(); }));
    runFrames(22, 1);  // until the game tries again
    ASSERT_TRUE(until([] { return gameClient().isLoggedIn(); }));
    runFrames(40, 1);
    EXPECT_EQ(guestId(), friendId);
    EXPECT_FALSE(message) << message->text.get();
}

TEST_F(OnlineVisitTest, AServerThatClosesDuringAVisitCostsNothing) {
    ASSERT_TRUE(visit());
    guestAt(home)->addImprovedFun(30);
    const double coins = wallet().getCoins();
    townhall.reset();
    runFrames(100, 1);
    const bool isStillThere = isGuesting();
    visits().returnHome();
    const bool isOwnCity = until([] { return !isGuesting() && cityLoader().isCityLoaded(); });
    getSyncController().save();
    kill();
    SetUpTestSuite();
    framework.config.game.server.url = townhall->url();
    ASSERT_TRUE(isStillThere && isOwnCity) << "only the player ends a visit";

    int posted = 0;
    launch();
    gameClient().on(ServerEvents::NOTIFICATION_POSTED, [&](const Json&) { ++posted; });
    ASSERT_TRUE(plays());
    EXPECT_EQ(wallet().getCoins(), coins);
    ASSERT_TRUE(until([&] { return posted == 1; }));
    EXPECT_GT(funAtFriends(1), 0);
}

TEST_F(OnlineVisitTest, WhatOthersSendTakesEffectOnce) {
    int parades = 0, putOff = 0, asked = 0;
    screens().showMessage = [&](const Message& shown) {
        if (shown.title.get() == "Parade!") ++parades;
    };
    quarlo::events().listen<NoteArrived>([&](const NoteArrived& arrived) {
        if (arrived.note->type == Note::Types::AddedAsResident) ++putOff;
        return quarlo::Events::Then::listenOn;
    });
    gameClient().on(ServerEvents::NOTIFICATIONS, [&](const Json&) { ++asked; });
    const auto lookForNotes = [&] {
        inbox().fetch();
        return until([&, before = asked] { return asked > before; });
    };

    OtherPlayer other(townhall->url(), "other");
    ASSERT_TRUE(until([&] { return other.hasHeard("loggedIn"); }));
    // A game that ends before it hears that a note has arrived sends it again.
    const auto sendTwice = [&](const char* type, Json content) {
        setMark(content, type);
        for (int i = 0; i < 2; ++i) {
            other.say(
                "postNotification",
                {{"type", type}, {"receiverid", credentials().getUserId()}, {"payload", content.dump()}});
            ASSERT_TRUE(until([&] { return other.hasHeard("notificationPosted"); }));
            other.heard.erase("notificationPosted");
        }
    };
    sendTwice(Note::Types::LaunchedFriendParade, Json::array({{{"fun", 30}, {"cellpos", {home.x, home.y}}}}));
    sendTwice(Note::Types::AddedAsResident, {{"question", "space"}, {"answer", 2}});
    const int before = asked;
    runFrames(100, 1);
    EXPECT_EQ(asked, before) << "nobody has asked";

    ASSERT_TRUE(lookForNotes());
    EXPECT_GT(std::dynamic_pointer_cast<Building>(city().structureAt(home))->getFun().current, 0);
    EXPECT_EQ(putOff, 1);
    gameClient().getNotifications();
    EXPECT_TRUE(until([&] { return putOff == 2; })) << "what nobody has dealt with comes again";
    EXPECT_EQ(parades, 1);
}

TEST_F(OnlineVisitTest, WhoChoosesAnotherCityMeanwhileDoesNotSetOut) {
    kill();
    sitDownAt("friend");
    launch();
    ASSERT_TRUE(plays());
    gameClient().connectSocnet("fb", "traveller", "Ann", GameClient::Force::yes);
    earn(3000);
    const double coins = wallet().getCoins();
    kill();
    sitDownAt("own");
    launch();
    ASSERT_TRUE(plays());

    townhall->wish("delay friendState 0.5\ndelay state 1");
    visits().visitFriend(friendId);
    gameClient().connectSocnet("fb", "traveller", "Ann");
    ASSERT_TRUE(isAsked());
    EXPECT_FALSE(gameController().isRunning()) << "whatever the player was doing waits for the answer";
    choice->useServer();
    ASSERT_TRUE(until([&] { return credentials().getUserId() == friendId; }));
    townhall->wish("delay friendState 0\ndelay state 0");
    ASSERT_TRUE(plays());
    EXPECT_FALSE(isGuesting());
    EXPECT_EQ(wallet().getCoins(), coins);
}

TEST_F(OnlineVisitTest, WhoPutsThePhoneAwayOnTheWayPlaysOnAtHomeUndisturbed) {
    townhall->wish("delay friendState 0.5");
    visits().visitFriend(friendId);
    appLife().stop();
    appLife().start();
    ASSERT_TRUE(plays());
    const double longerThanAnyPatience = platform.clock.elapsed() + 20;
    ASSERT_TRUE(
        until([&] { return isGuesting() || message || platform.clock.elapsed() > longerThanAnyPatience; },
              hurried));
    EXPECT_FALSE(isGuesting()) << "it would end whatever he has begun since";
    EXPECT_FALSE(message) << "nobody waits for that city any more";
    townhall->wish("delay friendState 0");
    EXPECT_TRUE(visit()) << "he may set out again";
}

TEST_F(OnlineVisitTest, WhoIsOnTheWayDoesNotSetOutAgain) {
    int answers = 0;
    gameClient().on(ServerEvents::FRIEND_STATE, [&](const Json&) { ++answers; });
    const auto setOutEachFrame = [this]() -> pelk::Task {
        while (!isGuesting()) {
            visits().visitFriend(friendId);
            co_await pelk::nextFrame();
        }
    };
    const pelk::TaskHandle calling = pelk::start(setOutEachFrame());
    ASSERT_TRUE(until([] { return isGuesting() && cityLoader().isCityLoaded(); }));
    ASSERT_TRUE(comesHome());
    EXPECT_EQ(answers, 1) << "a second one would lead back out of a parade";
}

TEST_F(OnlineVisitTest, WhereNoVisitIsPossibleThePlayerStaysAndHearsWhy) {
    const auto answer = [this](const std::string& save) {
        townhall->wish("replace friendState " +
                       Json{{"userid", friendId}, {"data", pelk::toBase64(save)}}.dump());
    };
    const Json mayor = Json::object();
    platform.device.appVersionCode = "7";
    struct Case {
        const char* name;
        std::string save, why;
    };
    const Case cases[] = {
        {"no JSON", "{", "Something is wrong"},
        {"no city", "{}", "Something is wrong"},
        {"half a city", Json{{"gameController", {{"player", mayor}}}}.dump(), "Something is wrong"},
        {"a huge city",
         Json{{"gameController", {{"player", mayor}, {"mapobjects", Json::array_t(5000)}}}}.dump(),
         "too large"},
        {"a newer version",
         Json{{"gameController", {{"player", mayor}, {"mapobjects", Json::array()}, {"versionCode", 8}}}}
             .dump(),
         "newer version"},
    };
    for (const Case& c : cases) {
        answer(c.save);
        visits().visitFriend(friendId);
        ASSERT_TRUE(isTold("No visit this time")) << c.name;
        EXPECT_NE(message->text.get().find(c.why), std::string::npos) << message->text.get();
        EXPECT_FALSE(isGuesting()) << c.name;
        message.reset();
    }
    const std::pair<std::string, std::string> refusals[] = {{"NoState", "no city to visit"},
                                                            {"ServerFault", "didn't arrive"}};
    for (const auto& [type, why] : refusals) {
        townhall->wish("refuse getFriendState " + type);
        visits().visitFriend(friendId);
        ASSERT_TRUE(isTold("No visit this time")) << type;
        EXPECT_NE(message->text.get().find(why), std::string::npos) << message->text.get();
        message.reset();
    }
}

/// Puts values that nobody expects in place of about one in so many.
void tamper(Json& value, int oneIn, std::mt19937& random) {
    static const Json unexpected = {
        nullptr, -1, 1.5, 1e300,         "",          "class vandrel.game.player.Player",
        true,    {}, {1}, {{"x", -1e9}}, {{"id", 7}}, std::string(3000, 'w')};
    if (random() % static_cast<unsigned>(oneIn) == 0) {
        value = unexpected[random() % unexpected.size()];
    } else if (value.is_structured()) {
        for (Json& member : value) tamper(member, oneIn, random);
    }
}

TEST_F(OnlineVisitTest, AVisitorHearsOtherFriendsWhateverBreaks) {
    ASSERT_TRUE(visit());
    OtherPlayer ann(townhall->url(), "ann");
    ASSERT_TRUE(until([&] { return ann.hasHeard("loggedIn"); }));
    ann.say("openChat", {{"receiverid", credentials().getUserId()}});
    ASSERT_TRUE(until([&] { return ann.hasHeard("openedChat"); }));
    const auto write = [&] {
        ann.heard.erase("sentChatMessage");
        ann.say("sendChatMessage", {{"chatid", ann.heard["openedChat"]["chatid"]}, {"message", "Hello?"}});
        EXPECT_TRUE(until([&] { return ann.hasHeard("sentChatMessage"); }));
    };
    struct Case {
        const char* name;
        std::function<void()> happens;
    };
    const Case cases[] = {
        {"she writes while the line is broken", [&] { EXPECT_TRUE(breakLine(write)); }},
        {"the line breaks twice, and the list of chats is lost in between",
         [&] {
             townhall->wish("drop chats 99");
             EXPECT_TRUE(breakLine());
             write();
             EXPECT_TRUE(isAllAnswered());
             townhall->wish("drop chats 0");
             EXPECT_TRUE(breakLine());
             write();
         }},
        {"the server stumbles over that list",
         [&] {
             townhall->wish("refuse getChats ServerFault 2");
             EXPECT_TRUE(breakLine());
             write();
             EXPECT_TRUE(isAllAnswered());
             write();
         }},
    };
    for (const Case& c : cases) {
        c.happens();
        EXPECT_TRUE(isAllAnswered());
        EXPECT_TRUE(isAllAnswered()) << "what was asked for because of that answer";
        EXPECT_EQ(chats().getUnread(), std::set<std::string>{ann.userId}) << c.name;
        chats().open(ann.userId);
        EXPECT_TRUE(isAllAnswered());
        chats().close();
        ASSERT_TRUE(chats().getUnread().empty()) << c.name;
    }
}

TEST_F(OnlineVisitTest, CitiesThatSomebodyHasTamperedWithAreBorne) {
    const Json good = savedGame();
    std::mt19937 random(20260);
    int visited = 0;
    for (int tries = 0; tries < 60; ++tries) {
        Json save = good;
        tamper(save, 60, random);
        townhall->wish("replace friendState " +
                       Json{{"userid", friendId}, {"data", pelk::toBase64(save.dump())}}.dump());
        message.reset();
        visits().visitFriend(friendId);
        ASSERT_TRUE(until([this] { return (isGuesting() && cityLoader().isCityLoaded()) || message; }));
        if (!isGuesting()) continue;
        ++visited;
        runFrames(30, 1);
        visits().returnHome();
        ASSERT_TRUE(until([] { return !isGuesting() && cityLoader().isCityLoaded(); })) << save;
    }
    EXPECT_GT(visited, 20);
}

}  // namespace
}  // namespace vandrel
