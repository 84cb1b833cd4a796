// What the magazine costs while it opens, lies open and turns a page.
#include "fullCity.h"
#include "game.h"

#include "pelk/window/Window.h"
#include "quarlo/achievements/AchievementService.h"
#include "quarlo/startup/Framework.h"
#include "vandrel/ui/UIController.h"
#include "vandrel/ui/hud/book/BookScreen.h"

#include <cstdio>

int main() {
    constexpr double frameSeconds = 1.0 / 60;
    pelk::Platform platform;
    const pelk::Window window({.size = screen});
    quarlo::Framework framework;
    const auto game = openGame();
    quarlo::AchievementService quests;
    vandrel::UIController ui;
    ui.showHud();
    quarlo::renderService().setLayers(ui.getLayers());
    quarlo::renderService().hideLoadingScreen();
    game->gameController.startUpdates();
    vandrel::getBook().advanceFTUELevel(static_cast<int>(vandrel::tables().book.ftueChapters.size()) + 1);

    const auto frame = [&] {
        platform.step(frameSeconds);
        platform.renderer.drawFrame(screen);
    };
    const auto frames = [&](int count) { return medianMilliseconds(count, frame); };
    // Without drawing, which is up to the graphics device.
    const auto steps = [&](int count) {
        return medianMilliseconds(count, [&] { platform.step(frameSeconds); });
    };
    (void)frames(60);
    std::printf("book_open_ms %.1f ms\n",
                milliseconds([] { vandrel::bookScreen().open(vandrel::BookScreen::Cover::none); }));
    std::printf("book_first_frame_ms %.1f ms\n", milliseconds(frame));
    std::printf("book_still_frame_ms %.2f ms\n", frames(120));
    std::printf("book_still_step_ms %.3f ms\n", steps(120));

    vandrel::getBook().onMissionComplete(1, {.timeLeft = 9});
    vandrel::getBook().advanceChapter();
    vandrel::bookScreen().close();
    vandrel::bookScreen().open(vandrel::BookScreen::Cover::none);
    (void)frames(30);
    std::printf("book_turn_begin_ms %.1f ms\n", milliseconds([] { vandrel::bookScreen().turnTo(1); }));
    std::printf("book_turn_frame_ms %.2f ms\n", frames(25));
    std::printf("book_turn_step_ms %.3f ms\n", steps(25));
    game->gameController.stopUpdates();
}
