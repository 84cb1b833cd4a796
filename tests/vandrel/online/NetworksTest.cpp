#include "pelk/outside/Outside.h"
#include "vandrel/game/AppLife.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/player/people/Persona.h"
#include "vandrel/online/OnlineTest.h"

#include <algorithm>

namespace vandrel {
namespace {

class NetworksTest : public OnlineTest {
protected:
    NetworksTest() {
        platform.outside = pelk::desktopOutside([this](const std::string& call) { calls.push_back(call); });
    }
    void logIn(pelk::SocialNetwork network = pelk::SocialNetwork::facebook) {
        platform.outside.social->login(network, true, [](bool) {});
        quarlo::events().fire(SocialLogin{networkId(network)});
    }
    [[nodiscard]] std::ptrdiff_t reports() const { return std::ranges::count(calls, "social.friends fb"); }

    std::vector<std::string> calls;
};

TEST_F(NetworksTest, TheServerHearsOfFriendsOnceForEachLogin) {
    launch();
    ASSERT_TRUE(plays());
    gameClient().disconnect();
    logIn();
    EXPECT_EQ(persona().getSocialInfo().at("fb").uname, "Desk");
    EXPECT_EQ(persona().getGender(), "female") << "the network's, while none was chosen";
    runFrames(10);
    EXPECT_EQ(reports(), 0) << "nobody is there to hear it";

    appLife().stop();
    appLife().start();
    ASSERT_TRUE(until([&] { return reports() == 1; }));
    earn(1);
    earn(1);
    persona().setGender("their");
    logIn();
    earn(1);
    EXPECT_EQ(persona().getGender(), "their") << "the player's own choice counts";
    EXPECT_EQ(reports(), 1);
}

TEST_F(NetworksTest, ACityIsLoadedOnceItIsClearWhoseItIsOrAfterSeconds) {
    launch();
    ASSERT_TRUE(plays());
    gameClient().connectSocnet("fb", "desk", "Desk", GameClient::Force::yes);
    earn(4000);
    kill();
    sitDownAt("tablet");
    launch();
    ASSERT_TRUE(plays());
    earn(1);
    kill();

    platform.outside.social->login(pelk::SocialNetwork::facebook, true, [](bool) {});
    launch();
    ASSERT_TRUE(isAsked());
    EXPECT_FALSE(cityLoader().isCityLoaded());
    runFrames(10, 1);
    EXPECT_FALSE(cityLoader().isCityLoaded()) << "while the player chooses";
    keepLocal();
    ASSERT_TRUE(plays());
    ASSERT_TRUE(isAllAnswered()) << "the network's user belongs to this account now";
    kill();

    townhall->wish("drop connectedSocnet 1");
    launch();
    ASSERT_TRUE(until([] { return gameClient().isLoggedIn(); }));
    runFrames(5);
    EXPECT_FALSE(cityLoader().isCityLoaded());
    EXPECT_TRUE(until([] { return cityLoader().isCityLoaded(); }, hurried));
}

TEST_F(NetworksTest, EachLoginTellsTheServerOfAllNetworks) {
    launch();
    ASSERT_TRUE(plays());
    int confirmed = 0;
    gameClient().on(ServerEvents::CONNECTED_SOCNET, [&](const pelk::Json&) { ++confirmed; });
    gameClient().connectSocnet("fb", "desk", "Desk", GameClient::Force::yes);
    ASSERT_TRUE(until([&] { return confirmed == 1; }));
    logIn();
    ASSERT_TRUE(until([&] { return confirmed == 2; }));
    logIn(pelk::SocialNetwork::gameCenter);
    ASSERT_TRUE(until([&] { return confirmed == 4; })) << confirmed;

    bool isTold = false;
    quarlo::events().listen<SocialLogin>([&](const SocialLogin&) {
        isTold = true;
        return quarlo::Events::Then::stop;
    });
    VandrelSocialController::logIn(pelk::SocialNetwork::googlePlay, true);
    EXPECT_TRUE(until([&] { return confirmed == 7; })) << confirmed;
    EXPECT_FALSE(isTold) << "quests hear of it with the next city";
}

TEST_F(NetworksTest, ANewDeviceGetsTheNetworksCityUnasked) {
    sitDownAt("old phone");
    launch();
    ASSERT_TRUE(plays());
    gameClient().connectSocnet("fb", "desk", "Desk", GameClient::Force::yes);
    earn(5000);
    const std::string account = credentials().getUserId();
    const double coins = wallet().getCoins();
    leave();

    const auto getsItsCity = [&] {
        std::string refused;
        gameClient().on(ServerEvents::ERROR, [&](const pelk::Json& error) { refused = error.dump(); });
        // On a slow line the last save of the city that is left is written before the next login.
        gameClient().on(ServerEvents::RELOGIN_SOCNET, [this](const pelk::Json&) {
            for (int written = 0; written < 2; ++written) {
                saveFile().finish();
                platform.gameThread.run();
            }
        });
        gameClient().connectSocnet("fb", "desk", "Desk");
        ASSERT_TRUE(until([&] { return credentials().getUserId() == account || choice; }));
        ASSERT_FALSE(choice);
        ASSERT_TRUE(plays());
        EXPECT_EQ(wallet().getCoins(), coins);
        EXPECT_EQ(refused, "") << "nothing may be said before the login";
        leave();
    };
    // Its own city doesn't open before it knows that it is logged in.
    townhall->wish("drop loggedIn");
    sitDownAt("new phone");
    launch();
    ASSERT_TRUE(until([] { return credentials().getAccount().has_value(); }));
    ASSERT_FALSE(SaveFile::exists());
    getsItsCity();

    // The network answers late: a new city stands already, in which nothing has happened.
    sitDownAt("newer phone");
    launch();
    ASSERT_TRUE(plays());
    runFrames(30, 1);
    ASSERT_TRUE(until([] { return SaveFile::exists(); }));
    getsItsCity();
}

}  // namespace
}  // namespace vandrel
