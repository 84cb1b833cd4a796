#pragma once

#include "pelk/Platform.h"
#include "quarlo/config/Config.h"
#include "quarlo/device/Host.h"
#include "quarlo/log/Logging.h"
#include "quarlo/system/DeckService.h"
#include "quarlo/system/RenderService.h"
#include "support/runFolder.h"
#include "vandrel/config/GameTables.h"
#include "vandrel/config/frameworkSettings.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <filesystem>
#include <string>
#include <vector>

#include <time.h>
#include <unistd.h>

// What measurements of the whole game share.

inline constexpr pelk::Size screen{1136, 640};

template <class Work>
double milliseconds(Work work) {
    const auto begin = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begin).count();
}

/// What this thread has worked so far. Unlike the time on the wall, other programs on the machine don't blur
/// it.
inline double workedMilliseconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) * 1e-6;
}

template <class Work>
double workMilliseconds(Work work) {
    const double begin = workedMilliseconds();
    work();
    return workedMilliseconds() - begin;
}

inline double medianOf(std::vector<double> values) {
    const auto middle = values.begin() + static_cast<std::ptrdiff_t>(values.size() / 2);
    std::nth_element(values.begin(), middle, values.end());
    return *middle;
}

template <class Work>
double medianMilliseconds(int runs, Work work) {
    std::vector<double> times;
    for (int i = 0; i < runs; ++i) times.push_back(milliseconds(work));
    return medianOf(std::move(times));
}

/// The same, but for what other programs took.
template <class Work>
double medianWork(int runs, Work work) {
    std::vector<double> times;
    for (int i = 0; i < runs; ++i) times.push_back(workMilliseconds(work));
    return medianOf(std::move(times));
}

/// Figures go to stdout, so the game's log has to go elsewhere.
inline void printOnlyFigures() {
    quarlo::logging().setOutput([](const std::string& line) { std::fprintf(stderr, "%s\n", line.c_str()); });
}

inline quarlo::Host hostOf(pelk::Size screen) {
    quarlo::Host host;
    host.simulated.screenWidth = screen.width;
    host.simulated.screenHeight = screen.height;
    return host;
}

/// A folder for the player's files, which is gone at the end.
class TemporaryUserdata {
public:
    explicit TemporaryUserdata(const std::string& name)
        : _folder(std::filesystem::temp_directory_path() / (name + "_" + std::to_string(getpid()))) {}
    ~TemporaryUserdata() { std::filesystem::remove_all(_folder); }
    TemporaryUserdata(const TemporaryUserdata&) = delete;
    TemporaryUserdata& operator=(const TemporaryUserdata&) = delete;

    [[nodiscard]] const std::filesystem::path& folder() const { return _folder; }
    /// To be told to each framework.
    void use() const {
        quarlo::Environment& environment = quarlo::config().environments["development"];
        environment.documentsPath = _folder;
        environment.cachePath = _folder / "cache";
        environment.resourcesPath = _folder / "resources";
    }

private:
    std::filesystem::path _folder;
};

/// Measurements play alone, unless they are about the server. To be called until the city is open: the
/// address is read meanwhile.
inline void stayOffline() { quarlo::config().game.server.url.clear(); }

/// The game's tables, of which the framework gets its settings.
inline vandrel::GameTables readGameTables() {
    enterRunFolder();
    printOnlyFigures();
    quarlo::Config& config = quarlo::config();
    config.loadConfiguration("development");
    vandrel::TableReport report;
    vandrel::GameTables tables = vandrel::loadGameTables(config.getBundlePath() + "data", report);
    vandrel::configureFramework(tables, config);
    config.loadConfiguration("development");
    return tables;
}

/// Brings the framework to where the game is before it opens the town.
inline vandrel::GameTables prepare() {
    vandrel::GameTables tables = readGameTables();
    stayOffline();
    quarlo::deckService().initService();
    quarlo::renderService().createWindow(screen);
    quarlo::renderService().initializeMainFrameBuffer();
    pelk::start(quarlo::deckService().loadAtlasMetadataFromConfig(quarlo::Slicing::off));
    return tables;
}
