#include "quarlo/FrameworkTest.h"
#include "vandrel/game/Game.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/login/Credentials.h"
#include "vandrel/game/player/Book.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/ui/hud/book/Spread.h"
#include "vandrel/ui/hud/book/leaderboard.h"
#include "vandrel/ui/hud/book/paperShaders.h"

#include <gtest/gtest.h>

namespace vandrel {
namespace {

TEST(Leaderboard, ShowsTheBestFourOrThePlayerInTheLastRow) {
    struct Case {
        const char* name;
        int scores, mine;  // how many there are, and the player's rank among them
        std::vector<int> ranks;
    };
    const Case cases[] = {
        {"nobody has played", 0, 0, {}},
        {"fewer than there are rows", 2, 2, {1, 2}},
        {"the player among the best", 8, 4, {1, 2, 3, 4}},
        {"the player further down", 8, 6, {1, 2, 3, 6}},
        {"the player has no score", 8, 0, {1, 2, 3, 4}},
    };
    for (const Case& c : cases) {
        std::vector<HighScore> ranking;
        for (int rank = 1; rank <= c.scores; ++rank) ranking.push_back({.isMe = rank == c.mine});
        std::vector<int> ranks;
        bool hasMe = false;
        for (const HighScore& row : chooseHighScores(ranking)) {
            ranks.push_back(row.rank);
            hasMe = hasMe || row.isMe;
        }
        EXPECT_EQ(ranks, c.ranks) << c.name;
        EXPECT_EQ(hasMe, c.mine > 0) << c.name;
    }
}

TEST(Leaderboard, CutsLongNamesBetweenLetters) {
    EXPECT_EQ(shortName("Ten bytes!", 10), "Ten bytes!");
    EXPECT_EQ(shortName("Eleven byte", 10), "Eleven ...");
    EXPECT_EQ(shortName("Zo\u00eb \u00c5\u00e5 \u00d8rsted", 10), "Zo\u00eb \u00c5...") << "no half letters";
    EXPECT_EQ(shortName("\U0001F40C\U0001F40C\U0001F40C", 10), "\U0001F40C...");
}

class BookPages : public quarlo::FrameworkTest {};

TEST_F(BookPages, ShowTheScoresThatTheServerTells) {
    Game game{GameTables{}};
    credentials().set({"me", "secret"});
    const pelk::Json friends = {{"friends", {{"u1", {{"name", "Ida"}}}, {"u2", {{"name", "Maximiliane"}}}}}};
    friendManager().deserialize(quarlo::SavedRecord(friends));
    const auto scores = [](double first, double second) {
        return pelk::Json{{{"level", 1}, {"score", first}}, {{"level", 2}, {"score", second}}};
    };
    onScoresUpdated(
        {{"list", {{"u1", scores(400, 90)}, {"u2", scores(900, 80)}, {"stranger", scores(999, 99)}}}});
    onScoresUpdated({{"list", {{"me", {{{"level", 1}, {"score", 500}}}}}}});
    onScoresUpdated({{"list", "nonsense"}});
    EXPECT_EQ(getHighscores(1),
              (std::vector<HighScore>{
                  {"Maximiliane", 900, false, 1}, {"You", 500, true, 2}, {"Ida", 400, false, 3}}));
    EXPECT_EQ(getHighscores(2).size(), 2u);
}

TEST_F(BookPages, AnnounceWhatTheNextLevelUnlocks) {
    Game game{GameTables{}};
    GameTables& tables = tablesToChange();
    tables.book.chapters.resize(2);
    const auto add = [&](const char* id, StructureType type) {
        (void)tables.structures.add({.id = id, .type = type, .name = {id, id}, .minLevel = 2});
    };
    add("arch", StructureType::banner);
    add("inn", StructureType::building);
    (void)tables.floats.add({.id = "gift", .minLevel = 2, .notReward = true});
    (void)tables.floats.add({.id = "swan", .name = {"swan", "swan"}, .minLevel = 2});
    const auto unlocks = [](int chapter) {
        const Spread spread(chapter);
        std::string names;
        for (const Unlock& unlock : spread.unlocks()) names += unlock.name.get() + " ";
        return names;
    };
    EXPECT_EQ(unlocks(1), "swan inn arch ");
    EXPECT_EQ(unlocks(2), "");
    add("fountain", StructureType::improvement);
    EXPECT_EQ(unlocks(1), "swan inn arch ") << "there is no room for more than three";
}

TEST_F(BookPages, StarsAskForTimesOrLosses) {
    struct Case {
        StarLevel level;
        const char* text;
    };
    const Case cases[] = {{{.timeLeft = 75}, "01:15"},
                          {{.timeLeft = 0, .lostFlotillas = 1}, "00:00"},
                          {{.lostFlotillas = 0}, "No floats lost"},
                          {{.lostFlotillas = 1}, "1 float lost"},
                          {{.lostFlotillas = 3}, "3 floats lost"},
                          {{.totalParadeTime = 30}, "N/A"}};
    for (const Case& c : cases) EXPECT_EQ(starCondition(c.level).get(), c.text);
}

TEST(TurnedSheet, LiesOnTheRightFirstAndOnTheLeftAtLast) {
    const auto onBack = [](const TurnedSheet& sheet, double x, double y) {
        return std::pair(sheet.m11 * x + sheet.m12 * y + sheet.m13,
                         sheet.m21 * x + sheet.m22 * y + sheet.m23);
    };
    const TurnedSheet begin = turnedSheet(0);
    EXPECT_NEAR(begin.m11, 1.8462, 1e-4);
    EXPECT_NEAR(begin.m12, 0.5621, 1e-4);
    EXPECT_NEAR(begin.m21, -0.5263, 1e-4);
    EXPECT_LT(onBack(begin, 0.99, 0.5).first, 0) << "its back can't be seen yet";
    for (const double end : {1.0, 1.02}) {
        const TurnedSheet sheet = turnedSheet(end);
        EXPECT_NEAR(onBack(sheet, 0.25, 0.7).first, 0.5, 1e-9) << "the middle of the left page";
        EXPECT_NEAR(onBack(sheet, 0.25, 0.7).second, 0.7, 1e-9);
    }
}

}  // namespace
}  // namespace vandrel
