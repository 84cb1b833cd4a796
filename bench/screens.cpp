// What opening a screen costs the frames while it comes: the longest one of the first opening, which brings
// its pictures and letters into memory, and of the second. The worst screens come first. Names of screens
// choose some of them.
#include "closeScreens.h"
#include "game.h"

#include "pelk/Platform.h"
#include "pelk/window/Window.h"
#include "quarlo/startup/Framework.h"
#include "vandrel/start/Start.h"
#include "vandrel/ui/samples.h"

#include <algorithm>
#include <cstdio>
#include <string_view>
#include <vector>

namespace {

constexpr double frameSeconds = 1.0 / 60;

struct Screen {
    const char* name;
    double first, second;
};

void drawFrame() {
    pelk::platform().step(frameSeconds);
    pelk::platform().renderer.drawFrame(screen);
}

double longestFrameOf(const vandrel::Sample& sample) {
    double longest = workMilliseconds([&] {
        sample.open();
        drawFrame();
    });
    for (int i = 0; i < 30; ++i) longest = std::max(longest, workMilliseconds(drawFrame));
    return longest;
}

void closeAll() {
    closeScreens();
    // Notes go, too; the last one is the spinner, after a minute.
    for (int i = 0; i < 14; ++i) pelk::platform().step(5);
    // Frames come faster than on a screen, and what is got ready beside them needs its time.
    for (int i = 0; i < 10; ++i) drawFrame();
    pelk::platform().pictureReader.finish();
    drawFrame();
}

}  // namespace

int main(int count, char** arguments) {
    const std::vector<std::string_view> chosen(arguments + 1, arguments + count);
    enterRunFolder();
    const TemporaryUserdata userdata("screens");
    pelk::Platform platform;
    const pelk::Window window({.size = screen});
    const quarlo::Framework framework(hostOf(screen));
    printOnlyFigures();
    userdata.use();
    vandrel::Start game;
    while (!game.isOpen()) {
        stayOffline();
        drawFrame();
    }
    closeAll();

    std::vector<Screen> screens;
    for (const vandrel::Sample& sample : vandrel::samples()) {
        if (!chosen.empty() && std::ranges::find(chosen, sample.name) == chosen.end()) continue;
        Screen& screen = screens.emplace_back(Screen{.name = sample.name});
        screen.first = longestFrameOf(sample);
        closeAll();
        screen.second = longestFrameOf(sample);
        closeAll();
    }
    std::ranges::stable_sort(screens, std::ranges::greater(), &Screen::first);
    for (const Screen& screen : screens) {
        std::printf("screens_first_%s_ms %.0f ms\n", screen.name, screen.first);
        std::printf("screens_again_%s_ms %.0f ms\n", screen.name, screen.second);
    }
}
