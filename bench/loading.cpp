// How smoothly the loading picture moves while a city is loaded, and the city once it is seen: the longest
// times between two frames. First that of a new player, then one of a thousand buildings, then one that fills
// the whole ground. Where the processor draws, a frame of the city takes long by itself: the usual one stands
// beside the longest. Then how often the resting city fills the screen, and how long it takes to open on a
// large phone, which has larger pictures to unpack.
#include "frame.h"
#include "fullCity.h"
#include "game.h"

#include "pelk/Platform.h"
#include "pelk/window/Window.h"
#include "quarlo/startup/Framework.h"
#include "vandrel/start/Start.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <functional>
#include <string>
#include <utility>
#include <vector>

namespace {

using Clock = std::chrono::steady_clock;

constexpr int framesAfter = 60;

double millisecondsBetween(Clock::time_point begin, Clock::time_point end) {
    return std::chrono::duration<double, std::milli>(end - begin).count();
}

/// How long the frames took, and how much of it the game's thread worked: the rest was spent waiting for the
/// graphics device, or for other programs.
struct Frames {
    std::vector<double> times, work;

    void print(const std::string& name) const {
        std::printf("%s_longest_frame_ms %.0f ms\n", name.c_str(), std::ranges::max(times));
        std::printf("%s_longest_frame_work_ms %.0f ms\n", name.c_str(), std::ranges::max(work));
    }
};

/// Opens the game, prints its figures and calls `afterwards` while it still runs.
void load(const std::string& name, const TemporaryUserdata& userdata, pelk::Size size,
          const std::function<void()>& afterwards) {
    pelk::Platform platform;
    pelk::Window window({.size = size, .frames = 1 << 30});
    const quarlo::Framework framework(hostOf(size));
    printOnlyFigures();
    userdata.use();
    vandrel::Start game;

    const Clock::time_point begin = Clock::now();
    Clock::time_point last = begin, opened;
    double lastWork = workedMilliseconds();
    Frames loading, open;
    int shown = 0;
    window.run([&] {
        stayOffline();
        // No display paces the frames: the device would take in thirty, and one more would wait for them all.
        glFinish();
        const Clock::time_point now = Clock::now();
        const double time = millisecondsBetween(std::exchange(last, now), now);
        const double workNow = workedMilliseconds(), work = workNow - std::exchange(lastWork, workNow);
        // The device prepares itself while it draws the first pictures; `startup` measures those.
        if (++shown <= 2) return;
        // The frame in which the city opens still showed the loading picture.
        Frames& frames = opened == Clock::time_point() ? loading : open;
        frames.times.push_back(time);
        frames.work.push_back(work);
        if (game.isOpen() && opened == Clock::time_point()) opened = now;
        if (open.times.size() < framesAfter) return;
        Frame picture(platform);
        picture.draw();
        std::printf("%s_filled_screens %.2f count\n", name.c_str(), filledScreens(picture.drawn()));
        if (afterwards) afterwards();
        window.quit();
    });
    std::printf("%s_ms %.0f ms\n", name.c_str(), millisecondsBetween(begin, opened));
    loading.print(name);
    open.print(name + "_open");
    std::printf("%s_open_usual_frame_ms %.0f ms\n", name.c_str(), medianOf(open.times));
    platform.fileWriter.finish();
}

}  // namespace

int main() {
    enterRunFolder();
    const TemporaryUserdata userdata("loading");
    const auto growTo = [](std::size_t structures) {
        return [structures] {
            fillCity(structures);
            vandrel::getSyncController().save();
            std::printf("loading_structures %zu count\n", vandrel::city().getMapObjects().size());
        };
    };
    load("loading", userdata, screen, growTo(1000));
    load("loading_grown", userdata, screen, growTo(5000));
    load("loading_full", userdata, screen, {});
    const TemporaryUserdata newPlayer("loading_large");
    load("loading_large", newPlayer, {2272, 1280}, {});
}
