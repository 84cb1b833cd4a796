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

TEST_F(SharingTest, AStoryWaitsForItsOwnLoginOnly) {
    constexpr auto network = pelk::SocialNetwork::facebook;
    share({.name = "Level 5"});  // nobody logs in
    stage.platform.outside = pelk::desktopOutside([this](const std::string& call) { calls.push_back(call); });
    logIn(network);
    EXPECT_EQ(takeStories(), "");
    logOut(network);
    share({.name = "Level 6"});
    EXPECT_EQ(takeStories(), "social.share fb Level 6|");
    logOut(network);
    logIn(network);
    EXPECT_EQ(takeStories(), "");
}

}  // namespace
}  // namespace vandrel
