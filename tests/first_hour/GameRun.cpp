#include "first_hour/GameRun.h"

#include "quarlo/config/Config.h"
#include "quarlo/system/RenderService.h"
#include "support/runFolder.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <future>
#include <memory>
#include <stdexcept>
#include <thread>

#include <time.h>

namespace {

namespace fs = std::filesystem;

/// What this thread has worked so far, in milliseconds.
double worked() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) * 1e-6;
}

quarlo::Host hostOf(const GameRun::Options& options) {
    quarlo::Host host;
    host.tutorial = options.tutorial;
    host.seed = options.seed;
    host.serverUrl = options.server;
    host.simulated.screenWidth = options.screen.width;
    host.simulated.screenHeight = options.screen.height;
    return host;
}

}  // namespace

GameRun::GameRun(const Options& options)
    : _screen(options.screen), _isOnline(!options.server.empty()), _isWatched(options.isWatched) {
    enterRunFolder();
    platform.device.appVersionCode = options.version;
    if (options.calendar) {
        platform.clock.setWallClock(
            [this, begin = *options.calendar] { return begin + _slept + platform.clock.elapsed(); });
    }
    _window.emplace(pelk::WindowOptions{.size = options.screen});
    _framework.emplace(hostOf(options));
    quarlo::config().setupLocalConfiguration();
    quarlo::Environment& environment = quarlo::config().environments["development"];
    environment.documentsPath = options.userdata;
    environment.cachePath = options.userdata / "cache";
    environment.resourcesPath = options.userdata / "resources";
    _game.emplace();
    // The player sees the loading picture. The first use of the graphics device takes longest.
    platform.renderer.drawFrame(_screen);
    while (!_game->isOpen()) {
        if (!_isOnline) {
            quarlo::config().game.server.url.clear();
            quarlo::config().game.packUrl.clear();
        }
        frame();
    }
    _frames = 0;
    _longestFrame = 0;
}

GameRun::~GameRun() { platform.fileWriter.finish(); }

void GameRun::frame() {
    const auto frameBegin = std::chrono::steady_clock::now();
    const double begin = worked();
    platform.step(1.0 / 60);
    if (_isWatched) paint();
    _longestFrame = std::max(_longestFrame, worked() - begin);
    // Else the server would seem slow.
    if (_isOnline) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    letRead(frameBegin);
    ++_frames;
}

void GameRun::paint() {
    _painter.begin(_screen);
    for (const auto& layer : quarlo::renderService().getLayers()) _painter.drawLayer(*layer);
}

/// Frames that follow each other at once would have the game wait minutes of its own time for its pictures.
void GameRun::letRead(std::chrono::steady_clock::time_point frameBegin) {
    const auto isRead = std::make_shared<std::promise<void>>();
    platform.pictureReader.run(
        [isRead] {
            isRead->set_value();
            return true;
        },
        {});
    std::future<void> reading = isRead->get_future();
    _isWatched ? (void)reading.wait_until(frameBegin + std::chrono::microseconds(16667)) : reading.wait();
}

void GameRun::picture(const fs::path& file) {
    // Pictures come a few frames after they are first needed.
    for (int i = 0; i < 3; ++i) {
        frame();
        platform.renderer.drawFrame(_screen);
    }
    fs::create_directories(file.parent_path());
    if (!pelk::writePng(platform.renderer.readWindow(_screen), file))
        throw std::runtime_error(file.string() + " was not written");
}

void GameRun::sleep(double seconds) {
    platform.device.onPause();
    _slept += seconds;
    platform.device.onResume();
}

void GameRun::seconds(double seconds) {
    for (int left = static_cast<int>(std::ceil(seconds * 60)); left > 0; --left) frame();
}
