#include "vandrel/game/player/Book.h"

#include "vandrel/game/ReturningPlayerTest.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"

namespace vandrel {
namespace {

using pelk::Json;

TEST(ChapterStars, AreWonInTheirOrderAndPaidOnce) {
    const std::vector<StarLevel> times = {
        {.timeLeft = 1}, {.timeLeft = 2, .rewardCoins = 500}, {.timeLeft = 3, .rewardGems = 2}};
    const std::vector<StarLevel> losses = {
        {.lostFlotillas = 1}, {.timeLeft = 20, .lostFlotillas = 0, .rewardCoins = 2000}, {.rewardGems = 3}};
    const std::vector<StarLevel> drive = {{.totalParadeTime = 30}};
    struct Case {
        const char* name;
        const std::vector<StarLevel>& levels;
        int before;
        WonRun run;
        ChapterStars result;
    };
    const Case cases[] = {
        {"a quick run wins all", times, 0, {.timeLeft = 3}, {3, 500, 2}},
        {"the second star asks for more", times, 0, {.timeLeft = 1.5}, {1, 0, 0}},
        {"too late for any", times, 0, {.timeLeft = 0.5}, {0, 0, 0}},
        {"only new stars pay", times, 2, {.timeLeft = 9}, {3, 0, 2}},
        {"a bad run takes nothing away", times, 2, {.timeLeft = 0}, {2, 0, 0}},
        {"all stars were won before", times, 3, {.timeLeft = 9}, {3, 0, 0}},
        {"both conditions of a star must hold", losses, 1, {.timeLeft = 25, .lostFloats = 1}, {1, 0, 0}},
        {"no star can be left out", losses, 1, {.timeLeft = 10}, {1, 0, 0}},
        {"a star without a condition comes along", losses, 0, {.timeLeft = 20}, {3, 2000, 3}},
        {"a long drive", drive, 0, {.timeRan = 31}, {0, 0, 0}},
        {"a short drive", drive, 0, {.timeRan = 30}, {1, 0, 0}},
    };
    for (const Case& c : cases) {
        const ChapterStars result = rateRun(c.levels, c.before, c.run);
        EXPECT_EQ(result.stars, c.result.stars) << c.name;
        EXPECT_EQ(result.coins, c.result.coins) << c.name;
        EXPECT_EQ(result.gems, c.result.gems) << c.name;
    }
}

class BookTest : public ReturningPlayerTest {
protected:
    /// Wins the mission of a chapter with so much time left; what it paid, and the player is told.
    Book::Rewards win(int chapter, double timeLeft, int lostFloats = 0) {
        const double coins = wallet().getCoins(), gems = wallet().getPremium();
        getBook().onMissionComplete(
            chapter,
            {.timeLeft = timeLeft, .lostFloats = lostFloats, .score = static_cast<int>(timeLeft * 100)});
        const Book::Rewards told = getBook().getLastRewards(chapter);
        EXPECT_EQ(told.coins, wallet().getCoins() - coins);
        EXPECT_EQ(told.gems, wallet().getPremium() - gems);
        return told;
    }
    /// Changes the saved game before the next start.
    void edit(const std::function<void(Json& game)>& change) {
        Json state = savedGame();
        change(state["gameController"]);
        ASSERT_TRUE(quarlo::fileHandler().writeFile(
            "user_data.json", state.dump(), quarlo::PathType::documents, {.checksum = true, .base64 = true}));
    }
};

TEST_F(BookTest, AWonChapterPaysOnceAndOpensTheNextOne) {
    open();
    ASSERT_TRUE(getBook().hasFinishedFTUELevels());
    EXPECT_EQ(win(1, 2.5).coins, 500);
    EXPECT_EQ(playerLevel(), 2);
    EXPECT_TRUE(getBook().isMissionDone());
    EXPECT_FALSE(getBook().setDesiredChapter(2)) << "its page is still to be turned";

    leave();
    open();
    EXPECT_TRUE(getBook().isMissionDone());
    EXPECT_EQ(getBook().getDesiredChapter(), 1);
    EXPECT_EQ(getBook().getLastRewards(1).coins, 500) << "the new level is still to be told";
    const Book::Rewards again = win(1, 9);
    EXPECT_EQ(again.coins, 0);
    EXPECT_EQ(again.gems, 2) << "for the star that was missing";
    EXPECT_EQ(playerLevel(), 2) << "an old chapter brings no level";
    EXPECT_EQ(win(1, 3).gems, 0);

    getBook().advanceChapter();
    EXPECT_EQ(getBook().getDesiredChapter(), 2);
    EXPECT_EQ(getBook().getOldChapter(), 1);
    leave();
    open();
    EXPECT_EQ(getBook().getDesiredChapter(), 2);
    EXPECT_EQ(getBook().getChapterScore(1), 3);
    EXPECT_TRUE(getBook().setDesiredChapter(1));
}

TEST_F(BookTest, AStoryPaysTheSameAfterARestart) {
    const auto winAndTurnPage = [this](int chapter) {
        (void)win(chapter, 100);
        getBook().advanceChapter();
    };
    open();
    winAndTurnPage(1);
    winAndTurnPage(2);
    leave();
    const Json before = savedGame();
    for (const bool isStartedAgain : {false, true}) {
        SCOPED_TRACE(isStartedAgain ? "started again" : "played on");
        edit([&](Json& saved) { saved = before["gameController"]; });
        open();
        winAndTurnPage(3);
        if (isStartedAgain) {
            leave();
            open();
        }
        const Book::Rewards first = win(4, 25, 2), second = win(4, 30, 2);
        EXPECT_EQ(first.coins, 2000) << "the first star is for the victory, however many floats it cost";
        EXPECT_EQ(second.gems, 3);
        EXPECT_EQ(getBook().getChapterScore(4), 3);
        leave();
    }
}

TEST_F(BookTest, TheLastChapterCanBeWonAgainAndAgain) {
    open();
    const int last = static_cast<int>(tables().book.chapters.size());
    for (int chapter = 1; chapter <= last; ++chapter) {
        ASSERT_EQ(getBook().getCurrentChapterIndex(), chapter);
        (void)win(chapter, 100);
        getBook().advanceChapter();
    }
    EXPECT_EQ(playerLevel(), last + 1);
    EXPECT_EQ(getBook().getDesiredChapter(), last);
    (void)win(last, 100);
    EXPECT_EQ(playerLevel(), last + 1);
    leave();
    open();
    EXPECT_EQ(getBook().getDesiredChapter(), last);
}

TEST_F(BookTest, TheTutorialsChaptersComeFirstAndPayNothing) {
    open();
    getBook().advanceFTUELevel(1);
    EXPECT_EQ(&getBook().getChapterTable(), &tables().book.ftueChapters);
    EXPECT_EQ(getBook().getRewardsForChapterIndex(1).coins, 0);
    getBook().setTexts({{.side = "left", .label = "TITLE", .text = "Hello", .moving = true}});
    getBook().setAnimations(
        {{.side = "right", .startAnimation = "tick", .loop = false, .finishAnimation = "idle"}});
    getBook().advanceChapter();
    leave();
    open();
    EXPECT_EQ(getBook().getDesiredChapter(), 2);
    ASSERT_EQ(getBook().getTexts().size(), 1u);
    EXPECT_EQ(getBook().getTexts()[0].text, "Hello");
    EXPECT_TRUE(getBook().getTexts()[0].moving);
    ASSERT_EQ(getBook().getAnimations().size(), 1u);
    EXPECT_EQ(getBook().getAnimations()[0].finishAnimation, "idle");
    EXPECT_FALSE(getBook().getAnimations()[0].loop);

    getBook().advanceFTUELevel(4);
    EXPECT_EQ(getBook().getDesiredChapter(), 1);
    EXPECT_EQ(&getBook().getChapterTable(), &tables().book.chapters);
}

TEST_F(BookTest, NoRecordLeavesThePlayerWithoutAChapterToPlay) {
    struct Case {
        const char* name;
        Json book;
        int level;
        int chapter, stars;  // of the first
        bool isDone;
    };
    const Json good = {{"currentFTUEChapterIdx", 4}, {"currentChapterIdx", 5}, {"missionDone", false}};
    const auto with = [&](const Json& changes) {
        Json record = good;
        record.update(changes);
        return record;
    };
    const Case cases[] = {
        {"as it was", with({{"chapterResults", {3, 2, 1, 2}}}), 5, 5, 3, false},
        {"the level has gone ahead", good, 7, 7, 1, false},
        {"won, but not turned", with({{"missionDone", true}}), 6, 5, 1, true},
        {"a level below the chapter", with({{"currentChapterIdx", 9}}), 3, 3, 1, false},
        {"an unreadable result", with({{"chapterResults", {"many", 2}}}), 5, 5, 1, false},
        {"more stars than there are", with({{"chapterResults", {12}}}), 5, 5, 3, false},
        {"numbers that are none", with({{"currentChapterIdx", "x"}, {"currentFTUEChapterIdx", -3}}), 5, 5, 1,
         false},
        {"lost", Json(), 5, 5, 1, false},
        {"another thing altogether", Json::array({1, 2}), 5, 5, 1, false},
    };
    open();
    for (const Case& c : cases) {
        leave();
        edit([&](Json& saved) {
            Json record = c.book;
            if (record.is_object()) record["__id"] = quarlo::typeId(Book::kClassName);
            saved["book"] = record;
            saved["player"]["level"] = c.level;
        });
        open();
        EXPECT_TRUE(getBook().hasFinishedFTUELevels()) << c.name;
        EXPECT_EQ(getBook().getDesiredChapter(), c.chapter) << c.name;
        EXPECT_EQ(getBook().getChapterScore(1), c.stars) << c.name;
        EXPECT_EQ(getBook().isMissionDone(), c.isDone) << c.name;
    }
}

}  // namespace
}  // namespace vandrel
