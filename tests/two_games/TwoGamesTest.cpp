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

/// Three players with phones of different sizes. They know each other from the game alone, read what their
/// screens say, and touch them.
class ThreeFriends : public testing::Test {
protected:
    void SetUp() override {
        for (PlayerProcess* player : {&_ann, &_ben, &_cleo}) player->start();
        for (PlayerProcess* player : {&_ann, &_ben, &_cleo}) ASSERT_FALSE(player->hear("open").is_null());
    }
    void TearDown() override {
        for (PlayerProcess* player : {&_ann, &_ben, &_cleo}) player->kill();
        _townhall.kill();
        if (!HasFailure()) fs::remove_all(_folder);
    }

    /// One after the other.
    static testing::AssertionResult does(PlayerProcess& player, const std::vector<std::string>& wishes) {
        for (const std::string& wish : wishes) {
            player.wish(wish);
            const Json told = player.hear("done");
            if (told.is_null()) return testing::AssertionFailure() << "The game ended: " << wish;
            if (told["found"] != true)
                return testing::AssertionFailure() << wish << ", but there is: " << told["screen"];
        }
        return testing::AssertionSuccess();
    }
    /// How often the player reads them.
    static int count(PlayerProcess& player, const std::string& words) {
        player.wish("look");
        const Json told = player.hear("done");
        const std::string screen = told.is_null() ? "" : told["screen"].get<std::string>();
        int times = 0;
        for (std::size_t at = 0; (at = screen.find(words, at)) != screen.npos; ++at) ++times;
        return times;
    }
    static bool reads(PlayerProcess& player, const std::string& words) { return count(player, words) > 0; }
    /// Whether they go, once the server has answered.
    static bool loses(PlayerProcess& player, const std::string& words) {
        for (int look = 0; look < mostTries; ++look) {
            if (!reads(player, words)) return true;
        }
        return false;
    }
    /// What others have sent meanwhile is found when the city opens.
    static void comeAgain(PlayerProcess& player) {
        player.start();
        ASSERT_FALSE(player.hear("open").is_null());
    }

    /// Of what depends on chance.
    static constexpr int mostTries = 30;
    /// The first player gives the other one a home.
    static void meet(PlayerProcess& host, const std::string& name, PlayerProcess& guest,
                     const std::string& guestName) {
        ASSERT_TRUE(does(host, {"home", "tap Info", "tap Invite", "read Pick friends!", "press front cancel",
                                "read Add a Resident"}));
        // They come some at a time.
        for (int search = 0; search < mostTries && !reads(host, guestName); ++search)
            ASSERT_TRUE(does(host, {"tap Search"}));
        ASSERT_TRUE(
            does(host, {"tap " + guestName, "press front btn", "read Congratulations!", "tap Alright!"}));
        ASSERT_NO_FATAL_FAILURE(comeAgain(guest));
        ASSERT_TRUE(does(guest, {"read " + name + " picked you as a resident", "press front btn", "tap Yes",
                                 "read " + name, "press front button"}));
        ASSERT_NO_FATAL_FAILURE(comeAgain(host));
        ASSERT_TRUE(does(host, {"read " + guestName + " has", "tap Alright!"}));
    }

    const fs::path _folder = fs::temp_directory_path() / ("three_friends_" + std::to_string(getpid()));
    test::Townhall _townhall{_folder / "townhall", TOWNHALL_TABLES};
    PlayerProcess _ann{{_folder / "ann", _townhall.url(), {1136, 640}, "Ann"}},
        _ben{{_folder / "ben", _townhall.url(), {1024, 768}, "Ben"}},
        _cleo{{_folder / "cleo", _townhall.url(), {2436, 1125}, "Cleo"}};
};

TEST_F(ThreeFriends, MeetTalkParadeAndFoundAClubAlthoughOneIsAway) {
    ASSERT_NO_FATAL_FAILURE(meet(_ann, "Ann", _ben, "Ben"));
    ASSERT_NO_FATAL_FAILURE(meet(_cleo, "Cleo", _ann, "Ann"));
    _cleo.kill();

    // The sign over a friend's house leads to the chat. What can't be sent stays where it was typed.
    ASSERT_TRUE(does(_ann, {"drag 100 150", "tap Ben", "press chat_window chat_input_clickable",
                            "type Hello Ben!", "press chat_window send"}));
    ASSERT_TRUE(does(_ben, {"press friends_list_button friends", "face Ann", "read Hello Ben!"}));
    _townhall.kill();
    ASSERT_TRUE(does(_ann, {"press chat_window chat_input_clickable", "type Still there?",
                            "press chat_window send", "read Still there?"}));
    _townhall.open();
    for (int knock = 0; knock < mostTries && !reads(_ben, "Still there?"); ++knock)
        ASSERT_TRUE(does(_ann, {"press chat_window send"}));
    EXPECT_EQ(count(_ben, "Still there?"), 1);

    // A request for a parade arrives, and so does the parade.
    ASSERT_TRUE(does(_ben, {"tap Request Parade", "read successfully sent", "tap Alright!",
                            "press friend_list_cancel cancel"}));
    ASSERT_NO_FATAL_FAILURE(comeAgain(_ann));
    ASSERT_TRUE(does(_ann, {"read Ben has requested a parade", "tap Visit now", "read Visiting:"}));
    ASSERT_TRUE(does(_ann, {"drag 100 150", "tap Ann"}));
    EXPECT_FALSE(reads(_ann, "Type here")) << "Nobody chats with oneself";
    bool isFun = false;
    for (int parade = 0; parade < mostTries && !isFun; ++parade) {
        _ann.wish("parade");
        const Json paraded = _ann.hear("paraded");
        ASSERT_FALSE(paraded.is_null());
        isFun = paraded["given"] > 0;
    }
    _ann.wish("leave");
    ASSERT_TRUE(does(_ann, {"press friends_list_button friends", "face Cleo", "read Type here"}));
    ASSERT_NO_FATAL_FAILURE(comeAgain(_ben));
    ASSERT_TRUE(does(_ben, {"read Ann launched a parade in your city!", "tap Hooray!"}));

    // A club. Who is there is asked at once; who is away finds the words in the chat, and the club among
    // those of friends.
    ASSERT_TRUE(does(_ann, {"tap Create", "tap Name a club", "type Snail Riders", "tap Description",
                            "type We are slow.", "tap Next", "tap Text", "tap Enter billboard", "type SNAIL",
                            "tap Next", "read Ben", "press front checkbox", "tap Next", "tap Got it", "place",
                            "press confirm_construction confirm"}));
    ASSERT_TRUE(does(_ben, {"read has invited you to 'Snail Riders'", "tap Join", "tap Got it", "place",
                            "press confirm_construction confirm"}));
    ASSERT_NO_FATAL_FAILURE(comeAgain(_cleo));
    ASSERT_TRUE(does(
        _cleo, {"press friends_list_button friends", "face Ann", "read come join me!", "tap Clubs",
                "scroll Friends' Clubs to Snail Riders", "tap Join beside Snail Riders", "read Club info",
                "tap Join", "tap Got it", "place", "press confirm_construction confirm",
                "press friends_list_button friends", "tap SR", "press chat_window chat_input_clickable",
                "type Wait for me!", "press chat_window send"}));
    ASSERT_TRUE(does(_ben, {"press friends_list_button friends", "tap SR", "read Wait for me!"}));

    // It ends while one reads its chat, and another one what it is about.
    ASSERT_TRUE(does(_cleo, {"press chat_window icon_gift", "read Leave"}));
    ASSERT_TRUE(does(_ann, {"press friends_list_button friends", "tap Clubs", "tap Manage",
                            "tap Destroy club", "tap Yes", "read You're not in any clubs!"}));
    EXPECT_TRUE(loses(_ann, "Snail Riders"));
    ASSERT_TRUE(does(_ben, {"read You're not in any clubs!"}));
    EXPECT_FALSE(reads(_ben, "Type here"));
    ASSERT_TRUE(does(_cleo, {"tap Join", "read The club is gone", "tap Got it"}));
    for (PlayerProcess* player : {&_ben, &_cleo}) {
        EXPECT_TRUE(loses(*player, "SR |"));
        ASSERT_TRUE(does(*player, {"press friend_list_cancel cancel", "read has closed", "tap Got it"}));
    }
}

}  // namespace
