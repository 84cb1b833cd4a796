#pragma once

#include "frame.h"

#include "pelk/window/Window.h"
#include "quarlo/startup/Framework.h"
#include "quarlo/startup/LocalConfig.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/start/Start.h"

#include <filesystem>
#include <optional>
#include <string>

/// The whole game with a new player's city open, by the same chances each time. Offline, unless it gets a
/// server's address. The size of the screen decides which pictures it loads.
class PlayedGame {
public:
    explicit PlayedGame(const std::string& name, const std::string& server = "", pelk::Size size = screen)
        : _window({.size = size}), _framework(playedHost(size)), _userdata(name) {
        printOnlyFigures();
        quarlo::localConfig().init();
        _userdata.use();
        _game.emplace();
        const auto step = [&] {
            quarlo::config().game.server.url = server;
            platform.step(frameSeconds);
        };
        const auto isOpen = [this] { return _game->isOpen(); };
        // A server answers in its own time.
        if (!server.empty()) playUntil(step, isOpen);
        while (!isOpen()) step();
        // Explanations would wait for a tap.
        vandrel::getPlayer().setPermanentTrigger(vandrel::PermanentTriggers::CAN_SHOW_DYNAMIC_FTUE_CASES,
                                                 false);
    }
    ~PlayedGame() { platform.fileWriter.finish(); }
    PlayedGame(const PlayedGame&) = delete;
    PlayedGame& operator=(const PlayedGame&) = delete;

    /// Where the player's files lie until the end.
    [[nodiscard]] const std::filesystem::path& userdata() const { return _userdata.folder(); }

    pelk::Platform platform;

private:
    static quarlo::Host playedHost(pelk::Size size) {
        quarlo::Host host = hostOf(size);
        host.seed = 7;
        return host;
    }

    pelk::Window _window;
    quarlo::Framework _framework;
    TemporaryUserdata _userdata;
    std::optional<vandrel::Start> _game;
};
