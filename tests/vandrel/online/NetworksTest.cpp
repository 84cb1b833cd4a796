#include "pelk/outside/Outside.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/online/OnlineTest.h"

#include <algorithm>

namespace vandrel {
namespace {

class NetworksTest : public OnlineTest {
protected:
    NetworksTest() {
        platform.outside = pelk::desktopOutside([this](const std::string& call) { calls.push_back(call); });
    }
    void logIn() {
        platform.outside.social->login(pelk::SocialNetwork::facebook, true, [](bool) {});
        quarlo::events().fire(SocialLogin{"fb"});
    }
    [[nodiscard]] std::ptrdiff_t reports() const { return std::ranges::count(calls, "social.friends fb"); }

    std::vector<std::string> calls;
};

TEST_F(NetworksTest, TheServerHearsOfFriendsOnceForEachLogin) {
    launch();
    ASSERT_TRUE(plays());
    gameClient().disconnect();
    logIn();
    EXPECT_EQ(player().getSocialInfo().at("fb").uname, "Desk");
    EXPECT_EQ(player().getGender(), "female") << "the network's, while none was chosen";
    runFrames(10);
    EXPECT_EQ(reports(), 0) << "nobody is there to hear it";

    gameController().stop();
    gameController().start();
    ASSERT_TRUE(until([&] { return reports() == 1; }));
    earn(1);
    earn(1);
    player().setGender("their");
    logIn();
    earn(1);
    EXPECT_EQ(player().getGender(), "their") << "the player's own choice counts";
    EXPECT_EQ(reports(), 1);
}

}  // namespace
}  // namespace vandrel
