// What long play costs, round after round: wandering over the town, every screen, a parade and a pause. The
// longest frame of each when it comes for the first time and once all has been seen, and how much memory each
// round keeps. At the end it tells what the game holds: pictures, which a phone has in its graphics memory,
// and all the rest. Large screens have pictures of their own: `measure_play 2436x1125`.
#include "closeScreens.h"
#include "fullCity.h"
#include "playedGame.h"

#include "pelk/render/GpuTexture.h"
#include "pelk/window/WindowEvents.h"
#include "quarlo/touches/TouchInputService.h"
#include "vandrel/game/player/SectionInventory.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/ui/samples.h"

#include <malloc.h>

#include <algorithm>
#include <cstdio>
#include <functional>
#include <iterator>
#include <map>
#include <string>
#include <utility>
#include <vector>

namespace {

constexpr std::size_t structures = 300;
constexpr int rounds = 16, firstCounted = 6;
constexpr quarlo::Cell from{4, 178};
constexpr int startDirection = 1;

class Play {
public:
    explicit Play(pelk::Platform& platform) : _frame(platform) {}

    void round() {
        wander();
        for (const vandrel::Sample& sample : vandrel::samples()) {
            measure(sample.name, 1, sample.open);
            measure(sample.name, 60);
            measure("closing", 1, closeScreens);
            measure("closing", 60);
        }
        parade();
        measure("pause", 1, [] { pelk::reportPause(); });
        measure("return", 1, pelk::platform().device.onResume);
        measure("return", 120);
        closeScreens();
        measure("closing", 60 * 5);
    }

    using Longest = std::map<std::string, double>;
    /// Since the last time that somebody asked.
    [[nodiscard]] Longest takeLongest() { return std::exchange(_longest, {}); }
    [[nodiscard]] double minutes() const { return _frames * frameSeconds / 60; }

private:
    void measure(const std::string& what, int frames, const std::function<void()>& before = [] {}) {
        for (int i = 0; i < frames; ++i) {
            const double time = workMilliseconds([&] {
                before();
                _frame.whole();
            });
            _longest[what] = std::max(_longest[what], time);
            ++_frames;
        }
    }

    void wander() {
        constexpr pelk::Vec2 ways[] = {{300, 0}, {0, 200}, {-300, 100}, {-200, -200}, {200, -100}};
        constexpr pelk::Vec2 begin{568, 320};
        constexpr int steps = 8;
        using Type = quarlo::Touch::Type;
        const auto touch = [](Type phase, pelk::Vec2 place) {
            return [=] {
                quarlo::touchInputService().onTouch({.phase = phase, .finger = 0, .position = place});
            };
        };
        for (const pelk::Vec2 way : ways) {
            measure("wandering", 1, touch(Type::down, begin));
            for (int i = 1; i <= steps; ++i) {
                measure("wandering", 1, touch(Type::move, begin + way * (1.0 * i / steps)));
            }
            measure("wandering", 1, touch(Type::up, begin + way));
            measure("wandering", 90);
        }
    }

    void parade() {
        vandrel::SectionInventory& inventory = vandrel::sectionInventory();
        for (const vandrel::FloatRecord& record : vandrel::tables().floats) {
            if (inventory.getFlotillaOrder().size() == 5) break;
            inventory.getFlotillaOrder().push_back(inventory.addItem(record.id));
        }
        measure("parade", 1, [] {
            vandrel::parade().place();
            vandrel::parade().start(from, startDirection);
        });
        while (vandrel::parade().flotilla()) measure("parade", 1);
        measure("result", 120);
        measure("closing", 1, closeScreens);
        measure("closing", 60);
    }

    Frame _frame;
    Longest _longest;
    int _frames = 0;
};

/// The worst comes first.
void print(const char* when, const Play::Longest& longest) {
    std::vector<std::pair<double, std::string>> frames;
    for (const auto& [what, time] : longest) frames.emplace_back(time, what);
    std::ranges::sort(frames, std::greater());
    for (const auto& [time, what] : frames) std::printf("play_%s_%s_ms %.1f ms\n", when, what.c_str(), time);
}

/// Of a screen as "1136x640"; the usual one without it.
pelk::Size readSize(const char* text) {
    pelk::Size size = screen;
    if (text) std::sscanf(text, "%lfx%lf", &size.width, &size.height);
    return size;
}

/// Where the processor draws, pictures lie in the program's own memory: the rest is what is left without
/// them.
void printMemory(pelk::Platform& platform) {
    const struct mallinfo2 memory = mallinfo2();
    const std::size_t rest = memory.uordblks + memory.hblkhd - pelk::GpuTexture::totalBytes();
    // Brings the pictures into which the game draws; what the driver needs for it is no part of the game.
    platform.renderer.drawFrame(quarlo::renderService().getWindowSize());
    std::printf("play_memory_pictures_mb %.0f MB\n",
                static_cast<double>(pelk::GpuTexture::totalBytes()) / 1e6);
    std::printf("play_memory_rest_mb %.0f MB\n", static_cast<double>(rest) / 1e6);
}

}  // namespace

int main(int, char** arguments) {
    enterRunFolder();
    PlayedGame game("play", "", readSize(arguments[1]));
    fillCity(structures);
    closeScreens();
    // Nobody touches the city in the very moment in which it opens: what is got ready beside the game is
    // there a second later.
    int frames = 0;
    playUntil([&] { game.platform.step(frameSeconds); }, [&] { return ++frames > 60; });

    Play play(game.platform);
    double before = 0;
    for (int round = 0; round < rounds; ++round) {
        if (round == firstCounted) {
            (void)play.takeLongest();
            before = keptKilobytes();
        }
        play.round();
        if (round == 0) print("first", play.takeLongest());
        std::fprintf(stderr, "round %d keeps %.0f kB\n", round, keptKilobytes());
    }
    std::printf("play_minutes %.0f min\n", play.minutes());
    print("longest", play.takeLongest());
    std::printf("play_growth_kb %.1f kB\n", (keptKilobytes() - before) / (rounds - firstCounted));
    printMemory(game.platform);
}
