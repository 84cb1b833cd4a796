#include "pelk/outside/Outside.h"
#include "vandrel/ui/ScreensTest.h"
#include "vandrel/ui/base/networks.h"

#include <string>
#include <utility>
#include <vector>

namespace vandrel {
namespace {

class SharingTest : public ScreensTest {
protected:
    [[nodiscard]] std::string takeStories() {
        std::string stories;
        for (const std::string& call : std::exchange(calls, {})) {
            if (call.starts_with("social.share")) stories += call + "|";
        }
        return stories;
    }

    std::vector<std::string> calls;
};

TEST_F(SharingTest, TheNewestStoryWaitsForTheNextLoginToItsNetwork) {
    std::string failed;
    quarlo::events().listen<LoginFailed>([&failed](const LoginFailed& login) {
        failed += login.network;
        return quarlo::Events::Then::listenOn;
    });
    for (const char* name : {"Level 4", "Level 5"}) share({.name = name});
    EXPECT_EQ(failed, "fbfb");
    stage.platform.outside = pelk::desktopOutside([this](const std::string& call) { calls.push_back(call); });
    logIn(pelk::SocialNetwork::gameCenter);
    EXPECT_EQ(takeStories(), "");
    logIn(pelk::SocialNetwork::facebook);
    EXPECT_EQ(takeStories(), "social.share fb Level 5|");
    logOut(pelk::SocialNetwork::facebook);
    logIn(pelk::SocialNetwork::facebook);
    EXPECT_EQ(takeStories(), "") << "it is told once";
}

}  // namespace
}  // namespace vandrel
