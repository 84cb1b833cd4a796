#include "support/Townhall.h"
#include "two_games/PlayerProcess.h"

#include <gtest/gtest.h>

#include <chrono>
#include <filesystem>
#include <random>
#include <string>
#include <thread>

#include <unistd.h>

namespace {

namespace fs = std::filesystem;
using pelk::Json;

/// Two players, each with a game of their own, on one town hall. One visits the other, who plays on, and
/// leads a parade there.
class TwoGames : public testing::Test {
protected:
    enum Victim : unsigned { nobody = 0, visitor = 1, host = 2, server = 4, everybody = 7 };

    void SetUp() override { start(visitor | host); }
    void TearDown() override {
        kill(everybody);
        if (!HasFailure()) fs::remove_all(_folder);
    }

    void kill(unsigned victims) {
        if (victims & visitor) _visitor.kill();
        if (victims & host) _host.kill();
        if (victims & server) _townhall.kill();
    }
    void start(unsigned victims) {
        if (victims & server) _townhall.open();
        if (victims & visitor) _visitor.start();
        if (victims & host) _host.start();
        ASSERT_TRUE(!(victims & visitor) || !_visitor.hear("open").is_null());
        ASSERT_TRUE(!(victims & host) || !_host.hear("open").is_null());
    }

    /// They are killed some milliseconds after the visitor has told the news, and start again. Whoever gave
    /// nothing has won nothing.
    void visitWhileKilled(unsigned victims, const std::string& news, int milliseconds) {
        for (PlayerProcess* player : {&_visitor, &_host}) player->wish("tire");
        const Json before = settled(_visitor), hostBefore = settled(_host);
        _visitor.wish("visit " + hostBefore["id"].get<std::string>());
        if (!news.empty()) (void)_visitor.hear(news);
        std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds));
        kill(victims);
        if (!(victims & visitor)) start(victims);
        const Json paraded = _visitor.hear("paraded");
        if (victims & visitor) {
            start(victims);
        } else {
            (void)_visitor.hear("home");
        }
        const Json after = settled(_visitor), hostAfter = settled(_host);

        ASSERT_FALSE(after.is_null() || hostAfter.is_null());
        const bool cameHome = !paraded.is_null() && after["coins"] == paraded["coins"];
        EXPECT_TRUE(cameHome || (victims & visitor));
        EXPECT_EQ(after["coins"], (cameHome ? paraded : before)["coins"]);
        EXPECT_EQ(after["gems"], (cameHome ? paraded : before)["gems"]);
        const double given = cameHome ? paraded["given"].get<double>() : 0;
        EXPECT_NEAR(hostAfter["coins"].get<double>() - hostBefore["coins"].get<double>(), given, given / 100);
        EXPECT_EQ(hostAfter["gems"], hostBefore["gems"]);
        _given += given;
    }

    [[nodiscard]] double getGiven() const { return _given; }

private:
    static Json settled(PlayerProcess& player) {
        player.wish("settle");
        return player.hear("settled");
    }

    const fs::path _folder = fs::temp_directory_path() / ("two_games_" + std::to_string(getpid()));
    test::Townhall _townhall{_folder / "townhall", TOWNHALL_TABLES};
    PlayerProcess _visitor{{_folder / "visitor", _townhall.url()}},
        _host{{_folder / "host", _townhall.url()}};
    double _given = 0;
};

TEST_F(TwoGames, AParadeAtAFriendsIsWonAndGivenOnceOrNotAtAllWhoeverIsKilled) {
    struct Case {
        unsigned victims;
        const char* news;
        int most;  ///< milliseconds after it
    };
    const Case cases[] = {
        {visitor, "there", 2000}, {visitor, "paraded", 300}, {visitor, "home", 200},
        {host, "home", 400},      {server, "paraded", 400},  {everybody, "paraded", 500},
    };
    // Now and then a parade meets nobody.
    for (int visit = 0; visit < 10 && getGiven() == 0; ++visit)
        ASSERT_NO_FATAL_FAILURE(visitWhileKilled(nobody, "home", 0));
    ASSERT_GT(getGiven(), 0);
    std::mt19937 random(GTEST_FLAG_GET(random_seed));
    for (const Case& c : cases) {
        const int milliseconds = std::uniform_int_distribution(0, c.most)(random);
        SCOPED_TRACE(std::to_string(c.victims) + " killed " + std::to_string(milliseconds) + " ms after \"" +
                     c.news + "\"");
        ASSERT_NO_FATAL_FAILURE(visitWhileKilled(c.victims, c.news, milliseconds));
    }
}

}  // namespace
