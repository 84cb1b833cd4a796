#pragma once

#include "pelk/Platform.h"
#include "pelk/scene/Painter.h"
#include "pelk/window/Window.h"
#include "quarlo/startup/Framework.h"
#include "vandrel/start/Start.h"

#include <chrono>
#include <filesystem>
#include <optional>
#include <string>
#include <utility>

/// The whole game as a player starts it, by the same chances each time; the baked bundle must lie in
/// the run folder. With its end the game is killed: nobody tells it to save.
class GameRun {
public:
    struct Options {
        pelk::Size screen{1136, 640};
        /// Where the player's files lie. Another run there goes on with the same city.
        std::filesystem::path userdata;
        unsigned seed = 7;
        /// Without one the player is offline.
        std::string server{};
        /// Frames are painted, and what is read beside the game gets only the time that a display gives it:
        /// for whoever measures frames. Otherwise each frame waits until all is read.
        bool isWatched = false;
        std::string version = "1";
        /// Else the player is past the first hour from the start.
        bool tutorial = true;
        /// Seconds since 1970, from which the calendar goes on with the frames; without it, the device's
        /// holds.
        std::optional<double> calendar{};
    };
    /// Comes back when the player sees the city.
    explicit GameRun(const Options& options);
    ~GameRun();
    GameRun(const GameRun&) = delete;
    GameRun& operator=(const GameRun&) = delete;

    /// A sixtieth of a second.
    void frame();
    void seconds(double seconds);
    /// The phone is put away for so long, and the game stays in its memory.
    void sleep(double seconds);
    [[nodiscard]] pelk::Vec2 middle() const { return {_screen.width / 2, _screen.height / 2}; }
    [[nodiscard]] double elapsed() const { return _frames / 60.0; }

    pelk::Platform platform;
    /// Since it was last asked, in milliseconds of work, without that of the graphics device.
    [[nodiscard]] double takeLongestFrame() { return std::exchange(_longestFrame, 0); }
    /// Writes what the player sees now as a PNG. Its folder may be missing.
    void picture(const std::filesystem::path& file);

private:
    void paint();
    void letRead(std::chrono::steady_clock::time_point frameBegin);

    std::optional<pelk::Window> _window;
    std::optional<quarlo::Framework> _framework;
    std::optional<vandrel::Start> _game;
    pelk::Painter _painter;
    pelk::Size _screen;
    bool _isOnline, _isWatched;
    double _slept = 0;
    int _frames = 0;
    double _longestFrame = 0;
};
