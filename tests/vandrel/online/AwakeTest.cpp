#include "pelk/files/digest.h"
#include "pelk/files/files.h"
#include "pelk/outside/Outside.h"
#include "quarlo/config/Config.h"
#include "quarlo/tools/SafeFile.h"
#include "support/OneAnswerServer.h"
#include "support/hours.h"
#include "vandrel/game/map/manipulators/StructureBuyer.h"
#include "vandrel/game/online/SIOConnection.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/online/OnlineTest.h"

#include <algorithm>
#include <functional>
#include <set>

namespace vandrel {
namespace {

using pelk::Json;

/// Phones keep a game in their memory for days.
class AwakeTest : public OnlineTest {
protected:
    AwakeTest() {
        framework.config.log.loggers[SIOConnection::kClassName].level = quarlo::LogLevel::debug;
        framework.logging.initConfig();
        platform.outside = pelk::desktopOutside([](const std::string&) {});
    }

    /// Until nothing more follows from the answers.
    [[nodiscard]] bool isSettled() {
        for (std::size_t before = 0; before != calls().size();) {
            before = calls().size() + 1;  // the question below
            if (!isAllAnswered()) return false;
        }
        return true;
    }
    /// What the game has asked the server since the log was cleared.
    [[nodiscard]] std::vector<std::string> calls() const {
        const std::string marker = ">>> ";
        std::vector<std::string> names;
        for (const std::string& line : logLines) {
            const std::size_t begin = line.find(marker);
            if (begin == line.npos) continue;
            names.push_back(line.substr(begin + marker.size()));
            names.back().resize(std::min(names.back().find(' '), names.back().size()));
        }
        return names;
    }
    void sleep(double seconds) {
        appLife().stop();
        now += seconds;
        appLife().start();
    }
    [[nodiscard]] bool isBack() {
        return until([] { return gameController().isRunning() && gameClient().isLoggedIn(); }, hurried);
    }
};

TEST_F(AwakeTest, AGameThatWasPutAwayForANightAsksTheServerForTheSameAsOneThatIsStartedAgain) {
    bool hasSpun = false;
    const auto launch = [&] {
        OnlineTest::launch();
        screens().spinner.show = [&] { hasSpun = true; };
    };
    launch();
    ASSERT_TRUE(plays());
    const auto asksAfter = [this](const std::function<void()>& interrupt) {
        EXPECT_TRUE(isSettled());
        logLines.clear();
        interrupt();
        EXPECT_TRUE(isBack() && plays() && isSettled());
        const std::vector<std::string> asked = calls();
        const auto friends = std::ranges::find(asked, "getPlayersStates");
        EXPECT_TRUE(std::find(friends, asked.end(), "getNotifications") != asked.end())
            << "first who the friends are, then what they have sent";
        std::set<std::string> kinds(asked.begin(), asked.end());
        kinds.erase("pushState");
        return kinds;
    };
    const std::set<std::string> atStart = asksAfter([&] {
        leave();
        now += 8 * hour;
        launch();
    });
    EXPECT_TRUE(atStart.contains("registerRemoteNotification"));
    EXPECT_TRUE(atStart.contains("getCurrentTime"));
    EXPECT_EQ(asksAfter([this] { sleep(8 * hour); }), atStart);
    EXPECT_EQ(asksAfter([this] {
                  townhall->wish("cut everybody");
                  EXPECT_TRUE(until([] { return gameClient().isOffline(); }));
              }),
              atStart)
        << "a line that was lost and found again";
    EXPECT_FALSE(hasSpun) << "the player has asked for nothing";

    logLines.clear();
    friendManager().refreshFriends();
    ASSERT_TRUE(isSettled());
    EXPECT_EQ(std::ranges::count(calls(), "getNotifications"), 1)
        << "whenever somebody looks for the friends";
}

TEST_F(AwakeTest, TheServersNewTablesAndItsDemandForAnUpdateWaitForNoRestart) {
    platform.device.appVersionCode = "7";
    launch();
    ASSERT_TRUE(plays());
    const Json tables = {{"custom",
                          {{"startcoins", {{"value", "4321"}}},
                           {"force_update", {{"value", "true"}}},
                           {"min_version_ios", {{"value", "8"}}}}}};
    const std::string data = pelk::toBase64(tables.dump());
    const Json login = {{"userData", {{"userid", credentials().getUserId()}, {"code", "c"}}},
                        {"config", {{"data", data}, {"checksum", quarlo::SafeFile::checksumOf(data)}}}};
    townhall->wish("replace loggedIn " + login.dump());

    ASSERT_TRUE(getStructureBuyer().start("trees_5_decor"));
    sleep(8 * hour);
    ASSERT_TRUE(isBack() && isAllAnswered());
    runFrames(5);
    EXPECT_FALSE(message) << "the player is placing a tree";
    getStructureBuyer().abort();
    ASSERT_TRUE(isTold("Version Update Required"));
    EXPECT_EQ(vandrel::tables().player.startCoins, 4321);

    message.reset();
    sleep(hour);
    ASSERT_TRUE(isBack() && isAllAnswered());
    runFrames(5);
    EXPECT_FALSE(message) << "once";
}

TEST_F(AwakeTest, PicturesWhoseDownloadFailedComeWithTheLine) {
    test::OneAnswerServer shelf("HTTP/1.1 500 Oops\r\n\r\n");
    launch();
    Catalogue<AssetPack> packs;
    ASSERT_TRUE(packs.add({.id = "story", .target = "story.png", .url = shelf.url()}));
    tablesToChange().assets.packs = packs;
    ASSERT_TRUE(plays());
    ASSERT_TRUE(until([&] { return logged("Not downloaded"); }));
    shelf.setAnswer("HTTP/1.1 200 OK\r\nContent-Length: 7\r\n\r\npicture");
    sleep(8 * hour);
    EXPECT_TRUE(until(
        [] { return pelk::files::read(quarlo::config().getResourcesPath() + "story.png") == "picture"; }));
}

}  // namespace
}  // namespace vandrel
