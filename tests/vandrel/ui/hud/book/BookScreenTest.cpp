#include "vandrel/ui/hud/book/BookScreen.h"

#include "quarlo/achievements/AchievementService.h"
#include "vandrel/game/Game.h"
#include "vandrel/game/GameController.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/Book.h"
#include "vandrel/ui/ScreensTest.h"

namespace vandrel {
namespace {

/// A skeleton with only a button, so far above the middle of the screen.
std::string buttonNamed(const std::string& slot, double height) {
    return drawn(
        {.pictures = {{slot, {300, 100}, {0, height}}}, .animations = {"idle", "appear", "disappear"}});
}

class BookScreens : public ScreensTest {
protected:
    BookScreens() {
        writePicture("green.png", {{greenPixel}});
        for (const char* file :
             {"main_screen/main_buttons", "main_screen/magazine_button",
              "main_screen/main_buttons_friend_city", "magazine/magazine_bg", "magazine/magazine_bg_string",
              "magazine/magazine_left", "magazine/magazine_right", "magazine/magazine_right_stars",
              "magazine/magazine_cover", "magazine/magazine_bottom_row_item",
              "magazine/magazine_cancel_button"}) {
            write("ui/" + std::string(file) + ".json", drawn({}));
        }
        write("ui/magazine/magazine_start_button.json", buttonNamed("parade", -200));
        write("ui/magazine/magazine_next_button.json", buttonNamed("next", 0));
        tablesToChange().book.chapters.resize(3);
        ui->showHud();
        gameController().startUpdates();
        quarlo::events().listen(
            {Book::EVENTS::StartOpenBook, Book::EVENTS::CoverOpened, Book::EVENTS::OpenBook,
             Book::EVENTS::CloseBook, Book::EVENTS::PageFlipped, AdvancedChapter::name},
            [this](const quarlo::Event& event) {
                heard += std::string(event.getName()) + " ";
                return quarlo::Events::Then::listenOn;
            });
    }
    ~BookScreens() override {
        gameController().stopUpdates();
        ui.reset();
    }

    /// What was fired since the last call.
    std::string takeEvents() { return std::exchange(heard, ""); }

    Game game{GameTables{}};
    quarlo::AchievementService quests;

private:
    std::string heard;
};

TEST_F(BookScreens, TheCoverOpensOnceThenTheBookIsThereAtOnce) {
    bookScreen().open();
    runFrames(60 * 2);
    EXPECT_EQ(takeEvents(), "start_open_book ");
    runFrames(60);
    EXPECT_EQ(takeEvents(), "cover_opened ");
    EXPECT_FALSE(bookScreen().isShowing());
    runFrames(60);
    EXPECT_EQ(takeEvents(), "start_open_book open_book page_flipped ");
    EXPECT_TRUE(bookScreen().isShowing());

    bookScreen().close();
    EXPECT_EQ(takeEvents(), "close_book ");
    EXPECT_FALSE(ui->getWindowController().isShowing());
    bookScreen().open();
    EXPECT_EQ(takeEvents(), "start_open_book open_book ");
}

TEST_F(BookScreens, AWonChapterTurnsToTheNextPage) {
    bookScreen().open(BookScreen::Cover::none);
    takeEvents();
    tap(200, 150);
    EXPECT_EQ(takeEvents(), "") << "nothing is won yet";
    getBook().onMissionComplete(1, {.timeLeft = 5});
    bookScreen().close();
    bookScreen().open(BookScreen::Cover::none);
    takeEvents();
    tap(200, 150);
    EXPECT_EQ(takeEvents(), "close_book start_open_book open_book advance_chapter ");
    EXPECT_EQ(getBook().getDesiredChapter(), 2);
    runFrames(60);
    EXPECT_EQ(takeEvents(), "page_flipped ");
}

TEST_F(BookScreens, TheLastStoryHasNoPageBehindIt) {
    for (int chapter = 1; chapter <= 3; ++chapter) {
        bookScreen().open(BookScreen::Cover::none);
        getBook().onMissionComplete(chapter, {.timeLeft = 5});
        bookScreen().close();
        bookScreen().open(BookScreen::Cover::none);
        takeEvents();
        tap(200, 150);
        EXPECT_EQ(takeEvents(),
                  chapter < 3 ? "close_book start_open_book open_book advance_chapter " : "advance_chapter ");
        runFrames(61);
        bookScreen().close();
    }
    EXPECT_FALSE(getBook().isMissionDone());
    EXPECT_EQ(getBook().getDesiredChapter(), 3);
    EXPECT_EQ(getBook().getOldChapter(), 2);
    bookScreen().open(BookScreen::Cover::none);
    takeEvents();
    tap(200, 150);
    EXPECT_EQ(takeEvents(), "");
}

TEST_F(BookScreens, ALoadClosesTheBookAtAnyMoment) {
    for (const int frames : {30, 170, 300}) {
        bookScreen().resetBookOpenStatus();
        bookScreen().open();
        runFrames(frames);
        quarlo::events().fire("leavingCity");
        takeEvents();
        runFrames(200);
        EXPECT_EQ(takeEvents(), "") << frames << " frames after the tap";
        EXPECT_FALSE(bookScreen().isShowing());
    }
}

}  // namespace
}  // namespace vandrel
