#pragma once

#include "pelk/window/Window.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

/// What was asked of the desktop build.
struct CommandLine {
    pelk::WindowOptions window;
    /// Of the window, in pixels. Without it the developer's local settings decide.
    std::optional<pelk::Size> size;
    /// Where the player's files lie, when not in the run folder.
    std::string userdata;
    /// The game server's address. Empty: the one on this machine.
    std::string server;
    /// Where the pictures of later levels lie. Empty: on this machine's server.
    std::string packs;
    /// A screen to open on the town.
    std::string screen;
    std::optional<std::uint32_t> seed;
    /// Everything is open from the start. A screen of its own does without the tutorial, too.
    bool skipsTutorial = false;
    /// All is free besides, and stands at once.
    bool isUnlocked = false;
    bool debug = false;
    /// Begins with the game's name also where somebody only takes pictures.
    bool splash = false;
    /// Store, social networks and browser play along and write down what they are asked.
    bool services = false;
    bool help = false;
};

/// Nothing, and a line to stderr, when an argument makes no sense.
[[nodiscard]] std::optional<CommandLine> readCommandLine(const std::vector<std::string>& arguments);

[[nodiscard]] std::string helpText();
