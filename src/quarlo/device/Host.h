#pragma once

#include <optional>
#include <string>

namespace quarlo {

/// What whoever starts the game decides: command-line options, the endpoint settings and, while developing,
/// the local files. Release builds switch on the tutorial alone.
struct Host {
    bool debug = false;
    /// A tap on the coins opens a box of presents.
    bool cheatPanel = false;
    /// The game's name before anything is loaded; who runs the game to look at one thing goes without.
    bool splash = false;
    /// Everything is built at once, open and free, at the last level. Goes without the tutorial.
    bool unlocked = false;
    /// Leads a new player through the first hour. Without it everything is open from the start.
    bool tutorial = false;
    /// The seed of all chance, to play the same again; unset: another one at every start.
    std::optional<unsigned> seed;
    /// Where the game server listens.
    std::string serverUrl;
    /// Where the pictures of later levels lie, without a "/" at the end.
    std::string packUrl;

    /// The device that the desktop build pretends to be.
    struct SimulatedDevice {
        std::optional<double> screenWidth, screenHeight;
        std::optional<std::string> resolutionClass;
        bool retina = false;
    };
    SimulatedDevice simulated;
};

[[nodiscard]] Host& host();

}  // namespace quarlo
