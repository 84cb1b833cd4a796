// How smoothly the loading picture moves while the town is loaded: the longest time between two frames.
#include "game.h"

#include "pelk/Platform.h"
#include "pelk/window/Window.h"
#include "quarlo/startup/Framework.h"
#include "vandrel/start/Start.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <vector>

int main() {
    using Clock = std::chrono::steady_clock;
    enterRunFolder();
    pelk::Platform platform;
    pelk::Window window({.frames = 1 << 30});
    const quarlo::Framework framework;
    printOnlyFigures();
    vandrel::Start game;

    const Clock::time_point begin = Clock::now();
    std::vector<double> frames;
    int shown = 0;
    Clock::time_point last = begin;
    window.run([&] {
        stayOffline();
        const Clock::time_point now = Clock::now();
        // The device prepares itself while it draws the first pictures; `startup` measures those.
        if (++shown > 2) frames.push_back(std::chrono::duration<double, std::milli>(now - last).count());
        last = now;
        if (game.isOpen()) window.quit();
    });
    std::sort(frames.begin(), frames.end());
    std::printf("loading_ms %.0f ms\n", std::chrono::duration<double, std::milli>(last - begin).count());
    std::printf("loading_longest_frame_ms %.0f ms\n", frames.back());
    std::printf("loading_tenth_longest_frame_ms %.0f ms\n",
                frames[frames.size() - std::min<std::size_t>(frames.size(), 10)]);
}
