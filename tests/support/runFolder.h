#pragma once

#include <cstdlib>
#include <filesystem>

/// The game's configured paths count from this folder. For programs that lie in a folder of their build
/// folder and play the game themselves.
inline void enterRunFolder() {
    // They don't listen to the window, which would keep signals for itself: SIGTERM has to end them.
    ::setenv("SDL_NO_SIGNAL_HANDLERS", "1", 1);
    const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe");
    std::filesystem::current_path(program.parent_path().parent_path().parent_path() / "run/script");
}
